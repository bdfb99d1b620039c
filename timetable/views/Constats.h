#pragma once

#include "common/sessions/Vue.h"
#include "timetable/conflicts/SeancesPrevues.h"

// What happened on the dates of the shown week.
struct Constats
{
    std::vector<SeanceDeDate> absences, rattrapages;       // by class
    QSet<std::pair<QString, QString>> presences;           // folded teacher, position code
    QSet<std::pair<QString, QString>> absences_globales;   // folded room, position code

    static Constats Lire(const Base& base, int tranche, const Semaine& semaine);
};

// Whether a session belongs to what is shown.
bool Concerne(const Vue& vue, const SeanceDeDate& seance);
