#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/Semestre.h"

// Who is in which room on one day of the week: a heading for each row of sessions, then a line for each teacher.
struct Occupation
{
    int jour = 1;                     // 1 Monday to 7 Sunday
    int premiere = 1, derniere = 1;   // rows
    bool grouper = false;             // a category stands for its classes where all of them attend

    QString Titre(const Textes& textes) const;
    QStringList Occupation_Salles(const Contexte& contexte, const Semestre& semestre, const Grille& grille) const;
};
