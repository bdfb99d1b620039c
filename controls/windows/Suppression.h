#pragma once

#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

// The question before a record goes: its name, and what becomes of the rows that name it.
inline bool Confirmer_Suppression(QWidget* fenetre, const QString& nom, const QString& suites)
{
    return Messages::Demander(fenetre, (Traduit("Supprimer « %1 » ?").arg(nom) + "\n\n" + suites).trimmed());
}
