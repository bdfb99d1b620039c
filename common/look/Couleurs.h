#pragma once

#include <QRgb>

#include <optional>

// The colours of the suite on screen and paper; how colours are stored, and how they are made readable.
namespace Couleurs
{
inline constexpr QRgb Blanc = 0xffFFFFFF, Noir = 0xff000000;
inline constexpr QRgb Toile = 0xffE8ECF2;          // ground of windows
inline constexpr QRgb Surface = 0xffF8FAFC;        // ground of dialogs, group boxes, menus, the bottom bar
inline constexpr QRgb Encre = 0xff101822;          // text
inline constexpr QRgb Doux = 0xff46535F;           // field labels, counts
inline constexpr QRgb Marine = 0xff003C73;         // headings, icons, ticks
inline constexpr QRgb Marine_Clair = 0xff0A4A86;   // the top of a marine band, a chosen week
inline constexpr QRgb Eteint = 0xff66727F;         // disabled text
inline constexpr QRgb Signe_Eteint = 0xff9AA5B3;   // disabled icons, ticks and arrows
inline constexpr QRgb Champ_Eteint = 0xffEEF1F5;
inline constexpr QRgb Bord = 0xff8794A6;    // edge of fields
inline constexpr QRgb Filet = 0xffC2CAD6;   // hairlines
inline constexpr QRgb Focus = 0xffBDD7F7;
inline constexpr QRgb Attention = 0xffE79600;   // unsaved, warning; never text
inline constexpr QRgb Refus = 0xffB3261E;
inline constexpr QRgb Refus_Pale = 0xffFDEEEC;   // ground of a field whose value was refused
inline constexpr QRgb Saisie = 0xffFFFFC0;       // ground of a cell while it is typed in
inline constexpr QRgb Souhait = 0xff00695C;
inline constexpr QRgb Conflit = 0xff2B3440;
inline constexpr QRgb Absence = 0xff6B2C91;
inline constexpr QRgb Gris_Absences = 0xffB4B4B4;   // ground of the attendance mode
inline constexpr QRgb Doux_Absences = 0xff323C47;   // soft text on it

// A week on screen and paper
inline constexpr QRgb Commune = 0xffFF8000;                                     // the square of a session of several classes
inline constexpr QRgb Grille_Heures = 0xff0000B4, Grille_Quarts = 0xff00B400;   // the lines
inline constexpr QRgb Conge = 0xffC0C0C0;                                       // the name of a holiday
inline constexpr QRgb Bandeau_Gris = 0xff303030;                                // behind white text, printed without colours
inline constexpr QRgb Doux_Papier = 0xff404040;                                 // soft text on paper

// Grounds under white text
inline constexpr QRgb Fond_Rouge = 0xffB3261E;
inline constexpr QRgb Fond_Orange = 0xff9A4A00;
inline constexpr QRgb Fond_Vert = 0xff1B6E38;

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

// A ground under small coloured letters: the colour itself when it is pale enough, else thinned with white
// until black stands out from it by `contraste` and its saturation, of 255, is no more than `plus_vive`.
QRgb Palir(QRgb couleur, double contraste = 16.5, int plus_vive = 50);
}
