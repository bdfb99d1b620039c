#pragma once

#include "common/output/Frise.h"
#include "tools/groups/Feuille.h"

#include <QDateTime>

namespace Quindor
{
// How a sheet is drawn.
struct Aspect
{
    Langue langue = Langue::Francais;
    Entete entete = {};
    QString titre = {};
    std::optional<std::array<QRgb, Feuille::jours>> couleurs = {};   // of the days; grey without
    bool verticales = true, horizontales = true;                     // lines of the hours, of the rows
};

// The place that there is, in twips.
struct Mesures
{
    static constexpr int largeur_ecran = 20800;
    static constexpr int tete = TeteFrise::hauteur + Frise::hauteur_heures;   // above the first day

    bool Impression;
    QRect cadre;
    int Largeur_Creneau;
    int visible;                                    // of the height of `cadre`
    int defilement = 0;                             // how far the days have gone up under the head
    int premier_jour = 0, jours = Feuille::jours;   // that share the height

    // As high as is visible, or as rows need to be read.
    static Mesures Mesures_Ecran(int hauteur_visible, const Feuille& feuille);
    static Mesures Mesures_Imprimante();
};

// Where things were drawn, as far as they are in sight.
struct Zones
{
    std::array<QRect, Feuille::jours> PJour;
    std::vector<std::pair<QRect, QString>> boites;   // with their texts
};

// The ground of a day's name, one dot wide: it fades from the bottom to the top.
QImage Degrade(QRgb bas, QRgb haut, int hauteur);

Zones Dessiner(Page& page, const Feuille& feuille, const Aspect& aspect, const Mesures& mesures);
Page Page_Imprimee(const Feuille& feuille, const Aspect& aspect, const QDateTime& quand);
}
