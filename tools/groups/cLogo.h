#pragma once

#include "common/look/Couleurs.h"
#include "platform/Page.h"

namespace Quindor
{
// The strip beside a day: its name, read upwards, on a ground that fades from the bottom to the top.
struct cLogo
{
    QString Caption;
    QRgb StartColor = qRgb(0, 0, 0);
    QRgb EndColor = Couleurs::Toile;

    QImage Degrade(int hauteur) const;   // one dot wide
    void Draw(Page& page, const QRect& cadre) const;
};
}
