#pragma once

#include <QRect>
#include <QString>

// The names of a workbook's cells.
namespace Cellules
{
// From 0: "A", … "Z", "AA" …
inline QString Lettre_Colonne(int n)
{
    return (n < 26 ? QString() : Lettre_Colonne(n / 26 - 1)) + QChar(u'A' + n % 26);
}

// Row and column from 1: (3, 2) is "B3".
inline QString Nom(int ligne, int colonne)
{
    return Lettre_Colonne(colonne - 1) + QString::number(ligne);
}

// "B19:C27", of columns along x and rows along y, from 1.
inline QString Nom(const QRect& zone)
{
    return Nom(zone.top(), zone.left()) + ':' + Nom(zone.bottom(), zone.right());
}
}
