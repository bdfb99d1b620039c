#include "common/look/XRGB.h"

#include <QPainter>

#include <cmath>
#include <span>

namespace
{
int Canal(float valeur)
{
    return int(std::clamp(std::nearbyint(valeur), 0.f, 255.f));
}

template <typename F>
void Changer_Pixels(QImage& image, F changement)
{
    QImage pleine = image.convertToFormat(QImage::Format_RGB32);   // its colours without their transparency
    for (int y = 0; y < pleine.height(); ++y) {
        auto* pixels = reinterpret_cast<QRgb*>(pleine.scanLine(y));
        for (QRgb& pixel : std::span(pixels, size_t(pleine.width())))
            if (pixel & 0xffffff)
                pixel = changement(pixel);
    }
    QPainter peintre(&image);
    peintre.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    peintre.drawImage(0, 0, pleine);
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
