#pragma once

#include "controls/forms/Tableau.h"
#include "tests/Gestes.h"

// What a user does in an editable grid.

inline QPoint Sur_Cellule(Tableau* grille, int ligne, int colonne)
{
    const QModelIndex cellule = grille->model()->index(ligne, colonne);
    grille->scrollTo(cellule);
    return Sur_Fenetre(grille->viewport(), grille->visualRect(cellule).center());
}

inline void Double_Cliquer(Tableau* grille, int ligne, int colonne)
{
    QTest::mouseDClick(grille->window()->windowHandle(), Qt::LeftButton, {}, Sur_Cellule(grille, ligne, colonne));
}

// The texts of a column, from a row on.
inline QStringList Colonne_De(const Tableau* grille, int colonne, int premiere = 0)
{
    QStringList textes;
    for (int ligne = premiere; ligne < grille->Nb_Lignes(); ++ligne)
        textes << grille->Texte(ligne, colonne);
    return textes;
}
