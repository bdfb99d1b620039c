#include "controls/week/Colonnes.h"

#include <QStyle>
#include <QWidget>

namespace
{
constexpr int ecart_large = 11, ecart_serre = 5;   // the sections move closer before the panel scrolls
constexpr int entre_colonnes = 16;
}

void Colonnes::Inserer(int rang, QWidget* section)
{
    addWidget(section);
    parties.move(parties.size() - 1, rang);
}

void Colonnes::En_Bande(std::optional<int> hauteur)
{
    bande = hauteur;
    invalidate();
}

void Colonnes::addItem(QLayoutItem* partie)
{
    parties << partie;
    invalidate();
}

// A section goes into the first column that is as wide as itself and still has room.
std::vector<Colonnes::Colonne> Colonnes::Ranger() const
{
    std::vector<Colonne> colonnes;
    for (QLayoutItem* section : parties) {
        if (section->isEmpty())
            continue;
        const QSize taille(section->minimumSize().width(), section->sizeHint().height());
        auto colonne = std::ranges::find_if(colonnes, [&](const Colonne& c) {
            return !bande || (c.taille.width() == taille.width() && c.Hauteur(ecart_serre) + ecart_serre + taille.height() <= *bande);
        });
        if (colonne == colonnes.end())
            colonne = colonnes.emplace(colonne);
        colonne->sections.push_back(section);
        colonne->taille = {std::max(colonne->taille.width(), taille.width()), colonne->taille.height() + taille.height()};
    }
    return colonnes;
}

QSize Colonnes::Taille(int ecart) const
{
    QSize taille(0, 0);
    for (const Colonne& colonne : Ranger()) {
        taille.rwidth() += (taille.isNull() ? 0 : entre_colonnes) + colonne.taille.width();
        taille.setHeight(std::max(taille.height(), colonne.Hauteur(ecart)));
    }
    return taille.grownBy(contentsMargins());
}

QSize Colonnes::sizeHint() const
{
    return Taille(ecart_large);
}

QSize Colonnes::minimumSize() const
{
    return Taille(ecart_serre);
}

void Colonnes::setGeometry(const QRect& place)
{
    QLayout::setGeometry(place);
    const QRect libre = contentsRect();
    const auto tourner = [&](const QRect& r) { return QStyle::visualRect(parentWidget()->layoutDirection(), libre, r); };
    filets.clear();
    int x = libre.left();
    for (const Colonne& colonne : Ranger()) {
        if (x > libre.left())
            filets.push_back(tourner({x - entre_colonnes / 2, libre.top(), 1, libre.height()}));
        const int largeur = bande ? colonne.taille.width() : libre.width(), ecarts = std::max(1, int(colonne.sections.size()) - 1);
        const int ecart = std::clamp((libre.height() - colonne.taille.height()) / ecarts, ecart_serre, ecart_large);
        int y = libre.top();
        for (QLayoutItem* section : colonne.sections) {
            if (y > libre.top())
                filets.push_back(tourner({x, y - ecart / 2 - 1, largeur, 1}));
            const int hauteur = section->sizeHint().height();
            section->setGeometry(tourner({x, y, largeur, hauteur}));
            y += hauteur + ecart;
        }
        x += largeur + entre_colonnes;
    }
    parentWidget()->update();   // the hairlines move with the sections
}
