#include "controls/look/LblRotateAngle.h"

#include <QBitmap>
#include <QMouseEvent>
#include <QPainter>

LblRotateAngle::LblRotateAngle(QWidget* parent) : QWidget(parent)
{
    setAttribute(Qt::WA_NoSystemBackground);
}

void LblRotateAngle::Montrer(const TexteTourne& nouveau)
{
    texte = nouveau;
    setAccessibleName(texte.Caption);
    const QSize avant = size();
    adjustSize();
    if (size() == avant)
        resizeEvent(nullptr);
    update();
}

void LblRotateAngle::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    texte.Peindre(peintre, rect());
}

// The mask is one pixel wider than the letters, so that their soft edge stays.
void LblRotateAngle::resizeEvent(QResizeEvent*)
{
    QBitmap masque(size());
    masque.clear();
    QPainter peintre(&masque);
    TexteTourne plein = texte;
    plein.ForeColor = plein.ForeColorBis = Qt::color1;
    plein.ContourText = true;
    plein.EpaisseurEdge = qAbs(texte.EpaisseurEdge) + 1;
    plein.Peindre(peintre, rect());
    peintre.end();
    setMask(masque);
}

void LblRotateAngle::mousePressEvent(QMouseEvent* evenement)
{
    emit MouseDown(evenement->button());
}
