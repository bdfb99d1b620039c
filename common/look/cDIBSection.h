#pragma once

#include <QImage>

class QPainter;

// A 24-bit bitmap in memory whose bytes may be changed in place: rows from the bottom of the picture upwards,
// each pixel blue, green, red, each row filled up to a multiple of four bytes.
class cDIBSection
{
public:
    cDIBSection() = default;
    cDIBSection(int largeur, int hauteur) { Create(largeur, hauteur); }

    bool Create(int largeur, int hauteur);   // false, and an empty bitmap, when it cannot be made
    void CreateFromPicture(const QImage& image);
    void ClearUp() { image = {}; }

    int Width() const { return image.width(); }
    int Height() const { return image.height(); }
    int BytesPerScanLine() const { return int(image.bytesPerLine()); }
    uchar* Rangee(int rangee) { return image.scanLine(Height() - 1 - rangee); }   // row 0 is the lowest one
    const uchar* Rangee(int rangee) const { return image.constScanLine(Height() - 1 - rangee); }

    // Copies a part of a picture, without its transparency, to the top left corner.
    void LoadPictureBlt(const QImage& source, const QPoint& coin = {});
    void PaintPicture(QPainter& peintre, const QPoint& coin = {}) const;

    // A bitmap file. Throws Erreur; an older file of that name then stays as it was.
    void SavePicture(const QString& fichier) const;

    // The picture at another size, bilinear. A picture below 2 x 2 pixels has no neighbours to mix: Erreur.
    cDIBSection Resample(int hauteur, int largeur) const;

private:
    QImage image;
};
