#pragma once

#include <QRgb>
#include <QString>
#include <QStringList>

#include <array>

// The 256 colours in which sessions can be painted by their subject. All black until a palette file is read.
class Palette
{
public:
    static constexpr int nombre = 256;

    // Reads a file: one colour number a line, or five fields parted by tabs of which the last three are red, green and blue.
    // What cannot be read keeps its colour; a run that ends early or comes back to its first colour is repeated.
    void Charger_Palette(const QString& chemin);

    QRgb operator[](int index) const { return couleurs[size_t(index)]; }

    // Names of the palettes and styles in the folder Styles, without their endings.
    static QStringList Lister_Palettes();
    static QStringList Lister_Styles();
    static QString Fichier(const QString& nom);   // where a palette lies

private:
    std::array<QRgb, nombre> couleurs = [] {
        std::array<QRgb, nombre> noires;
        noires.fill(qRgb(0, 0, 0));
        return noires;
    }();
};
