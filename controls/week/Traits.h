#pragma once

#include "controls/week/Plan.h"

#include <QLine>

// The lines behind the sessions, in twips.
struct Traits
{
    enum Genre { Jour, Heure, Quart };
    struct Trait
    {
        Genre genre;
        QLine ligne;
    };

    std::vector<Trait> traits;
    QRect Pause;   // the lunch band, empty when it is not painted

    // `style` 0 to 9: 0 the lunch band alone, 1 hours and quarters, 2 and 3 hours, 4 to 9 lines at the hours of the rows.
    static Traits Dessiner_Grille(const Plan& plan, int style);
};
