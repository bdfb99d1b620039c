#pragma once

#include "common/sessions/AxeTemps.h"

#include <QRect>

#include <array>
#include <optional>

// Sizes of the grid that follow the screen.
struct Mesures
{
    double Twips_Par_Pixel = 15;   // never more; fewer on a larger screen, so that the rows fill its height
    int Largeur_Colonne = 1920;    // a day column
    int Largeur_Seance = 1050;     // 90 minutes downwards
    int Largeur_Seance_H = 1920;   // 90 minutes sideways, unless the day is fitted to the place
    double Zoom = 1;               // of the time axis, once it fills the window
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

    static constexpr int haut_bandeau = 720, hauteur_bandeau = 450, haut_seances = 1350, gauche = 720, gauche_h = 800;

    Plan() = default;
    // `elargir` is added to every day column, `serre` makes neighbours touch, `pause_peinte` tells that the lunch band is painted.
    Plan(const Grille& grille, const Mesures& mesures, bool serre, int elargir = 0, bool pause_peinte = false);

    // The same plan, with an axis that also covers `seances`, and drawn out to `hauteur` where it is lower.
    Plan Ajuster(const std::optional<Creneau>& seances, int hauteur) const;

    const Grille& Axe() const { return grille; }
    bool Mode_Serre() const { return serre; }
    int Hauteur_Heure() const { return hauteur_heure; }
    const std::vector<Heure>& Heures() const { return heures; }   // start and end of each row, in turn
    const std::array<Heure, 2>& Bouts() const { return bouts; }   // of the axis; visible where they lie clear of the rows

    // Of the first column from the left, in the vertical grid: the hours stand where the reading begins.
    int Gauche() const { return grille.Mode_Arabe ? 55 : gauche; }
    QSize Taille() const;            // down to the end of the axis, or of the last day
    QRect Bandeau() const;           // behind the day names
    QRect Jour(int colonne) const;   // what the sessions of a day may cover
    QRect Seance(int colonne, const Creneau& horaire) const;

private:
    void Placer_Heures();
    int Avance() const;
    int Fin_Axe() const;
    int Position(int minutes) const;

    Grille grille;
    Mesures mesures;
    Creneau journee;   // what the axis covers
    int largeur_colonne = 1920, hauteur_heure = 210;
    int hauteur_jour = 1050;   // a day row of the horizontal grid
    bool serre = false, pause_peinte = false;
    std::vector<Heure> heures;
    std::array<Heure, 2> bouts{};
};
