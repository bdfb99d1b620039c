#include "common/look/Palette.h"

#include "common/look/Couleurs.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"

#include <QDir>

#include <cmath>
#include <optional>

namespace
{
std::optional<QRgb> Lire_Numero(const QString& ligne)
{
    const double numero = Nombres::Valeur(ligne);
    if (std::abs(numero) > 0x7fffffff)
        return {};
    return Couleurs::De_Valeur(Nombres::Arrondir(numero));
}

std::optional<QRgb> Lire_Champs(const QString& ligne)
{
    const QStringList champs = ligne.split('\t');
    int composantes[3];
    for (int i = 0; i < 3; ++i) {
        bool lue = false;
        composantes[i] = champs.value(i + 2).trimmed().toInt(&lue);
        if (!lue || composantes[i] < 0)
            return {};
    }
    return qRgb(std::min(composantes[0], 255), std::min(composantes[1], 255), std::min(composantes[2], 255));
}

QStringList Lister(const QString& fin, Qt::CaseSensitivity casse)
{
    const QString dossier = Fichiers::Trouver("Styles");
    if (dossier.isEmpty())
        return {};
    QStringList noms;
    for (const QString& nom : QDir(dossier).entryList(QDir::AllEntries | QDir::NoDotAndDotDot, QDir::Name | QDir::IgnoreCase))
        if (nom.endsWith(fin, casse))
            noms << nom.chopped(fin.size());
    return noms;
}
}

void Palette::Charger_Palette(const QString& chemin)
{
    QStringList lignes = QString::fromLatin1(Fichiers::Lire(chemin)).remove('\r').split('\n');
    if (lignes.last().isEmpty())
        lignes.removeLast();
    if (lignes.isEmpty())
        return;
    const bool par_champs = lignes[0].contains('\t');
    int reprise = 0;   // where the colours start over
    for (int i = 0; i < nombre; ++i) {
        const std::optional<QRgb> couleur = i >= lignes.size() ? std::nullopt
            : par_champs                                       ? Lire_Champs(lignes[i])
                                                               : Lire_Numero(lignes[i]);
        if (!couleur && !par_champs)
            return;
        if (!couleur) {
            reprise = i < nombre - 1 ? i : reprise;
            break;
        }
        couleurs[size_t(i)] = *couleur;
        if (i > 2 && reprise == 0 && *couleur == couleurs[0])
            reprise = i;
    }
    if (reprise > 2)
        for (int i = reprise; i < nombre; ++i)
            couleurs[size_t(i)] = couleurs[size_t(i - reprise + 2)];
}

QStringList Palette::Lister_Palettes()
{
    return Lister(".mpl", Qt::CaseSensitive);
}

QStringList Palette::Lister_Styles()
{
    QStringList styles = Lister(".QZV", Qt::CaseInsensitive);
    styles.removeAll(QStringLiteral("Default"));   // the built-in look: files of that name are never read
    return styles;
}

QString Palette::Fichier(const QString& nom)
{
    return Fichiers::Chemin("Styles/" + nom + ".mpl");
}
