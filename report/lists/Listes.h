#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"
#include "report/lists/Recherches.h"

// The students of a class and their absences, as they are stored.
namespace Rapports
{
Rangees Liste_Etudiants(const Contexte& contexte, const QString& classe);   // `Etudiant`, by name

// `Etud_Abs`, by day, hour and name. Without a class: of all classes, one after the other.
Rangees Absences_Etudiants(const Contexte& contexte, const std::optional<QString>& classe, const Periode& periode);
Rangees Absences_Etudiant(const Contexte& contexte, const QString& classe, const Etudiant& etudiant, const Periode& periode);
}
