#pragma once

#include "controls/windows/Messages.h"
#include "platform/Base.h"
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

// … and where the timetable as it was stays, after FichiersBase::Copier_Securite.
inline QString Et_Copie(const Base& base)
{
    return "\n\n"
        + (base.Sur_Serveur() ? Traduit("Le programme ne garde aucune copie d'un serveur.")
                              : Traduit("L'emploi d'avant reste dans « Backup »."));
}

// The question before a record goes: its name, and what becomes of the rows that name it.
inline bool Confirmer_Suppression(QWidget* fenetre, const QString& nom, const QString& suites)
{
    const QString question = nom.isEmpty() ? Traduit("Supprimer cette fiche sans nom ?") : Traduit("Supprimer « %1 » ?").arg(nom);
    return Messages::Demander(fenetre, (question + "\n\n" + suites).trimmed());
}
