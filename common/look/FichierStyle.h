#pragma once

#include <QByteArray>
#include <QImage>
#include <QString>

#include <array>

// A style on disk: a text file of flags, and pictures named after the style. The main program reads it, the designer writes it.
namespace FichierStyle
{
// What a style brings. 0 to 9 are its picture files, or its elements in the combined picture.
enum Drapeau {
    Couleurs,
    Normale,
    Trait_H,
    Trait_V,
    Enfoncee,
    Rattrapage,
    Trait_H_Papier,
    Trait_V_Papier,
    Normale_Papier,
    Rattrapage_Papier,
    Plusieurs_Fichiers,
    Titre,
    Fond,
    Peau
};

using Drapeaux = std::array<int, 14>;

// Takes over the flags that the text tells; the others stay as they are.
void Lire(const QByteArray& texte, Drapeaux& drapeaux);

// The settings of a skin: ten lines, alone in a window's own file or at the top of a style.
struct ReglagesPeau
{
    double Hue = 0, Saturation = 0;
    bool adRGB = false, Coulorise = false, EnableControls = false, EnableBackColor = false;
    int Red = 0, Green = 0, Blue = 0;
    QString Picture;
};
QString Texte_Peau(const ReglagesPeau& peau);
// The settings of the style's skin, then the flags with their comments.
QByteArray Texte(const Drapeaux& drapeaux, const ReglagesPeau& peau = {});

// Place of an element in the combined picture: Normale to Rattrapage_Papier, Couleurs, Titre.
QRect Place(Drapeau element);
inline constexpr QSize taille_commune(229, 485);

// The pictures are named ".bmp" whatever they hold. Null when the file is missing or no picture.
QImage Lire_Image(const QString& chemin);

// The twenty text colours, one swatch under the other, and back. `coin` is the corner of the column in the picture.
QRect Place_Couleur(int index);
QImage Dessiner_Couleurs(const std::array<QRgb, 20>& couleurs);
std::array<QRgb, 20> Lire_Couleurs(const QImage& image, const QPoint& coin, const std::array<QRgb, 20>& defaut);
}
