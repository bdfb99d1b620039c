#include "tools/leave/Aspect.h"

#include "common/look/Couleurs.h"
#include "common/look/XRGB.h"
#include "platform/Fichiers.h"
#include "platform/Reglages.h"

#include <QPainter>

namespace Conges
{
namespace
{
constexpr int colonne = 21, largeur = 37 * colonne;
constexpr const char* fichiers[] = {"Entete_P.bmp", "Pieds_P.bmp"};

// By Aspect::Couleur. "Ferie" holds the mark of Sundays and "Dimanche" that of leave: stored settings rely on it.
constexpr Cle<int> cles[] = {
    {u"Entete", Couleurs::Valeur(qRgb(255, 0, 0)), u"Couleurs"},
    {u"DimSem", Couleurs::Valeur(qRgb(0, 0, 0)), u"Couleurs"},
    {u"Semaine", Couleurs::Valeur(qRgb(255, 255, 255)), u"Couleurs"},
    {u"Ferie", Couleurs::Valeur(qRgb(220, 190, 30)), u"Couleurs"},
    {u"Dimanche", Couleurs::Valeur(qRgb(255, 132, 0)), u"Couleurs"},
};

Reglages Ses_Reglages()
{
    return Reglages(QStringLiteral("RozeV"));
}

// A bar with a line between the weeks.
QImage Barre(int hauteur, QRgb haut, QRgb bas, QRgb trait)
{
    QImage image(largeur, hauteur, QImage::Format_RGB32);
    QLinearGradient degrade(0, 0, 0, hauteur);
    degrade.setStops({{0, QColor(haut)}, {1, QColor(bas)}});
    QPainter peintre(&image);
    peintre.fillRect(image.rect(), degrade);
    for (int x = 7 * colonne; x < largeur; x += 7 * colonne)
        peintre.fillRect(x, 0, 1, hauteur, QColor(trait));
    return image;
}
}

Aspect Aspect::Defaut()
{
    Aspect aspect;
    aspect.images = {Barre(17, 0xffD5E3F4, 0xffBBD0E9, 0xff8FA9C9), Barre(21, 0xff1F5C99, 0xff0B4278, 0xff7FA6CF)};
    for (size_t i = 0; i < aspect.couleurs.size(); ++i)
        aspect.couleurs[i] = Couleurs::De_Valeur(cles[i].defaut);
    return aspect;
}

Aspect Aspect::Lire_Couleurs()
{
    Aspect aspect = Defaut();
    for (size_t i = 0; i < aspect.images.size(); ++i) {
        const QString fichier = Fichiers::Trouver(fichiers[i]);
        if (QImage lue; !fichier.isEmpty() && lue.load(fichier))
            aspect.images[i] = lue.convertToFormat(QImage::Format_RGB32);
    }
    const Reglages reglages = Ses_Reglages();
    for (size_t i = 0; i < aspect.couleurs.size(); ++i)
        aspect.couleurs[i] = Couleurs::De_Valeur(reglages.Lire(cles[i]));
    return aspect;
}

void Aspect::Enregistrer() const
{
    for (size_t i = 0; i < images.size(); ++i)
        Fichiers::Ecrire_Image(Fichiers::Situer(fichiers[i]), images[i], "BMP");
    Reglages reglages = Ses_Reglages();
    for (size_t i = 0; i < couleurs.size(); ++i)
        reglages.Ecrire(cles[i], Couleurs::Valeur(couleurs[i]));
}

void Aspect::Appliquer_Teinte(Rangee rangee, int teinte, int saturation)
{
    images[rangee] = Defaut().images[rangee];
    XRGB::Coloriser_Image(images[rangee], float(teinte) / 100 - 1, float(saturation) / 100);
}

void Aspect::Appliquer_RGB(Rangee rangee, int rouge, int vert, int bleu)
{
    XRGB::Ajuster_RGB(images[rangee], float(rouge) / 100, float(vert) / 100, float(bleu) / 100);
}

Aspect Aspect::Sur_Papier() const
{
    return {images, {qRgb(255, 0, 0), qRgb(0, 0, 255), qRgb(255, 255, 255), qRgb(255, 230, 60), qRgb(255, 132, 0)}, repos};
}
}
