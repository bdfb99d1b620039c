#pragma once

#include "report/main/Demande.h"

// What the option panel shows and offers, without a window.
namespace Rapports
{
unsigned Options_Montrees(const Demande& demande);   // of Option

// The requests of a run over the report's list: each entry once, the chosen one first, each teacher with his own address.
std::vector<Demande> Tournee(const Contexte& contexte, const Demande& demande);

// The dates that a kind of period gives to the two boxes: the week, the month or the day of the first date of `avant`. `tranche` is the
// number of the chosen semester.
Periode Dates_Periode(const Contexte& contexte, SortePeriode sorte, const Periode& avant, int tranche);

// The kind of period with which a report begins.
SortePeriode Premiere_Periode(Code code);

// Like the absences of a class and those of a teacher: whoever looks at one after the other means the same semester and the same dates.
bool Meme_Genre(Code un, Code autre);
}
