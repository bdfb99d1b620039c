#pragma once

#include "common/look/AffichageSeance.h"
#include "common/sessions/Semaine.h"

#include <QRectF>

// Where everything of a cell stands and what its lines say. Lengths are in twips, from the cell's top left corner.
struct DispositionSeance
{
    enum Alignement { Gauche, Centre, Droite };

    struct Texte
    {
        QString texte;
        double gauche = 0, haut = 0, largeur = 0;
        Alignement alignement = Centre;
        bool montre = false;

        bool operator==(const Texte&) const = default;
    };

    // Line 3k is the subject, 3k + 1 the teacher, 3k + 2 the room of part k.
    std::array<Texte, 12> lignes;
    double pas = 0;         // from one line to the next
    bool serrees = false;   // nothing is left free between them
    Texte debut, duree, fin;

    // A null rectangle is not shown.
    QRectF trait, second_trait, trait_debout;   // between the parts: two across, one down
    QRectF semaine_a, semaine_b;                // tags of the weeks
    QRectF type, type_b, type_debut;            // the type: of the session or week A, of week B, of the first minutes
    QRectF commune;                             // mark of a session of several classes
    std::vector<QRectF> absences;               // the mark of an absence: beside each part that is missing
};

inline constexpr QRect place_marque(7, 24, 20, 20);   // of the mark over a cell, in pixels

// `taille`: of the cell, in twips.
DispositionSeance Disposer(const Cellule& cellule, const AffichageSeance& affichage, const QSizeF& taille);

// The block that a cell shows at a point, which is given in parts of its width and of its height. What both groups have is that of the
// first.
int Bloc_Sous(const Cellule& cellule, const AffichageSeance& affichage, const QPointF& point);

// What the lines of one part say, on screen and on paper. Parts that do not concern the shown teacher or room stay empty.
struct LignesPartie
{
    QString matiere, enseignant, salle;

    bool Vide() const { return (matiere + enseignant + salle).trimmed().isEmpty(); }
    bool operator==(const LignesPartie&) const = default;
};
LignesPartie Lire_Partie(const Cellule& cellule, const AffichageSeance& affichage, int bloc);

// What an absence marks: the session, the week or the groups that had no teacher. Group 0 stands for all that the week has.
std::vector<Partie> Parties_Absentes(const Cellule& cellule);

// The large letter behind a make-up session or a supervised test.
QString Lettre_Rattrapage(const Cellule& cellule, Langue langue);

// The length that a cell gets when it is drawn to this extent of the time axis.
int Duree_Etiree(double etendue, int Taille_90);
