#include "controls/week/ZoneMarque.h"

#include "controls/look/Apparence.h"

#include <QMouseEvent>
#include <QPainter>

namespace
{
constexpr int cote = 24, marge = 2;   // around the mark itself
constexpr QPoint coin_marque(7, 24);
}

ZoneMarque::ZoneMarque(QWidget* parent) : QWidget(parent)
{
    resize(cote, cote);
    setCursor(Qt::PointingHandCursor);
    hide();
}

void ZoneMarque::Placer(const QPoint& seance, Icone nouvelle)
{
    move(seance + coin_marque - QPoint(marge, marge));
    offerte = nouvelle;
    update();
}

void ZoneMarque::paintEvent(QPaintEvent*)
{
    if (offerte == Icone::Aucune || !underMouse())
        return;
    QPainter peintre(this);
    peintre.setOpacity(0.45);
    Apparence::Icone(offerte == Icone::Souhait ? "marque-souhait" : "marque-refus")
        .paint(&peintre, rect().adjusted(marge, marge, -marge, -marge));
}

void ZoneMarque::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        emit Pressee();
}
