#include "tools/groups/Classes.h"

namespace Quindor
{
QString Suffixe_Classe(const QString& categorie, const QString& nom)
{
    if (nom == categorie)
        return QStringLiteral("0");
    return nom.contains(categorie) ? nom.mid(categorie.size()) : QString();
}

std::vector<Classe> Choisir_Classes(const Base& base, const QString& categorie)
{
    std::vector<Classe> classes;
    if (categorie.trimmed().isEmpty())
        return classes;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `Classe` ORDER BY `Nom`"))
        if (const QString suffixe = Suffixe_Classe(categorie.trimmed(), ligne.Texte(0).trimmed()); !suffixe.isEmpty())
            classes.push_back({ligne.Texte(0), suffixe});
    return classes;
}

QStringList Lire_Categories(const Base& base)
{
    QStringList categories;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `CatClasse` ORDER BY rowid"))
        categories << ligne.Texte(0);
    return categories;
}
}
