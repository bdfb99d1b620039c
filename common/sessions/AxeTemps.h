#pragma once

#include "common/sessions/Position.h"

#include <vector>

// The week grid's time axis: the hours of its rows and the scale at which they are drawn, in twips.
// In the vertical grid time runs downwards; in the horizontal one to the right, in Arabic to the left.
struct Grille
{
    std::vector<Creneau> lignes;   // start and length of each row
    int Ligne_Apres_Midi = 0;      // first row of the afternoon, from 0
    int Duree_Seance = 90;         // standard length
    bool Mode_Horizontal = false;
    bool Mode_Arabe = false;
    bool Espace_Fixe = false;      // the midday gap takes the room of 15 minutes
    bool Sans_Pauses = false;      // the same, the other breaks take none, and a session stands at the start of its row
    int Largeur_Seance = 1050;     // 90 minutes in the vertical grid
    int Largeur_Seance_H = 1920;   // 90 minutes in the horizontal grid

    // Hours of a row, from 1. Rows past the last one follow it at the standard length.
    Creneau Rangee(int rangee) const;

    // Where a time stands: top in the vertical grid, left (in Arabic: right) edge in the horizontal one.
    int Position_Heure(int minutes) const;
    // How much of the axis a session takes.
    int Etendue(int duree) const;
    // The length that is shown: whole standard sessions while Espace_Fixe is on.
    int Duree_Montree(int duree) const;
};
