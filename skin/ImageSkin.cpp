#include "skin/ImageSkin.h"

#include "common/look/XRGB.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QImageReader>

namespace
{
struct Coin
{
    QRect source;
    bool droite, bas, titre;   // titre: only of windows with a title bar
};

// The corners that may be shaped, as they stand in the picture.
constexpr Coin coins[] = {
    {{0, 14, 18, 30}, false, false, true},
    {{40, 14, 19, 30}, true, false, true},
    {{158, 0, 14, 14}, false, false, false},
    {{193, 0, 14, 14}, true, false, false},
    {{158, 35, 14, 14}, false, true, false},
    {{193, 35, 14, 14}, true, true, false},
};

// Pixels of a corner's row that lie outside the window: from its outer edge to the first one that `dehors` denies.
template <typename F>
int Largeur_Libre(const Coin& coin, int ligne, F dehors)
{
    int n = 0;
    while (n < coin.source.width() && dehors(coin.droite ? coin.source.right() - n : coin.source.left() + n, coin.source.top() + ligne))
        ++n;
    return n;
}

void Detourer(QImage& image)
{
    constexpr QRgb couleur = 0xffffff;
    QRgb cle = image.pixel(ImageSkin::point_transparent) & couleur;
    if (!cle)
        cle = image.pixel(0, 0) & couleur;
    for (const Coin& coin : coins)
        for (int ligne = 0; ligne < coin.source.height(); ++ligne) {
            const int n = Largeur_Libre(coin, ligne, [&](int x, int y) { return (image.pixel(x, y) & couleur) == cle; });
            if (n == coin.source.width())
                continue;   // a whole row of that colour belongs to the frame
            for (int i = 0; i < n; ++i)
                image.setPixel(coin.droite ? coin.source.right() - i : coin.source.left() + i, coin.source.top() + ligne, 0);
        }
}

QRgb Multiplier_Couleur(QRgb couleur, float part)
{
    return XRGB::Augmenter_Couleur(couleur, part - 1, part - 1, part - 1);
}
}

QImage ImageSkin::Lire(const QString& chemin)
{
    QImageReader lecteur(chemin);
    lecteur.setDecideFormatFromContent(true);
    const QImage image = lecteur.read();
    if (image.isNull())
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, lecteur.errorString()));
    if (image.width() < taille.width() || image.height() < taille.height())
        throw Erreur(Traduit("%1 : l'image d'un skin a au moins 207 × 52 points").arg(chemin));
    return image;
}

QImage ImageSkin::Defaut()
{
    return QImage(Fichiers::Trouver("Styles/Skin.bmp"));
}

QImage ImageSkin::Raffiner(const QImage& image, const ReglagesSkin& reglages)
{
    if (image.isNull())
        return {};
    QImage resultat = image.convertToFormat(QImage::Format_ARGB32).copy({{}, taille});
    Detourer(resultat);
    if (!reglages.Coulorise)
        return resultat;
    XRGB::Coloriser_Image(resultat, XRGB::Sur_Le_Cercle(float(reglages.Hue)), float(reglages.Saturation));
    if (reglages.adRGB)
        XRGB::Ajuster_RGB(resultat, float(reglages.Red) / 100, float(reglages.Green) / 100, float(reglages.Blue) / 100);
    return resultat;
}

ImageSkin::Teintes ImageSkin::Lire_Couleurs_Skin(const QImage& image)
{
    const auto lire = [&](QPoint point) { return image.valid(point) ? image.pixel(point) | 0xff000000 : qRgb(0, 0, 0); };
    const QRgb menu = lire(point_menu), texte = lire(point_texte);
    return {lire(point_fond), lire(point_corps), texte, Multiplier_Couleur(texte, 0.5f), Multiplier_Couleur(menu, 0.8f),
        Multiplier_Couleur(menu, 0.9f), Multiplier_Couleur(menu, 2.5f)};
}

QRegion ImageSkin::Region_Coins(const QImage& image, const QSize& fenetre, bool titre, bool MenuBorder)
{
    QRegion region({{}, fenetre});
    if (image.isNull())
        return region;
    for (const Coin& coin : coins) {
        if (coin.bas ? MenuBorder : coin.titre != titre)
            continue;
        for (int ligne = 0; ligne < coin.source.height(); ++ligne) {
            const int n = Largeur_Libre(coin, ligne, [&](int x, int y) { return qAlpha(image.pixel(x, y)) == 0; });
            region
                -= QRect(coin.droite ? fenetre.width() - n : 0, coin.bas ? fenetre.height() - coin.source.height() + ligne : ligne, n, 1);
        }
    }
    return region;
}
