#pragma once

#include <QColor>
#include <QFont>
#include <QImage>
#include <QRectF>
#include <QString>

#include <vector>

class QPainter;

// The strip over the week grid, with the name of each day over its column: the same on screen and on paper.
struct Bandeau
{
    struct Titre
    {
        QString nom;
        qreal centre;   // from the left end of the strip
    };

    std::vector<Titre> titres;
    QFont Font;
    QColor ForeColor = Qt::white;   // made to stand out from the strip
    bool EnableCaption = true;

    // A style's picture. Pixels of the colour of its top left one are left out. Without a picture the strip is dark blue.
    void Regler_Image(const QImage& image);
    const QImage& Picture() const { return image; }

    // Ends of the picture keep their size, its middle is stretched.
    void Peindre(QPainter& peintre, const QRectF& place) const;

private:
    QImage image;
};
