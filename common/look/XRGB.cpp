#include "common/look/XRGB.h"

#include "common/look/Couleurs.h"
#include "common/look/cDIBSection.h"

#include <QGuiApplication>
#include <QPainter>
#include <QPalette>

#include <cmath>

namespace
{
int Canal(float valeur)
{
    return int(std::clamp(std::nearbyint(valeur), 0.f, 255.f));
}

template <typename F>
void Changer_Pixels(QImage& image, F changement)
{
    cDIBSection bitmap;
    bitmap.CreateFromPicture(image);
    for (int y = 0; y < bitmap.Height(); ++y) {
        uchar* pixel = bitmap.Rangee(y);
        for (int x = 0; x < bitmap.Width(); ++x, pixel += 3) {
            if (!pixel[0] && !pixel[1] && !pixel[2])
                continue;
            const QRgb couleur = changement(qRgb(pixel[2], pixel[1], pixel[0]));
            pixel[0] = uchar(qBlue(couleur));
            pixel[1] = uchar(qGreen(couleur));
            pixel[2] = uchar(qRed(couleur));
        }
    }
    QPainter peintre(&image);
    peintre.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    bitmap.PaintPicture(peintre);
}
}

XRGB::HLS XRGB::RGB_Vers_HLS(QRgb couleur)
{
    const float r = float(qRed(couleur)) / 255, g = float(qGreen(couleur)) / 255, b = float(qBlue(couleur)) / 255;
    const float haut = std::max({r, g, b}), bas = std::min({r, g, b}), somme = haut + bas, ecart = haut - bas;
    if (haut == bas)
        return {0, 0, somme / 2};
    const float teinte = r == haut ? (g - b) / ecart : g == haut ? 2 + (b - r) / ecart : 4 + (r - g) / ecart;
    return {teinte, somme / 2 <= 0.5f ? ecart / somme : ecart / (2 - somme), somme / 2};
}

QRgb XRGB::HLS_Vers_RGB(const HLS& couleur)
{
    const auto [h, s, l] = couleur;
    const float bas = l <= 0.5f ? l * (1 - s) : l - s * (1 - l), haut = 2 * l - bas, d = haut - bas;
    const auto rgb = [](float r, float g, float b) { return qRgb(Canal(r * 255), Canal(g * 255), Canal(b * 255)); };
    if (s == 0)
        return rgb(l, l, l);
    if (h < 0)
        return rgb(haut, bas, bas - h * d);
    if (h < 1)
        return rgb(haut, bas + h * d, bas);
    if (h < 2)
        return rgb(bas - (h - 2) * d, haut, bas);
    if (h < 3)
        return rgb(bas, haut, bas + (h - 2) * d);
    if (h < 4)
        return rgb(bas, bas - (h - 4) * d, haut);
    return rgb(bas + (h - 4) * d, bas, haut);
}

void XRGB::Coloriser_Image(QImage& image, float teinte, float saturation)
{
    Changer_Pixels(image, [&](QRgb pixel) { return HLS_Vers_RGB({teinte, saturation, RGB_Vers_HLS(pixel).luminosite}); });
}

QRgb XRGB::Augmenter_Couleur(QRgb couleur, float rouge, float vert, float bleu)
{
    return qRgb(
        Canal((1 + rouge) * float(qRed(couleur))), Canal((1 + vert) * float(qGreen(couleur))), Canal((1 + bleu) * float(qBlue(couleur))));
}

void XRGB::Ajuster_RGB(QImage& image, float rouge, float vert, float bleu)
{
    Changer_Pixels(image, [&](QRgb pixel) { return Augmenter_Couleur(pixel, rouge, vert, bleu); });
}

QRgb XRGB::Traduire_Couleur(qint64 couleur)
{
    const auto valeur = quint32(couleur);
    if (valeur < 0x80000000)
        return Couleurs::De_Valeur(int(valeur));
    static constexpr struct
    {
        quint32 numero;
        QPalette::ColorRole role;
    } systeme[] = {{5, QPalette::Base}, {8, QPalette::Text}, {13, QPalette::Highlight}, {14, QPalette::HighlightedText},
        {15, QPalette::Window}, {16, QPalette::Dark}, {17, QPalette::PlaceholderText}, {18, QPalette::ButtonText}, {20, QPalette::Light},
        {23, QPalette::ToolTipText}, {24, QPalette::ToolTipBase}};
    for (const auto& [numero, role] : systeme)
        if (numero == (valeur & 0xff))
            return QGuiApplication::palette().color(role).rgb();
    return qRgb(0, 0, 0);
}
