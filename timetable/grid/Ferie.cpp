#include "timetable/grid/Ferie.h"

#include <QBitmap>
#include <QMouseEvent>
#include <QPainter>

namespace
{
constexpr int epaisseur = 6;   // of the outline, both sides together
constexpr int hauteur_texte = 85;

QPen Plume(QRgb couleur, int largeur)
{
    return QPen(QColor(couleur), largeur, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
}
}

Ferie::Ferie(QWidget* parent) : QWidget(parent)
{
    setToolTip("Left Click Couleur/right Click Contour");
    hide();
}

void Ferie::Poser(const QRect& jour, const QString& mot, bool tourner)
{
    setGeometry(jour);
    QFont police = font();
    police.setBold(true);
    police.setPixelSize(hauteur_texte);
    QPainterPath trace;
    trace.addText(0, 0, police, mot);
    const QRectF taille = trace.boundingRect();
    const double place = tourner ? height() : width(), travers = tourner ? width() : height();
    const double echelle = std::min({1.0, (place - 2 * epaisseur) / taille.width(), (travers - 2 * epaisseur) / taille.height()});

    QTransform pose;
    pose.translate(width() / 2.0, height() / 2.0);
    if (tourner)
        pose.rotate(90);
    pose.scale(echelle, echelle);
    pose.translate(-taille.center().x(), -taille.center().y());
    lettres = pose.map(trace);

    QBitmap masque(size());
    masque.fill(Qt::color0);
    QPainter peintre(&masque);
    peintre.setPen(QPen(Qt::color1, epaisseur + 1));
    peintre.setBrush(Qt::color1);
    peintre.drawPath(lettres);
    peintre.end();
    setMask(masque);
    update();
}

void Ferie::Colorer(QRgb nouveau, QRgb bord)
{
    texte = nouveau;
    contour = bord;
    update();
}

void Ferie::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.strokePath(lettres, Plume(contour, epaisseur));
    peintre.fillPath(lettres, QColor(texte));
}

void Ferie::mousePressEvent(QMouseEvent* evenement)
{
    emit Pressee(evenement->button());
}
