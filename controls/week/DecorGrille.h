#pragma once

#include "common/look/Couleurs.h"
#include "common/sessions/Semaine.h"
#include "common/sessions/Temps.h"
#include "controls/week/Bandeau.h"
#include "controls/week/Plan.h"
#include "controls/week/Traits.h"

#include <QWidget>

// What the grid shows around and behind its sessions.
struct Decor
{
    Langue langue = Langue::Francais;
    bool Grille = true;   // the lines are drawn
    int Style_Grille = 1;
    QRgb Couleur_Grille_H = Couleurs::Grille_Heures, Couleur_Grille_M = Couleurs::Grille_Quarts;
    Bandeau bandeau;   // look of the day names
    bool Heures_Renforcees = false;
    QImage fond;   // picture behind it all, drawn out to its size; may be null
};

// Layout, scale and day titles: what the parts of the grid are drawn from.
struct Cadre
{
    struct Jour
    {
        QString nom, date;
        QDate quand;
    };

    Plan plan;
    Mesures mesures;
    Decor decor;
    std::array<Jour, Semaine::jours> jours;

    bool Horizontal() const { return plan.Axe().Mode_Horizontal; }
    void Titrer(const Semaine& semaine);

    // Corners of the fixed and of the scrolled part, in twips.
    QPoint Origine_Entete() const { return {0, Horizontal() ? Plan::haut_seances - 435 : Plan::haut_bandeau}; }
    QPoint Origine_Corps() const { return {0, Horizontal() ? Plan::haut_seances - 15 : Plan::haut_bandeau + Plan::hauteur_bandeau}; }
    QPoint Pixels(const QPoint& twips, const QPoint& origine) const;
    QRect Pixels(const QRect& twips, const QPoint& origine) const;
    // The strip of the day names, over the columns or turned beside the rows.
    void Peindre_Bandeau(QPainter& peintre, const QPoint& origine, int pixels) const;
};

// The day names over the columns, with the dates of a shown week below them; it stays while the grid scrolls.
class EnteteJours : public QWidget
{
public:
    EnteteJours(const Cadre& cadre, QWidget* parent);
    void Disposer();   // its size; it lets through what shows beside the dates

protected:
    void paintEvent(QPaintEvent*) override;

private:
    const Cadre& cadre;
};

// What lies behind the sessions: lines, lunch band, and in the horizontal grid the names and dates of the days.
class FondGrille : public QWidget
{
public:
    FondGrille(const Cadre& cadre, QWidget* parent);
    void Disposer();

protected:
    void paintEvent(QPaintEvent*) override;

private:
    const Cadre& cadre;
    Traits traits;
};
