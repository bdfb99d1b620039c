#include "controls/week/Bandeau.h"

#include "common/look/Couleurs.h"
#include "common/look/StyleSeance.h"

#include <QLinearGradient>
#include <QPainter>

namespace
{
constexpr int bout = 67;   // pixels at each end of a picture that are not stretched

void Fond(QPainter& peintre, const QRectF& place)
{
    QLinearGradient bleu(place.topLeft(), place.bottomLeft());
    bleu.setColorAt(0, QColor(Couleurs::Marine_Clair));
    bleu.setColorAt(1, QColor(Couleurs::Marine));
    peintre.setPen(Qt::NoPen);
    peintre.setBrush(bleu);
    peintre.drawRoundedRect(place, 6, 6);
}
}

void Bandeau::Regler_Image(const QImage& source)
{
    const bool deja_detouree = source.isNull() || source.pixelColor(0, 0).alpha() == 0;
    image = deja_detouree ? source : StyleSeance::Detourer(source);
}

void Bandeau::Peindre(QPainter& peintre, const QRectF& place) const
{
    peintre.save();
    peintre.setRenderHint(QPainter::Antialiasing);
    if (image.isNull()) {
        Fond(peintre, place);
    } else {
        const qreal h = image.height(), milieu = image.width() - 2 * bout, l = milieu > 0 ? bout : image.width() / 2.0;
        const qreal reste = place.width() - 2 * l;
        peintre.drawImage(QRectF(place.left(), place.top(), l, place.height()), image, QRectF(0, 0, l, h));
        peintre.drawImage(
            QRectF(place.left() + l, place.top(), reste, place.height()), image, QRectF(l, 0, qMax(1.0, image.width() - 2 * l), h));
        peintre.drawImage(QRectF(place.right() - l, place.top(), l, place.height()), image, QRectF(image.width() - l, 0, l, h));
    }
    if (EnableCaption) {
        peintre.setFont(Font);
        const QRgb fond = image.isNull() ? Couleurs::Marine_Clair : StyleSeance::Fond_Sous(image, image.rect().center(), Couleurs::Toile);
        peintre.setPen(QColor(Couleurs::Lisible(ForeColor.rgb(), fond)));
        for (const Titre& titre : titres)
            peintre.drawText(QRectF(place.left() + titre.centre - 200, place.top(), 400, place.height()), Qt::AlignCenter, titre.nom);
    }
    peintre.restore();
}
