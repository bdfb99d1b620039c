#include "common/look/Couleurs.h"

#include <QColor>

#include <cmath>

namespace
{
constexpr double contraste_voulu = 4.5;

double Clarte(QRgb couleur)
{
    const auto lineaire = [](int canal) {
        const double c = canal / 255.0;
        return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * lineaire(qRed(couleur)) + 0.7152 * lineaire(qGreen(couleur)) + 0.0722 * lineaire(qBlue(couleur));
}
}

double Couleurs::Contraste(QRgb a, QRgb b)
{
    const double x = Clarte(a), y = Clarte(b);
    return (std::max(x, y) + 0.05) / (std::min(x, y) + 0.05);
}

QRgb Couleurs::Lisible(QRgb texte, QRgb fond)
{
    if (Contraste(texte, fond) >= contraste_voulu)
        return texte;
    const bool clair = Contraste(Encre, fond) >= contraste_voulu;
    const QColor couleur = QColor::fromRgb(texte);
    if (couleur.hslSaturation() == 0)
        return clair ? Encre : Blanc;
    for (int clarte = couleur.lightness(); clarte >= 0 && clarte <= 255; clarte += clair ? -1 : 1) {
        const QRgb essai = QColor::fromHsl(couleur.hslHue(), couleur.hslSaturation(), clarte).rgb();
        if (Contraste(essai, fond) >= contraste_voulu)
            return essai;
    }
    return clair ? Encre : Blanc;
}

QRgb Couleurs::Meler(QRgb a, QRgb b, double part_de_b)
{
    const auto canal = [=](int x, int y) { return qRound(x + (y - x) * part_de_b); };
    return qRgb(canal(qRed(a), qRed(b)), canal(qGreen(a), qGreen(b)), canal(qBlue(a), qBlue(b)));
}

std::optional<QRgb> Couleurs::Plaque_Sur(std::initializer_list<QRgb> fonds)
{
    constexpr double contraste_arete = 3;
    constexpr int gris_voisins = 40;   // closer greys never reach that contrast: it need not be computed
    const auto [sombre, pale] = std::ranges::minmax(fonds, {}, [](QRgb couleur) { return qGray(couleur); });
    return qGray(pale) - qGray(sombre) > gris_voisins && Contraste(sombre, pale) > contraste_arete ? std::optional(pale) : std::nullopt;
}

QRgb Couleurs::Palir(QRgb couleur, double contraste, int plus_vive)
{
    while (Contraste(Noir, couleur) < contraste || QColor(couleur).hsvSaturation() > plus_vive)
        couleur = Meler(couleur, Blanc, 0.1);
    return couleur;
}
