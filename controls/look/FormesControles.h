#pragma once

#include <QBrush>
#include <QColor>
#include <QPainter>
#include <QStyleOption>

// The shapes that the suite's controls are made of. The painter must smooth edges.
namespace Formes
{
inline constexpr int coche = 14;   // side of a tick

bool Actif(const QStyleOption* option);
Qt::TextFlag Mnemonique();

void Boite(QPainter* peintre, const QRectF& place, const QBrush& fond, const QColor& bord, qreal rayon, qreal trait = 1);
void Bouton(QPainter* peintre, const QRect& place, const QStyleOption* option);
void Champ(QPainter* peintre, const QStyleOption* option, bool lecture_seule = false);
void Chevron(QPainter* peintre, const QRectF& place, int tour, const QColor& couleur);   // quarters of a turn from the one that points down
QColor Couleur_Chevron(const QStyleOption* option);
void Coche(QPainter* peintre, const QStyleOption* option);
void Rond(QPainter* peintre, const QStyleOption* option);
void Onglet(QPainter* peintre, const QStyleOption* option, const QColor& fond);   // of the shown page
}
