#pragma once

#include <QImage>

// Colour routines: tints of cells and themes. Black pixels always stay black; a picture's transparency stays as it is.
namespace XRGB
{
// Hue in sextants: 0 red, 1 yellow, 2 green, 3 cyan, 4 blue, 5 magenta; from -1 to 0 it runs from magenta back to red.
struct HLS
{
    float teinte = 0, saturation = 0, luminosite = 0;
    float Degres() const { return teinte < 0 ? teinte * 60 + 360 : teinte * 60; }
};

// Sliders run on to 6, which is red again.
inline float Sur_Le_Cercle(float teinte)
{
    return teinte > 5 ? teinte - 6 : teinte;
}

HLS RGB_Vers_HLS(QRgb couleur);
QRgb HLS_Vers_RGB(const HLS& couleur);

// One hue and one saturation for every pixel; each keeps its own lightness.
void Coloriser_Image(QImage& image, float teinte, float saturation);

// Adds a share to each channel: 0 keeps it, -1 clears it, 1 doubles it.
void Ajuster_RGB(QImage& image, float rouge, float vert, float bleu);
QRgb Augmenter_Couleur(QRgb couleur, float rouge, float vert, float bleu);
}
