#include "controls/Tasouira.h"

#include <QPainter>

Tasouira::Tasouira(QWidget* parent) : QWidget(parent)
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

void Tasouira::Montrer(const Bandeau& nouveau)
{
    bandeau = nouveau;
    update();
}

void Tasouira::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    bandeau.Peindre(peintre, rect());
}
