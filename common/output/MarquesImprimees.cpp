#include "common/output/MarquesImprimees.h"

#include "common/look/Couleurs.h"
#include "common/output/TexteImprime.h"

#include <cmath>
#include <numbers>

namespace
{
// By Icone.
constexpr QRgb couleurs_icones[]
    = {0, Couleurs::Refus, Couleurs::Souhait, Couleurs::Conflit, Couleurs::Conflit, Couleurs::Absence, qRgb(0xFF, 0xFF, 0)};
}

// A corner every tenth of a turn, far and near in turn.
QPolygon Etoile(const QPoint& centre, int rayon)
{
    QPolygon points;
    for (int i = 0; i < 10; ++i) {
        const double angle = i * std::numbers::pi / 5, distance = i % 2 ? rayon * 0.45 : rayon;
        points << centre + QPointF(std::sin(angle) * distance, -std::cos(angle) * distance).toPoint();
    }
    return points;
}

void Imprimer_Plaque(Page& page, const QRect& cadre, int rayon, const QColor& fond, const QColor& bord, int epaisseur)
{
    const Encre avant = page.encre;
    page.encre.FillColor = fond;
    page.encre.FillStyle = fond.isValid() ? Qt::SolidPattern : Qt::NoBrush;
    page.encre.ForeColor = bord;
    page.encre.DrawStyle = bord.isValid() ? avant.DrawStyle : Qt::NoPen;
    page.encre.DrawWidth = epaisseur;
    page.Pave(cadre, rayon);
    page.encre = avant;
}

QRect Imprimer_Pastille(Page& page, const QPoint& coin, int hauteur, const QString& nom, QRgb couleur)
{
    const Encre avant = page.encre;
    Prendre_Lettres(page, std::max(6.0, hauteur / 30.0), true, Qt::white);
    page.encre.FontItalic = false;
    QColor fond(couleur);
    while (Couleurs::Contraste(Couleurs::Blanc, fond.rgb()) < 4.5)
        fond = fond.darker(110);
    const int largeur = std::max(hauteur, page.TextWidth(nom) + hauteur / 2);
    const QRect place(coin - QPoint(largeur, hauteur), QSize(largeur, hauteur));
    Imprimer_Plaque(page, place, hauteur / 2, fond);
    Imprimer_Ligne(page, place, nom);
    page.encre = avant;
    return place;
}

void Imprimer_Lettre_Semaine(Page& page, const QRect& cadre, const QString& lettre)
{
    const Encre avant = page.encre;
    Imprimer_Plaque(page, cadre, 20, QColor(Couleurs::Bandeau_Gris));
    Prendre_Lettres(page, cadre.height() / (lettre.isRightToLeft() ? 26.0 : 25.0), true, Qt::white);
    page.encre.FontItalic = false;
    Imprimer_Ligne(page, cadre, lettre);
    page.encre = avant;
}

void Imprimer_Icone(Page& page, const QRect& cadre, Icone icone, bool noir_blanc)
{
    const Encre avant = page.encre;
    const QColor couleur(noir_blanc ? qRgb(0, 0, 0) : couleurs_icones[int(icone)]);
    const QPoint c = cadre.center();
    const int r = cadre.width() / 2;
    page.encre.FillStyle = Qt::SolidPattern;
    page.encre.DrawStyle = Qt::SolidLine;
    page.encre.DrawWidth = 1;
    page.encre.FillColor = page.encre.ForeColor = couleur;
    switch (icone) {
    case Icone::Aucune: break;
    case Icone::Refus:
        page.Cercle(c, r);
        Imprimer_Plaque(page, {c.x() - r * 6 / 10, c.y() - r / 6, r * 12 / 10, r / 3}, 0, Qt::white);
        break;
    case Icone::Souhait: page.Polygone(Etoile(c, r * 11 / 10)); break;
    case Icone::Journee_Ped:
    case Icone::Conflit:   // a padlock
        Imprimer_Plaque(page, {c.x() - r * 45 / 100, c.y() - r * 85 / 100, r * 9 / 10, r * 14 / 10}, r * 45 / 100, {}, couleur, r / 20);
        Imprimer_Plaque(page, {c.x() - r * 8 / 10, c.y() - r / 6, r * 16 / 10, r * 11 / 10}, r / 5, couleur);
        break;
    case Icone::Absence:
        page.Polygone(QList{c + QPoint(0, -r), c + QPoint(r, 0), c + QPoint(0, r), c + QPoint(-r, 0)});
        page.encre.ForeColor = Qt::white;
        page.encre.DrawWidth = r / 25;
        for (const int sens : {-1, 1})
            page.Ligne(c.x() - r / 4, c.y() - sens * r / 4, c.x() + r / 4, c.y() + sens * r / 4);
        break;
    case Icone::Non_Tenue:
        Imprimer_Plaque(page, cadre, r / 4, noir_blanc ? QColor(Qt::white) : couleur, Qt::black);
        page.encre.ForeColor = Qt::black;
        page.encre.DrawWidth = r / 20;
        for (const int sens : {-1, 1})
            page.Ligne(c.x() - r / 2, c.y() - sens * r / 2, c.x() + r / 2, c.y() + sens * r / 2);
        break;
    }
    page.encre = avant;
}
