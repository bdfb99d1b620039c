#include "controls/look/TexteTourne.h"

#include "platform/Nombres.h"

#include <QFontMetricsF>
#include <QPaintDevice>
#include <QPainter>
#include <QPainterPath>
#include <QPen>

namespace
{
QSizeF Mesurer(const QFont& police, const QString& texte)
{
    const QFontMetricsF mesures(police);
    return {mesures.horizontalAdvance(texte), mesures.height()};
}
}

QFont Rotor::Remplir_Police(const QFont& police, const QPaintDevice* appareil)
{
    QFont resultat = police;
    if (police.pointSizeF() > 0)
        resultat.setPixelSize(qMax(1, qRound(Nombres::Arrondir(police.pointSizeF()) * appareil->logicalDpiY() / 72.0)));
    return resultat;
}

void Rotor::Draw(QPainter& peintre, const QPointF& coin, int angle, const QString& texte)
{
    peintre.save();
    peintre.setFont(Remplir_Police(peintre.font(), peintre.device()));
    peintre.translate(coin);
    peintre.rotate(-angle);
    peintre.drawText(QPointF(0, QFontMetricsF(peintre.font(), peintre.device()).ascent()), texte);
    peintre.restore();
}

QSizeF TexteTourne::Etendue() const
{
    const QRectF boite = QTransform().rotate(-AngleRotate).mapRect(QRectF({}, Mesurer(Font, Caption)));
    const int bord = 2 * qAbs(EpaisseurEdge) + 2;
    return boite.size() + QSizeF(bord, bord);
}

void TexteTourne::Peindre(QPainter& peintre, const QRectF& place) const
{
    const QRectF boite = QTransform().rotate(-AngleRotate).mapRect(QRectF({}, Mesurer(Font, Caption)));
    const QPointF coin = place.center() - boite.center();
    const QFont police = Rotor::Remplir_Police(Font, peintre.device());
    QPainterPath droit;
    droit.addText(0, QFontMetricsF(police).ascent(), police, Caption);
    const QPainterPath lettres = QTransform().translate(coin.x(), coin.y()).rotate(-AngleRotate).map(droit);

    peintre.save();
    peintre.setRenderHint(QPainter::Antialiasing);
    if (ContourText && EpaisseurEdge > 0)
        peintre.strokePath(lettres, QPen(ForeColorBis, 2 * EpaisseurEdge, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    if (!ContourText)
        for (int i = qMin(EpaisseurEdge, 0); i <= qMax(EpaisseurEdge, 0); ++i)
            peintre.fillPath(lettres.translated(i, i), ForeColorBis);
    peintre.fillPath(lettres, ForeColor);
    peintre.restore();
}
