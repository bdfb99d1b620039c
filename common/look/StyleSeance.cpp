#include "common/look/StyleSeance.h"

#include "common/look/Couleurs.h"
#include "common/run/Cles.h"

#include <QPainter>

namespace
{
constexpr QSize taille_visage(128, 70);
constexpr int bord_image = 20;   // corners of this size keep their shape

// The tint leaves black and white alone, makes the ground a pale tint of the type's colour and the strong line a deep one.
constexpr QRgb fond = qRgb(0xD3, 0xD8, 0xDF), fond_dido = qRgb(0xEE, 0xF1, 0xF5), trait = qRgb(0x34, 0x34, 0x34);
constexpr QRgb separation = qRgba(0x10, 0x18, 0x22, 115);

// As StyleSeance::Visage numbers them.
constexpr QImage StyleSeance::*visages[]
    = {&StyleSeance::ImageNor, &StyleSeance::ImageEnf, &StyleSeance::ImageRat, &StyleSeance::ImageDido, &StyleSeance::ImageEnf_Dido};

void Encadrer(QPainter& peintre, const QRect& cadre, QRgb couleur, int epaisseur)
{
    const QColor c(couleur);
    peintre.fillRect(cadre.left(), cadre.top(), cadre.width(), epaisseur, c);
    peintre.fillRect(cadre.left(), cadre.bottom() - epaisseur + 1, cadre.width(), epaisseur, c);
    peintre.fillRect(cadre.left(), cadre.top(), epaisseur, cadre.height(), c);
    peintre.fillRect(cadre.right() - epaisseur + 1, cadre.top(), epaisseur, cadre.height(), c);
}

// Dashes as long as the gaps, one at each corner: their length gives way a little so that they come out even.
void Pointiller(QPainter& peintre, const QSize& taille, QRgb couleur, int epaisseur, int tiret)
{
    const auto cote = [&](int longueur, const auto& placer) {
        const int nombre = std::max(1, qRound((double(longueur) / tiret - 1) / 2)) * 2 + 1;
        for (int i = 0; i < nombre; i += 2) {
            const int debut = longueur * i / nombre;
            peintre.fillRect(placer(debut, longueur * (i + 1) / nombre - debut), QColor(couleur));
        }
    };
    for (const int y : {0, taille.height() - epaisseur})
        cote(taille.width(), [&](int x, int l) { return QRect(x, y, l, epaisseur); });
    for (const int x : {0, taille.width() - epaisseur})
        cote(taille.height(), [&](int y, int h) { return QRect(x, y, epaisseur, h); });
}

// A transparent bar with a line in its middle.
QImage Separation(const QSize& taille, const QRect& ligne)
{
    QImage image(taille, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter(&image).fillRect(ligne, QColor::fromRgba(separation));
    return image;
}
}

QImage StyleSeance::Dessiner_Visage(Visage visage, const QSize& taille)
{
    const bool dido = visage == Dido || visage == Dido_Enfonce;
    QImage image(taille, QImage::Format_ARGB32_Premultiplied);
    image.fill(QColor(dido ? fond_dido : fond));
    QPainter peintre(&image);
    Dessiner_Bord(peintre, visage, taille);
    peintre.end();
    const QRect tout = image.rect();
    for (const QPoint coin : {tout.topLeft(), tout.topRight(), tout.bottomLeft(), tout.bottomRight()})
        if (image.valid(coin))
            image.setPixelColor(coin, Qt::transparent);
    return image;
}

void StyleSeance::Dessiner_Bord(QPainter& peintre, Visage visage, const QSize& taille)
{
    const QRect tout({0, 0}, taille);
    switch (visage) {
    case Normal:
        peintre.fillRect(0, 0, tout.width(), 1, QColor(Couleurs::Blanc));
        peintre.fillRect(0, 0, 1, tout.height(), QColor(Couleurs::Blanc));
        peintre.fillRect(0, tout.bottom(), tout.width(), 1, QColor(trait));
        break;
    case Enfonce:
    case Dido_Enfonce:
        Encadrer(peintre, tout, Couleurs::Noir, 2);
        Encadrer(peintre, tout.adjusted(2, 2, -2, -2), Couleurs::Blanc, 1);
        break;
    case Rattrapage: Pointiller(peintre, taille, trait, 3, 3); break;
    case Dido: Pointiller(peintre, taille, Couleurs::Noir, 1, 4); break;
    }
}

const StyleSeance& StyleSeance::Defaut()
{
    static const StyleSeance defaut = [] {
        StyleSeance style;
        for (const Visage visage : {Normal, Enfonce, Rattrapage, Dido, Dido_Enfonce})
            style.*visages[visage] = Dessiner_Visage(visage, taille_visage);
        style.ImageTH = style.ImageTHDido = Separation({109, 12}, {0, 6, 109, 1});
        style.ImageTV = style.ImageTVDido = Separation({12, 39}, {7, 0, 1, 39});
        constexpr QRgb rouge = qRgb(255, 0, 0), vert = qRgb(0, 255, 0), bleu = qRgb(0, 0, 255);
        style.Couleurs_Lab = {Couleurs::Blanc, vert, bleu, Couleurs::Blanc, vert, bleu, Couleurs::Blanc, vert, bleu, rouge, vert, bleu,
            rouge, vert, bleu, Couleurs::Noir, bleu, rouge, Couleurs::Blanc, Couleurs::Blanc};
        return style;
    }();
    return defaut;
}

void StyleSeance::Charger_Couleurs(const Reglages& reglages)
{
    for (size_t i = 0; i < Cles::Couleurs_Texte.size(); ++i) {
        const int valeur = reglages.Lire(Cles::Couleurs_Texte[i]);
        if (valeur < 0)
            continue;
        for (const Encre_De cellule : {Ecran, Ecran_Choisie, Ecran_Rattrapage, Papier, Papier_Rattrapage})
            if (cellule < Papier || nom != Defaut().nom)
                Couleurs_Lab[cellule + i] = Couleurs::De_Valeur(valeur);
    }
}

void StyleSeance::Sauver_Couleurs(Reglages& reglages) const
{
    for (size_t i = 0; i < Cles::Couleurs_Texte.size(); ++i)
        reglages.Ecrire(Cles::Couleurs_Texte[i], Couleurs::Valeur(Couleurs_Lab[i]));
}

QImage StyleSeance::Detourer(const QImage& image)
{
    QImage resultat = image.convertToFormat(QImage::Format_ARGB32);
    if (resultat.isNull())
        return resultat;
    const QRgb cle = resultat.pixel(0, 0);
    for (int y = 0; y < resultat.height(); ++y) {
        auto* ligne = reinterpret_cast<QRgb*>(resultat.scanLine(y));
        std::replace(ligne, ligne + resultat.width(), cle, qRgba(0, 0, 0, 0));
    }
    return resultat.convertToFormat(QImage::Format_ARGB32_Premultiplied);
}

QImage StyleSeance::Peindre_Neuf_Parties(const QImage& image, const QSize& taille)
{
    const auto coupes = [](int source, int cible) {
        const int b = std::min({bord_image, (source - 1) / 2, cible / 2});
        return std::array<std::array<int, 4>, 3>{{{0, b, 0, b}, {b, source - 2 * b, b, cible - 2 * b}, {source - b, b, cible - b, b}}};
    };
    QImage resultat(taille, QImage::Format_ARGB32_Premultiplied);
    resultat.fill(Qt::transparent);
    QPainter peintre(&resultat);
    const auto colonnes = coupes(image.width(), taille.width()), rangees = coupes(image.height(), taille.height());
    for (const auto& [sy, sh, y, h] : rangees)
        for (const auto& [sx, sl, x, l] : colonnes)
            if (l > 0 && h > 0)
                peintre.drawImage(QRect(x, y, l, h), image, QRect(sx, sy, sl, sh));
    return resultat;
}

QImage StyleSeance::En_Gris(const QImage& image)
{
    QImage resultat = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < resultat.height(); ++y) {
        auto* ligne = reinterpret_cast<QRgb*>(resultat.scanLine(y));
        std::transform(ligne, ligne + resultat.width(), ligne, [](QRgb c) { return qRgba(qGray(c), qGray(c), qGray(c), qAlpha(c)); });
    }
    return resultat;
}

// The middle one of five points, by lightness: a dividing line that crosses a text is not its ground.
QRgb StyleSeance::Fond_Sous(const QImage& image, const QPoint& point, QRgb dessous)
{
    static constexpr QPoint autour[] = {{0, 0}, {-2, -3}, {2, 3}, {-5, 2}, {5, -2}};
    std::array<QRgb, std::size(autour)> fonds;
    std::ranges::transform(autour, fonds.begin(), [&](const QPoint& pas) {
        const QPoint ici = point + pas;
        const QRgb couleur = image.pixel(std::clamp(ici.x(), 0, image.width() - 1), std::clamp(ici.y(), 0, image.height() - 1));
        return qAlpha(couleur) ? couleur | Couleurs::Noir : dessous;
    });
    std::ranges::sort(fonds, {}, [](QRgb couleur) { return qGray(couleur); });
    return fonds[fonds.size() / 2];
}

const QImage& StyleSeance::Image(Visage visage) const
{
    return this->*visages[visage];
}
