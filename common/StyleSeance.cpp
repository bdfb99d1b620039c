#include "common/StyleSeance.h"

const StyleSeance& StyleSeance::Defaut()
{
    static const StyleSeance defaut = [] {
        StyleSeance style;
        style.Couleurs_Lab = {qRgb(255, 255, 255), qRgb(0, 255, 0), qRgb(0, 0, 255), qRgb(0, 0, 0), qRgb(0, 0, 255), qRgb(255, 0, 0)};
        return style;
    }();
    return defaut;
}
