#include "timetable/styles/Themes.h"

#include "common/look/XRGB.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"

#include <QRegularExpression>

namespace
{
// The character after the sign is taken for a blank, whatever it is.
double Valeur_Theme(const QString& ligne)
{
    const qsizetype signe = ligne.indexOf('=');
    return signe < 0 ? 0 : std::nearbyint(Nombres::Valeur(ligne.mid(signe + 2)));
}

// The whole circle of hues goes onto five sixths of the slider: existing files have their colours by that.
Teinte Curseurs(const std::array<int, 3>& canaux)
{
    const XRGB::HLS couleur = XRGB::RGB_Vers_HLS(qRgb(canaux[0], canaux[1], canaux[2]));
    return {.Hue = Nombres::Arrondir(couleur.Degres() / 360 * 500), .Saturation = Nombres::Arrondir(couleur.saturation * 100)};
}
}

std::optional<Themes> Themes::Charger_Themes()
{
    const QString Fichier_Themes = Fichiers::Trouver("Color_Themes.txt");
    if (Fichier_Themes.isEmpty())
        return {};
    try {
        return Themes(Fichiers::Lire_Texte(Fichier_Themes));
    } catch (const Erreur&) {
        return {};   // a decoration must not keep the window from opening
    }
}

Themes::Themes(const QString& texte) : lignes(texte.split(QRegularExpression("\r\n|\r|\n")))
{
    if (lignes.last().isEmpty())
        lignes.removeLast();
}

QStringList Themes::Noms() const
{
    QStringList noms = lignes;
    noms.removeIf([](const QString& ligne) { return ligne.startsWith('\t'); });
    return noms;
}

Themes::Theme Themes::Trouver(const QString& nom) const
{
    qsizetype ligne = lignes.lastIndexOf(nom);
    if (ligne < 0)
        return {};
    std::array<int, 3> canaux{};   // a value out of range leaves its channel as it was
    const auto lire = [&] {
        for (int& canal : canaux)
            if (const double valeur = Valeur_Theme(lignes.value(++ligne)); valeur >= 0 && valeur <= 255)
                canal = int(valeur);
        return Curseurs(canaux);
    };
    const Teinte fond = lire();
    return {fond, lire()};
}
