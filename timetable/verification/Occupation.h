#pragma once

#include "common/school/Noms.h"
#include "common/sessions/Semaine.h"
#include "common/sessions/Semestre.h"
#include "common/sessions/Vue.h"

// "Vérifier": the cells of a teacher's or a room's week tell how many sessions are stored at each place, of which classes, and
// the word `conflit` where they are in each other's way. Such cells are no sessions: nothing of them may be edited or stored.
void Montrer_Occupation(const Semestre& semestre, const Noms& noms, const Vue& vue, const QString& conflit, Semaine& semaine);
