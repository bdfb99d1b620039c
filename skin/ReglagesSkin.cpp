#include "skin/ReglagesSkin.h"

#include "common/run/Installation.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"

#include <QDir>
#include <QStandardPaths>

#include <cmath>
#include <limits>

namespace
{
// Both decimal signs are read: the file may come from a machine with other habits. An Arabic one writes a mark before the minus.
double Reel(QString texte, double bas, double haut)
{
    bool lu = false;
    const double valeur = texte.remove(QChar(0x200E)).trimmed().replace(',', '.').toDouble(&lu);
    if (!lu || !std::isfinite(valeur))
        throw Erreur(QStringLiteral("« %1 » n'est pas un nombre").arg(texte));
    return std::clamp(valeur, bas, haut);
}

bool Booleen(const QString& texte)
{
    const QString mot = texte.trimmed().toLower();
    if (mot == "true" || mot == "false")
        return mot == "true";
    return Reel(mot, -1, 1) != 0;
}

int Pourcent(const QString& texte)
{
    const double valeur = Nombres::Valeur(texte);
    if (std::abs(valeur) > std::numeric_limits<qint16>::max())
        throw Erreur(QStringLiteral("« %1 » est trop grand").arg(texte));
    return Nombres::Arrondir(valeur);
}

QString Dossier(bool partage)
{
    return partage ? QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/mirvate/Skin"
                   : Fichiers::Dossier_Programme();
}
}

QString ReglagesSkin::GetNom(const QString& fenetre, bool partage)
{
    return Dossier(partage) + '/' + QFileInfo(fenetre).fileName() + ".txt";
}

QString ReglagesSkin::Nom(const QString& fenetre, bool partage)
{
    return Fichiers::Trouver_Dans(Dossier(partage), QFileInfo(fenetre).fileName() + ".txt");
}

bool ReglagesSkin::Sur_Partage()
{
    return !Installation::Est_Locale(Fichiers::Dossier_Programme());
}

void ReglagesSkin::Lire(const QString& chemin)
{
    const QStringList lignes = Fichiers::Lire_Texte(chemin).split('\n');
    // The place of a line tells the setting; its key only where the value starts.
    auto valeur = [&, i = 0](const QString& cle) mutable {
        if (i >= lignes.size() || (i == lignes.size() - 1 && lignes[i].isEmpty()))
            throw Erreur(QStringLiteral("%1 : il manque « %2 »").arg(chemin, cle));
        const QString& ligne = lignes[i++];
        const qsizetype debut = std::max<qsizetype>(ligne.indexOf(cle + " ="), 0);
        return ligne.mid(debut + cle.size() + 3).remove('\r');
    };
    Hue = Reel(valeur("Hue"), -1, 6.01);   // the end of the timetable window's slider
    Saturation = Reel(valeur("Saturation"), 0, 1);
    adRGB = Booleen(valeur("adRGB"));
    Coulorise = Booleen(valeur("Coulorise"));
    EnableControls = Booleen(valeur("EnableControls"));
    EnableBackColor = Booleen(valeur("EnableBackColor"));
    Red = Pourcent(valeur("Red"));
    Green = Pourcent(valeur("Green"));
    Blue = Pourcent(valeur("Blue"));
    Picture = valeur("Picture");
}

void ReglagesSkin::Ecrire(const QString& chemin) const
{
    QDir().mkpath(QFileInfo(chemin).path());
    Fichiers::Ecrire_Texte(chemin, FichierStyle::Texte_Peau(*this));
}
