#include "skin/PeintureCadre.h"

QImage CadreSkin::Peindre() const
{
    QImage cadre(taille, QImage::Format_ARGB32_Premultiplied);
    cadre.fill(Qt::transparent);
    return cadre;
}
