#pragma once

#include "tools/import/Cible.h"

// What a school's own list has beside its records.
namespace Import
{
// How many of the first source rows are titles: all as far as one that names its columns, such as "Nom", in whatever language.
std::ptrdiff_t Compter_Les_Titres(const Cible& cible, const Rangees& source, const Liaisons& liaisons);

// Takes out, and gives back, what stands between the records: headings that come again over each class, the line that names it, totals.
// `tete`: the rows above, down to the first headings. If no column gives the class, these lines do: it becomes one more field of the rows
// below, and `liaisons` names that field.
Rangees Ecarter_Les_Titres(const Cible& cible, const Rangees& tete, Rangees& lignes, Liaisons& liaisons);
}
