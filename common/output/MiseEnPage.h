#pragma once

#include "common/look/Couleurs.h"
#include "common/output/SeanceImprimee.h"

// How a timetable is put on paper: what the window's boxes, keys and style say, as a value.
struct MiseEnPage
{
    AffichageSeance seances;
    StylePapier papier;
    QImage bandeau;   // behind the names of the days; null for the suite's own
    QImage fond;      // behind the whole page; may be null

    bool Grille = true;     // the lines are drawn
    int Style_Grille = 1;   // 0 the lunch band, 1 hours and quarters, 2 to 5 hours, 6 to 9 the starts of the rows
    QRgb Couleur_Grille_H = Couleurs::Grille_Heures, Couleur_Grille_M = Couleurs::Grille_Quarts;
    QRgb Couleur_Conge = Couleurs::Conge;
    bool Mode_Serre = false;
    double Zoom = 1;   // of the time axis, which never leaves the sheet
    bool Heures_Renforcees = false;
    bool Marques = true;   // refusals, wishes and absences
    bool Dates_Visibles = true;

    QString message;                      // the free line under the title
    std::optional<QString> departement;   // code of the department that the lists are narrowed to
    QString titre = {};                   // as the user may have typed it; "" for that of the timetable
};
