#pragma once

#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

// What a question about many things says besides: how many.
inline QString Et_Seances(int nombre)
{
    return "\n\n" + Traduit("Séances concernées : %1").arg(nombre);
}
inline QString Et_Fiches(int nombre)
{
    return "\n\n" + Traduit("Fiches concernées : %1").arg(nombre);
}

// The question before a record goes: its name, and what becomes of the rows that name it.
inline bool Confirmer_Suppression(QWidget* fenetre, const QString& nom, const QString& suites)
{
    const QString question = nom.isEmpty() ? Traduit("Supprimer cette fiche sans nom ?") : Traduit("Supprimer « %1 » ?").arg(nom);
    return Messages::Demander(fenetre, (question + "\n\n" + suites).trimmed());
}
