#include "controls/look/Apparence.h"

#include <QFile>
#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPixmapCache>
#include <QSvgRenderer>

namespace
{
// Draws an icon file at any size, in the colour of its state.
class Trace : public QIconEngine
{
public:
    explicit Trace(const QString& nom) : nom(nom) {}

    void paint(QPainter* peintre, const QRect& place, QIcon::Mode mode, QIcon::State) override
    {
        const qreal echelle = peintre->device()->devicePixelRatio();
        peintre->drawPixmap(place, Image(place.size() * echelle, mode));
    }
    QPixmap pixmap(const QSize& taille, QIcon::Mode mode, QIcon::State) override { return Image(taille, mode); }
    QPixmap scaledPixmap(const QSize& taille, QIcon::Mode mode, QIcon::State, qreal) override { return Image(taille, mode); }
    QSize actualSize(const QSize& taille, QIcon::Mode, QIcon::State) override
    {
        const int cote = qMin(taille.width(), taille.height());
        return {cote, cote};
    }
    QIconEngine* clone() const override { return new Trace(nom); }

private:
    QString Fichier() const
    {
        static const QHash<QString, QString> miroir{
            {"gauche", "droite"}, {"droite", "gauche"}, {"premier", "dernier"}, {"dernier", "premier"}};
        return ":/icones/" + (QGuiApplication::isRightToLeft() ? miroir.value(nom, nom) : nom) + ".svg";
    }

    QPixmap Image(const QSize& taille, QIcon::Mode mode) const
    {
        const QString fichier = Fichier(),
                      cle = QStringLiteral("%1 %2x%3 %4").arg(fichier).arg(taille.width()).arg(taille.height()).arg(mode);
        QPixmap image;
        if (QPixmapCache::find(cle, &image))
            return image;
        QFile source(fichier);
        if (!source.open(QIODevice::ReadOnly))
            qWarning("no such icon: %s", qPrintable(nom));
        QByteArray dessin = source.readAll();
        if (mode == QIcon::Disabled)
            dessin.replace("#003C73", "#9AA5B3");
        else if (mode == QIcon::Selected)
            dessin.replace("#003C73", "#FFFFFF");
        image = QPixmap(taille);
        image.fill(Qt::transparent);
        QPainter peintre(&image);
        const int cote = qMin(taille.width(), taille.height());
        QSvgRenderer(dessin).render(&peintre, QRectF((taille.width() - cote) / 2, (taille.height() - cote) / 2, cote, cote));
        QPixmapCache::insert(cle, image);
        return image;
    }

    QString nom;
};
}

QIcon Apparence::Icone(const QString& nom)
{
    return QIcon(new Trace(nom));
}
