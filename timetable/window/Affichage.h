#pragma once

#include "common/look/Couleurs.h"
#include "common/run/Cles.h"
#include "common/sessions/Semaine.h"

// How the user wants to see the timetables. Kept from one use to the next; only what changed is written back.
struct Affichage
{
    // Boxes of the frame "Affichage"
    bool Montrer_Vide = true, Montrer_Heure = false, Montrer_Type = true, Commun_Visible = true, Montrer_Groupe = true;
    bool Grille_Visible = true, Imprimante_NB = false, Imprimante_AType = true, Espace_Fixe = false;

    // The lines of a session; they last as long as the window
    bool Montrer_Matieres = true, Montrer_Enseignants = true, Montrer_Salles = true;

    QString Theme_Courant;
    std::optional<QRgb> Couleur_Fond;   // the ground of the window, while it is tinted

    bool Mode_Horizontal = false;
    bool Mode_Refus = true;       // marks of the teacher view: refusals, else wishes
    bool Mode_Serre = false;      // neighbouring sessions touch
    bool Montrer_Titre = false;   // titles before teachers' names
    bool Visibilite_Dates = true;
    bool Rectangle_Transp = true;   // sessions wear colours; else the pictures of the style as they are
    bool Heures_Renforcees = false;
    bool Impression_Fond = false;        // "PBack": the ground takes its tint, and is printed
    bool Impression_Stick = false;       // "PStick": the plain styles take tinted labels
    bool Semaines_Superposees = false;   // the parts of a session stand one above the other; lasts as long as the window
    int Taille_Fonte = 8;                // 1 small, 2 smallest, else points
    int Style_Grille = 1;                // 0 to 9
    int Couleur_Grille_H = 0, Couleur_Grille_M = 0, Couleur_Grille_V = 0;   // as stored
    QString Style_Fonte;                                                    // "Tahoma" stands for the suite's own font
    int Tranche = 1;                                                        // number of the semester shown last

    Icone Marque() const { return Mode_Refus ? Icone::Refus : Icone::Souhait; }   // what marks a teacher's sessions
    QString Police() const { return Style_Fonte == QString::fromUtf16(Cles::Style_Fonte.defaut) ? QString() : Style_Fonte; }

    static Affichage Lire(const Reglages& reglages);
    // `lu` is what was read at opening.
    void Ecrire(Reglages& reglages, const Affichage& lu) const;
};
