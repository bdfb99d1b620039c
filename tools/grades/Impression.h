#pragma once

#include "platform/Page.h"
#include "tools/grades/Fiche.h"

namespace Notes
{
// How the user wants the grid, on screen and on paper. It lasts as long as the program.
struct Aspect
{
    QColor entetes{255, 128, 0}, separateurs{0, 192, 192}, alternee{224, 224, 224}, titres{180, 180, 180};
    bool Fond_Alterne = true;   // else a rule between the rows
    bool Lignes_Verticales = true;

    // Rows count from 0: the first one is coloured.
    QColor Fond(int ligne) const { return Fond_Alterne && ligne % 2 == 0 ? alternee : QColor(Qt::white); }
};

// The grade sheet as the window shows it, upright. A long class goes on over further pages, each with the heading.
Page Imprimer_Fiche(const Contexte& contexte, const Fiche& fiche, const Aspect& aspect);
}
