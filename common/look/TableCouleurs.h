#pragma once

#include "common/look/Palette.h"

// The colours of the rows of a sheet: those of a palette file, or drawn by lot.
class TableCouleurs
{
public:
    bool Pastel = false;   // colours that are drawn by lot are lighter

    TableCouleurs() { Tirer(); }

    // False for a file that is missing or too short; no palette is in use then, and the colours stay.
    bool Charger_Palette(const QString& chemin);
    void Tirer();   // new colours, unless a palette is in use

    QString Nom_Palette() const;   // "" without one

    // The first two colours of a palette are not for rows.
    QRgb De_Rangee(int rang) const { return Table_Couleurs.at(size_t(rang + 2)); }
    void Poser(int rang, QRgb couleur) { Table_Couleurs.at(size_t(rang + 2)) = couleur; }

private:
    std::array<QRgb, Palette::nombre> Table_Couleurs{};
    QString courante;   // path of the palette in use
};
