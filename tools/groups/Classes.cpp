#include "tools/groups/Classes.h"

namespace Quindor
{
QString Suffixe_Classe(const QString& categorie, const QString& nom)
{
    if (nom == categorie)
        return QStringLiteral("0");
    const QString suffixe = nom.startsWith(categorie) ? nom.mid(categorie.size()) : QString();
    return categorie.back().isDigit() && !suffixe.isEmpty() && suffixe[0].isDigit() ? QString() : suffixe;
}

std::vector<Classe> Choisir_Classes(const Base& base, const QString& categorie)
{
    std::vector<Classe> classes;
    if (categorie.trimmed().isEmpty())
        return classes;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Categorie` FROM `Classe` ORDER BY `Nom`")) {
        const QString nom = ligne.Texte("Nom"), propre = ligne.Texte("Categorie").trimmed();
        const QString suffixe = Suffixe_Classe(categorie.trimmed(), nom.trimmed());
        if (propre.isEmpty() ? !suffixe.isEmpty() : Base::Egaux(propre, categorie.trimmed()))
            classes.push_back({nom, suffixe.isEmpty() ? nom.trimmed() : suffixe});
    }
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
