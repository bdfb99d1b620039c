#pragma once

#include <QColor>
#include <QFont>
#include <QPointF>
#include <QRectF>
#include <QSizeF>
#include <QString>

class QPaintDevice;
class QPainter;

// Draws one line in the painter's font and colour, turned counter-clockwise around the point where its top left corner stands.
namespace Rotor
{
void Draw(QPainter& peintre, const QPointF& coin, int angle, const QString& texte);

// The font at the size that the device gives to whole points: 9.75 points count as 10.
QFont Remplir_Police(const QFont& police, const QPaintDevice* appareil);
}

// A turned line with an edge of a second colour, as it lies over a holiday: on screen and on paper.
struct TexteTourne
{
    QString Caption;
    QFont Font;
    QColor ForeColor = Qt::black, ForeColorBis = Qt::black;
    int AngleRotate = 0;        // degrees, counter-clockwise
    int EpaisseurEdge = 0;      // pixels
    bool ContourText = false;   // an outline all around; otherwise the edge runs to the lower right, below 0 to the upper left

    QSizeF Etendue() const;   // of the turned line with its edge

    void Peindre(QPainter& peintre, const QRectF& place) const;   // in the middle of a place
};
