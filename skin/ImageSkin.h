#pragma once

#include "skin/ReglagesSkin.h"

#include <QRegion>

// The picture from which a window's frame is cut: its pieces, buttons and colours stand at fixed places of 207 x 52 pixels.
namespace ImageSkin
{
inline constexpr QSize taille(207, 52);

// Where the colours are read.
inline constexpr QPoint point_fond(182, 32), point_transparent(143, 48), point_corps(82, 48), point_texte(34, 48), point_menu(9, 27);

QImage Lire(const QString& chemin);   // throws Erreur, also for one that is too small
QImage Defaut();                      // the suite's own; null when it is missing

// The picture as a window wears it: free outside its corners, and coloured as the settings tell. It starts from the picture
// as it was read; a coloured one would be coloured twice.
QImage Raffiner(const QImage& image, const ReglagesSkin& reglages);

struct Teintes
{
    QRgb Back_Color, Body_Color;                  // ground of the window, text of its controls
    QRgb Bar_Text, Gray_Text;                     // title of an active and of an inactive window
    QRgb menu_systeme, barre_menu, survol_menu;   // grounds of the two menus, text of the entry under the pointer
};
Teintes Lire_Couleurs_Skin(const QImage& image);

// The outline of a window of that size, from a picture that Raffiner made. In `MenuBorder` mode only the upper corners are cut.
QRegion Region_Coins(const QImage& image, const QSize& fenetre, bool titre = true, bool MenuBorder = false);
}
