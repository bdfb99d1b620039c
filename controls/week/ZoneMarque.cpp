#include "controls/week/ZoneMarque.h"

#include "controls/week/Seance.h"

#include <QMouseEvent>
#include <QPainter>

namespace
{
constexpr int cote = 24, marge = 2;   // around the mark itself
}

ZoneMarque::ZoneMarque(QWidget* parent) : QWidget(parent)
{
    resize(cote, cote);
    setCursor(Qt::PointingHandCursor);
    hide();
}

void ZoneMarque::Placer(const Seance& seance, Icone offerte)
{
    const Icone marque = seance.Etat().icone;
    const bool active = offerte != Icone::Aucune && marque != Icone::Journee_Ped;
    peinte = seance.isHidden() ? marque : Icone::Aucune;
    suggeree = marque == Icone::Aucune ? offerte : Icone::Aucune;
    move(seance.pos() + place_marque.topLeft() - QPoint(marge, marge));
    setAttribute(Qt::WA_TransparentForMouseEvents, !active);
    setVisible(active || peinte != Icone::Aucune);
    if (!isHidden())
        raise();
    update();
}

void ZoneMarque::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    const QRect place = rect().adjusted(marge, marge, -marge, -marge);
    Peindre_Marque(peintre, place, peinte);
    peintre.setOpacity(0.45);
    Peindre_Marque(peintre, place, underMouse() ? suggeree : Icone::Aucune);
}

void ZoneMarque::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        emit Pressee();
}
