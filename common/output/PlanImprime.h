#pragma once

#include "common/sessions/AxeTemps.h"
#include "common/sessions/Semaine.h"

#include <QRect>

// Where days, hours and sessions stand on the printed page, in twips. The day takes the room that the sheet offers: a long one is
// squeezed, and no session falls off the page.
class PlanImprime
{
public:
    struct Heure
    {
        int minutes;
        bool fin;       // end of a row
        int position;   // of the middle of its label, along the time axis
    };

    static constexpr int hauteur_bandeau = 420;

    // `place` is what header and footer leave. `serre`: neighbouring days touch. `zoom` stretches the hours of a vertical page.
    PlanImprime(const Grille& grille, const Semaine& semaine, const QRect& place, bool serre, double zoom = 1);

    // Gives these sessions, by column and row, more room at the cost of the others: to their hours, or to the height of their days,
    // which is for the horizontal page.
    using Seances = std::vector<std::pair<int, int>>;
    void Etirer_Heures(const Seances& seances);
    void Rehausser_Jours(const Seances& seances);

    // The distance that a short day keeps from the top of the page.
    static int Hauteur_Ligne(int lignes, int duree_seance);

    bool Horizontal() const { return horizontal; }
    QRect Corps() const { return corps; }   // the six days
    QRect Bandeau() const;                  // behind their names
    QRect Regle() const;                    // where the hours stand
    QRect Dates() const;                    // where the dates stand; empty in a week without any
    QRect Jour(int colonne) const;
    Creneau Journee() const { return Creneau::Entre(bornes.front().minutes, bornes.back().minutes); }

    int Position(int minutes) const;   // y, on the horizontal page x
    // Sessions of one day that overlap share its width.
    QRect Seance(int colonne, int rangee) const;
    // Start and end of each row; a row too short for two labels tells its start only.
    std::vector<Heure> Placer_Heures_Impression(int etendue_label) const;

private:
    // A moment, and how far it lies along the axis, in minutes of the page.
    struct Borne
    {
        int minutes;
        double distance;
    };

    // A strip beside the days: above them, or at the side where reading begins.
    QRect Bande(bool dessus, int ecart, int epaisseur) const;
    void Graduer();
    double Distance(int minutes) const;

    const Grille& grille;
    const Semaine& semaine;
    bool horizontal, arabe, dates;
    int ecart;   // between two days
    std::vector<Borne> bornes;
    double echelle = 0;                         // twips a minute
    std::array<double, Semaine::jours> parts;   // of the days in the page
    int plus_haut;                              // that the days may get
    QRect corps;
};
