#pragma once

#include "common/run/Cles.h"

// The settings that only the report program reads. The chooser stores those that were changed when it closes.
namespace Cles
{
inline constexpr Cle<int> Ecriture_Condense{u"Ecriture_Condense", 1};
inline constexpr Cle<int> Ecriture_DoubleH{u"Ecriture_DoubleH", 1};

// Of the summary of students' absences. While they are empty, Nbr_Semaines and Taux_PM count.
inline constexpr Texte Nbr_Semaines2{u"Nbr_Semaines2", u""};
inline constexpr Texte Taux_PM2{u"Taux_PM2", u""};
}
