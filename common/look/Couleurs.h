#pragma once

#include <QRgb>

#include <optional>

// Colours as they are stored, and as they can be read.
namespace Couleurs
{
// Tables, settings and files hold red + 256 green + 65536 blue.
constexpr QRgb De_Valeur(int valeur)
{
    return qRgb(valeur & 255, valeur >> 8 & 255, valeur >> 16 & 255);
}
constexpr int Valeur(QRgb couleur)
{
    return qRed(couleur) | qGreen(couleur) << 8 | qBlue(couleur) << 16;
}

// From 1 (the same) to 21 (black on white).
double Contraste(QRgb a, QRgb b);

// The text colour itself when it stands out from its ground by 4.5. Otherwise hue and saturation stay and the lightness moves
// until it does; white and greys turn to ink on a light ground.
QRgb Lisible(QRgb texte, QRgb fond);

// The palest of the grounds under one text, when they differ so much that no ink reads on all: the text needs a plate of it.
std::optional<QRgb> Plaque_Sur(std::initializer_list<QRgb> fonds);

QRgb Meler(QRgb a, QRgb b, double part_de_b);

// A ground under small coloured letters: the colour itself when it is pale enough, else thinned with white.
QRgb Palir(QRgb couleur);
}
