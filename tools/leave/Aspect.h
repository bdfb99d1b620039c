#pragma once

#include <QImage>

#include <array>

namespace Conges
{
// The pictures and colours of the month strips.
struct Aspect
{
    enum Rangee { Entete, Pieds };   // the weekdays, the numbers of the days
    enum Couleur { Nom_Dimanche, Noms_Jours, Numeros, Marque_Dimanche, Marque_Conge };

    std::array<QImage, 2> images;
    std::array<QRgb, 5> couleurs{};
    int repos = 7;   // the day without school, Monday is 1: it bears the mark of Sundays

    static Aspect Defaut();
    // What the user saved. A picture or a colour that cannot be read is the built-in one.
    static Aspect Lire_Couleurs();
    void Enregistrer() const;   // throws Erreur

    // Slider values: a hue from 0 to 600 and a saturation in percent, on the built-in picture.
    void Appliquer_Teinte(Rangee rangee, int teinte, int saturation);
    // Each channel grows by so many percent, on the picture as it is.
    void Appliquer_RGB(Rangee rangee, int rouge, int vert, int bleu);

    Aspect Sur_Papier() const;   // its pictures, with the fixed colours of the printed plan
};
}
