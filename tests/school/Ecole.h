#pragma once

#include "platform/Base.h"

// A believable school of any size, the same for the same seed: classes with groups, all week codes, common sessions, refusals
// and wishes, absences and make-ups, names with apostrophes and Arabic forms. Nobody and nothing is in two places at once.
// Each category has a study plan whose lines name their teachers (but "Droit"); teachers have specialities and assignments.
struct Ecole
{
    int classes = 8;
    int salles = 14;
    int enseignants = 24;
    int seances_par_classe = 20;   // a semester; the week has 28 places
    int etudiants_par_classe = 3;
    int tranches = 2;
    unsigned graine = 1;
    bool a_planifier = false;   // no session is stored yet; every teacher wishes most of the week and refuses some of the rest

    static Ecole Grande() { return {250, 300, 600, 24, 5, 2, 1}; }
    Ecole A_Planifier() const;

    // Fills a new timetable file.
    void Remplir(Base& base) const;
};
