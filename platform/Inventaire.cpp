#include "platform/Inventaire.h"

#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"

#include <QCryptographicHash>

#include <utility>

Inventaire::Inventaire(const QString& fichier, const QString& ancien) : fichier(fichier)
{
    const QString lu = Fichiers::Existe(fichier) ? fichier : ancien;
    if (!Fichiers::Existe(lu))
        return;
    for (const QString& ligne : QString::fromUtf8(Fichiers::Lire(lu)).split('\n', Qt::SkipEmptyParts))
        sommes[ligne.section("  ", 1)] = ligne.section("  ", 0, 0);
}

QString Inventaire::Calculer(const QString& chemin)
{
    return QString::fromLatin1(QCryptographicHash::hash(Fichiers::Lire(chemin), QCryptographicHash::Sha256).toHex());
}

void Inventaire::Noter(const QString& nom, const QString& somme)
{
    change |= std::exchange(sommes[nom], somme) != somme;
}

void Inventaire::Enregistrer() const
{
    if (!change)
        return;
    QString texte;
    for (const auto& [nom, somme] : sommes.asKeyValueRange())
        texte += somme + "  " + nom + '\n';
    EcritureSure::Remplacer(fichier, texte.toUtf8());
}
