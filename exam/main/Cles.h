#pragma once

#include "common/run/Cles.h"

// The settings that only the exam program reads. Numbers with decimals are texts: Nombres::Valeur.
namespace Vodura::ClesExamens
{
inline constexpr Cles::Texte Zoom{u"Zoom", u"1"};                          // of the time axis on screen; a page fills its sheet
inline constexpr Cles::Texte Coefficient_Ex{u"Coefficient_Ex", u"0.48"};   // supervisions owed for each hour of a grade's load
}
