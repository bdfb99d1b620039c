#pragma once

#include "convocation/questionnaire/Statistiques.h"

#include <QRectF>

class QPainter;

namespace Convocation
{
// The chart of some statistics: a series for each answer. It is drawn alike in a window and on paper.
struct Graphe
{
    // The numbers of the setting Modele_Graph. Below Secteurs, an even one is the same kind in relief.
    enum Modele { Barres = 1, Lignes = 3, Aires = 5, Marches = 7, Combinaison = 9, Secteurs = 14, Points = 16 };

    Statistiques statistiques;
    int Modele_Actuel = Barres;
    QStringList legendes = Set_Legende();

    // The four answers, then what the figures are: counts, or percentages.
    static QStringList Set_Legende();

    void Changer_Modele();   // to the next one; after the last, the first
    int Maximum() const;     // of the value axis: 100 for percentages, else a round number that holds the counts
    void Dessiner(QPainter& peintre, const QRectF& cadre) const;   // in pixels of a screen
};
}
