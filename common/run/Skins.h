#pragma once

#include <QImage>

#include <optional>

// Colours of a skin. Hue is in sixths of the circle; red, green and blue percent that are added.
struct CouleursSkin
{
    float Hue = 0, Saturation = 0;
    bool Coulorise = false, adRGB = false;
    int Red = 0, Green = 0, Blue = 0;
    QImage Picture{};   // null: the skin's own
};

// Whether the windows of this run wear skins.
struct Skins
{
    bool Skin_Actif = false;                   // those opened from now on do
    bool Concordance = false;                  // … in the colours of the timetable window
    std::optional<CouleursSkin> Skin_Publie;   // which are these, once it was opened with a skin
};
