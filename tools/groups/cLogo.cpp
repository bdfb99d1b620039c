#include "tools/groups/cLogo.h"

#include "common/look/Couleurs.h"
#include "common/output/Frise.h"
#include "platform/Nombres.h"
#include "platform/Twips.h"

namespace Quindor
{
namespace
{
constexpr int retrait = 10 * Twips::par_pixel;
}

// At most 255 steps are told apart, so a high strip has bands of several dots. The two lowest have the start colour.
QImage cLogo::Degrade(int hauteur) const
{
    QImage image(1, hauteur, QImage::Format_RGB32);
    const int bande = std::max(1, hauteur / 255);
    for (int y = 0; y < hauteur; ++y) {
        const int montee = std::max(0, y / bande - 1) * bande;
        const auto part = [&](int (*composante)(QRgb)) {
            return Nombres::Arrondir(composante(StartColor) + double(montee) * (composante(EndColor) - composante(StartColor)) / hauteur);
        };
        image.setPixel(0, hauteur - 1 - y, qRgb(part(qRed), part(qGreen), part(qBlue)));
    }
    return image;
}

void cLogo::Draw(Page& page, const QRect& cadre) const
{
    page.Image(cadre, Degrade(std::max(1, cadre.height() / Twips::par_pixel)));
    const Encre avant = page.encre;
    page.encre.FontBold = true;
    page.encre.FontSize = 12;
    const int longueur = std::max(1, page.TextWidth(Caption)), place = cadre.height() - 2 * retrait;
    page.encre.FontSize *= std::min(1.0, double(place) / longueur);
    const double milieu = (retrait + std::min(longueur, place) / 2.0) / cadre.height();
    page.encre.ForeColor = Couleurs::Lisible(EcritureBoite().couleur, Couleurs::Meler(StartColor, EndColor, milieu));
    page.CurrentX = cadre.x() + (cadre.width() - page.TextHeight()) / 2;
    page.CurrentY = cadre.y() + cadre.height() - retrait;
    page.Imprimer_Tourne(Caption, 90);
    page.encre = avant;
}
}
