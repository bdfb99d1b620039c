#pragma once

#include "common/output/PageSemaine.h"

// What stands around the grid of a printed timetable.

// Institution, logo, titles, dates and a teacher's load. They reach down to `bas` at least; gives where they end.
int Imprimer_Entete(Page& page, const TextesPage& textes, const MiseEnPage& mise, int bas);

// What the signatures and the notice take at the foot of the page.
int Hauteur_Pied(const Page& page, const TextesPage& textes);
// The signatures follow the grid, which ends at `bas_cellules`.
void Imprimer_Pied(Page& page, const TextesPage& textes, int bas_cellules, bool noir_blanc);

inline constexpr int bord_page = 200;   // what the page leaves white inside what can be printed
