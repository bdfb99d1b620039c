#pragma once

#include "common/school/Disponibilites.h"
#include "common/sessions/Vue.h"

// The refusal and wish icons of the teacher view, and the day masks that they are stored as.
// `mode` is what the icons show and edit: Icone::Refus (table `Refus`) or Icone::Souhait (table `Souhaits`).
namespace Refus
{
// Gives the icons of these rows a mark: refused, wished, or a pedagogical day. Rows that a day doesn't use get none.
void Marquer(Semaine& semaine, const Masques& masques, Icone marque);

// A click on an icon. Pedagogical days do not react; gives whether something has changed.
bool Basculer(Semaine& semaine, const Position& position, Icone mode);

// All of them; gives whether something has changed.
bool Basculer_Tout(Semaine& semaine, Icone mode);

// The shortcut for the late rows: rows 5 and 6 from Monday to Thursday, 6 to 10 on Friday and Saturday.
void Basculer_Refus_Fixes(Semaine& semaine);

// What the icons say, for the rows in use of each day. Where nobody has clicked here the stored bit stays: another station may have
// changed it meanwhile, and under a pedagogical day it does not show. The day that a week from Saturday or Sunday lacks stays whole.
Masques Relever(const Semaine& semaine, const Masques& stockes);

// Stores the icons of the shown teacher. Does nothing in the other views and in the attendance mode.
void Sauver_Refus(Base& base, const Vue& vue, const Semaine& semaine, Icone mode);
}
