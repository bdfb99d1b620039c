#pragma once

#include "common/sessions/AxeTemps.h"

#include <QRect>

// Sizes of the grid that follow the screen.
struct Mesures
{
    double Twips_Par_Pixel = 15;   // never more; fewer on a larger screen, so that the rows fill its height
    int Largeur_Colonne = 1920;    // a day column
    int Largeur_Seance = 1050;     // 90 minutes downwards
    int Largeur_Seance_H = 1920;   // 90 minutes sideways, less when the day would be wider than the place
    int Place = 0;                 // for a horizontal grid, in pixels; 0: as much as it takes

    // `reserve` is what the panel beside the grid takes of the screen's width.
    static Mesures Adapter_Ecran(const QSize& ecran, int reserve);

    int Pixels(double twips) const;
    double Twips(int pixels) const { return pixels * Twips_Par_Pixel; }
};

// Where everything of the week grid stands, in twips. In the vertical grid days are columns, in the horizontal one rows;
// in Arabic the columns, or the hours of the rows, run from right to left.
class Plan
{
public:
    struct Heure
    {
        int minutes;
        bool fin;   // end of a row
        bool visible;
        int position;   // of its middle, along the time axis
    };

    static constexpr int haut_bandeau = 720, hauteur_bandeau = 450, haut_seances = 1350, gauche = 600, gauche_h = 800;

    Plan() = default;
    // `elargir` is added to every day column, `serre` makes neighbours touch, `pause_peinte` tells that the lunch band is painted.
    Plan(const Grille& grille, const Mesures& mesures, bool serre, int elargir = 0, bool pause_peinte = false);

    const Grille& Axe() const { return grille; }
    bool Mode_Serre() const { return serre; }
    int Hauteur_Heure() const { return hauteur_heure; }
    const std::vector<Heure>& Heures() const { return heures; }   // start and end of each row, in turn

    QSize Taille() const;            // down to the end of the last row, or of the last day
    QRect Bandeau() const;           // behind the day names
    QRect Jour(int colonne) const;   // what the sessions of a day may cover
    QRect Seance(int colonne, const Creneau& horaire) const;

private:
    int Fin_Axe() const;
    int Position(int minutes) const;

    Grille grille;
    int largeur_colonne = 1920, hauteur_heure = 210;
    bool serre = false;
    std::vector<Heure> heures;
};
