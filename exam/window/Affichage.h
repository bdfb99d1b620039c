#pragma once

#include "common/look/AffichageSeance.h"

namespace Vodura
{
// How the user wants to see the exams: their cells, and what is around them. The switches that the timetable window has too are kept
// in the same settings.
struct Affichage : AffichageSeance
{
    static constexpr double zoom_minimum = 0.3, zoom_maximum = 5;

    Affichage() { Heure = Type = false; }

    // Kept from one use to the next, like Heure, Commune and Noir_Blanc
    bool Grille_Visible = true;
    int Tranche = 1;   // number of the semester shown last
    double Zoom = 1;   // of the time axis

    // These last as long as the window
    bool Espace_Fixe = false;      // rows follow one another without their breaks; starts as in the timetable window
    bool Masquer_Vides = false;    // places without an exam are hidden
    bool Montrer_Groupe = false;   // the title of a class is its category
    bool Montrer_Refus = true;     // the marks of the teacher view
    bool Grand_Titre = false;      // once a font was chosen

    static Affichage Lire(const Reglages& reglages);
    // Writes what differs from `lu`, which is what was read at opening.
    void Ecrire(Reglages& reglages, const Affichage& lu) const;
};

// A zoom as it was typed or stored, with a point or a comma, and brought within bounds. Nothing when it is no number above 0.
std::optional<double> Lire_Zoom(const QString& texte);
}
