// Draws the picture of the skin that the suite ships: dessin_skin <file>

#include "common/look/Couleurs.h"
#include "platform/Fichiers.h"
#include "skin/ImageSkin.h"

#include <QPainter>

namespace
{
constexpr QRgb transparent = qRgb(255, 0, 255);
constexpr QRgb arete = qRgb(0x00, 0x29, 0x50), reflet = qRgb(0x3A, 0x78, 0xB4);

// A small window, from which the pieces are cut. Its corners have no half-tones: one colour is the transparent one.
QImage Fenetre(bool titre)
{
    QImage image(120, 90, QImage::Format_RGB32);
    image.fill(transparent);
    QPainter peintre(&image);
    const auto boite = [&](int retrait, int rayon, const QBrush& fond) {
        peintre.setPen(QPen(fond, 1));
        peintre.setBrush(fond);
        peintre.drawRoundedRect(image.rect().adjusted(retrait, retrait, -1 - retrait, -1 - retrait), rayon, rayon);
    };
    QLinearGradient degrade(0, 1, 0, 30);
    degrade.setColorAt(0, QColor(Couleurs::Marine_Clair));
    degrade.setColorAt(1, QColor(Couleurs::Marine));
    boite(0, 6, QColor(arete));
    boite(1, 5, QColor(reflet));
    peintre.setClipRect(0, 2, 120, 88);
    boite(1, 5, titre ? QBrush(degrade) : QBrush(QColor(Couleurs::Marine)));
    peintre.setClipping(false);
    const QRect contenu = image.rect().adjusted(9, titre ? 30 : 9, -9, -9);
    peintre.fillRect(contenu.adjusted(-1, titre ? 0 : -1, 1, 1), QColor(arete));
    peintre.fillRect(contenu, QColor(Couleurs::Toile));
    return image;
}

enum Signe { Fermer, Restaurer, Agrandir, Reduire, Outil };

QImage Bouton(const QImage& fenetre, Signe signe, int etat)
{
    QImage image = fenetre.copy(50, 9, 13, 13);
    QPainter peintre(&image);
    peintre.setRenderHint(QPainter::Antialiasing);
    if (etat == 1) {
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(QColor(signe == Fermer ? Couleurs::Refus : qRgb(0x2F, 0x6F, 0xB0)));
        peintre.drawRoundedRect(image.rect(), 3, 3);
    }
    peintre.setBrush(Qt::NoBrush);
    peintre.setPen(QPen(QColor(etat == 0    ? qRgb(0xD6, 0xE4, 0xF5)
                                : etat == 1 ? Couleurs::Blanc
                                            : qRgb(0x9F, 0xB6, 0xD0)),
        1.25, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const auto ligne = [&](double x1, double y1, double x2, double y2) { peintre.drawLine(QPointF(x1, y1), QPointF(x2, y2)); };
    switch (signe) {
    case Fermer:
        ligne(3.5, 3.5, 9.5, 9.5);
        ligne(9.5, 3.5, 3.5, 9.5);
        break;
    case Restaurer:
        peintre.drawRect(QRectF(2.5, 4.5, 6, 6));
        peintre.drawPolyline(QPolygonF({{4.5, 2.5}, {10.5, 2.5}, {10.5, 8.5}}));
        break;
    case Agrandir: peintre.drawRect(QRectF(2.5, 2.5, 8, 8)); break;
    case Reduire: ligne(3, 9.5, 10, 9.5); break;
    case Outil:
        ligne(2.5, 4.5, 10.5, 4.5);
        ligne(2.5, 8.5, 10.5, 8.5);
        ligne(4.5, 3, 4.5, 6);
        ligne(8.5, 7, 8.5, 10);
        break;
    }
    return image;
}
}

int main(int, char** argv)
{
    const QImage fenetre = Fenetre(true), nue = Fenetre(false);
    QImage image(ImageSkin::taille, QImage::Format_RGB32);
    image.fill(transparent);
    QPainter peintre(&image);
    const auto couper = [&](const QImage& source, QPoint place, const QRect& piece) { peintre.drawImage(place, source, piece); };
    couper(fenetre, {0, 14}, {0, 0, 18, 30});
    couper(fenetre, {20, 14}, {50, 0, 18, 30});
    couper(fenetre, {40, 14}, {101, 0, 19, 30});
    couper(nue, {158, 0}, {0, 0, 49, 26});   // the frame without a title bar: upper, then lower half
    couper(nue, {181, 0}, {94, 0, 26, 26});
    couper(nue, {158, 26}, {0, 67, 49, 23});
    couper(nue, {181, 26}, {94, 67, 26, 23});

    for (const auto& [signe, x] : {std::pair(Fermer, 0), {Restaurer, 42}, {Agrandir, 84}, {Reduire, 126}})
        for (int etat = 0; etat < 3; ++etat)
            couper(Bouton(fenetre, signe, etat), signe == Reduire && etat == 2 ? QPoint(60, 14) : QPoint(x + 14 * etat, 0), {0, 0, 13, 13});
    couper(Bouton(fenetre, Outil, 0), {74, 28}, {0, 0, 13, 13});
    couper(Bouton(fenetre, Outil, 2), {88, 28}, {0, 0, 13, 13});

    for (const auto& [point, couleur] : {std::pair(ImageSkin::point_fond, Couleurs::Toile), {ImageSkin::point_corps, Couleurs::Encre},
             {ImageSkin::point_texte, Couleurs::Blanc}})
        peintre.fillRect(QRect(point - QPoint(2, 2), QSize(5, 5)), QColor(couleur));
    peintre.end();

    Fichiers::Ecrire_Image(QString::fromLocal8Bit(argv[1]), image, "BMP");
}
