#pragma once

#include "common/look/AffichageSeance.h"
#include "common/sessions/Semaine.h"

#include <QRect>

// Where a session and its texts stand on the sheet of a timetable workbook. Zones count columns along x and rows along y, from 1.
struct BlocClasseur
{
    struct Texte
    {
        enum Role { Matiere, Enseignant, Salle, Heures };

        QRect zone;
        QString texte;
        Role role = Matiere;
    };

    const Cellule* cellule = nullptr;
    QRect Zone_Destination;
    QRect Zone_Semaine_B;        // the part of it that has the type of week B
    QString Zone_Modele;         // of the sheet "Modele"; "" when it has none of this shape and size
    std::vector<QRect> cadres;   // … then its parts get a line around them
    std::vector<Texte> textes;
    QString Cellule_Type, Cellule_Commune;   // where the two marks go, side by side if it is the same
};

// The blocks of the visible cells, empty places first. Lengths come in five classes, so the grid tells times roughly: a session
// that is drawn off its time says it in words. Sessions never cover one another, and none leaves the grid.
std::vector<BlocClasseur> Placer_Blocs(const Semaine& semaine, const AffichageSeance& affichage);

// The rows of the vertical sheet that hold the hours.
inline constexpr int premiere_ligne_heures = 12, ligne_huit_heures = 16, derniere_ligne_heures = 88;
