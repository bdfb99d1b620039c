#include "common/school/NomsArabes.h"

void NomsArabes::Lire(const Contexte& contexte)
{
    stockes.clear();
    arabes.clear();
    if (!contexte.textes.Mode_Arabe())
        return;
    for (const Noms::Genre genre : {Noms::Matiere, Noms::Salle, Noms::Enseignant, Noms::Classe, Noms::Categorie})
        for (const Ligne& ligne : contexte.base.Lire("SELECT DISTINCT `Nom` FROM " + Base::Nom(Noms::tables[genre]) + " WHERE `Nom`<>''")) {
            const QString nom = ligne.Texte(0), arabe = contexte.noms.Traduire_Nom(nom, genre);
            if (contexte.noms.Nom_Offert(nom, genre) == arabe) {   // nobody else is called so
                stockes[genre][arabe] = nom;
                arabes[genre][nom.toCaseFolded()] = arabe;
            }
        }
}

QString NomsArabes::Montrer(const QString& stocke, Noms::Genre genre) const
{
    const auto noms = arabes.find(genre);
    return noms == arabes.end() ? stocke : noms->second.value(stocke.toCaseFolded(), stocke);
}

QStringList NomsArabes::Montrer(QStringList noms, Noms::Genre genre) const
{
    for (QString& nom : noms)
        nom = Montrer(nom, genre);
    return noms;
}

QString NomsArabes::Comprendre(const QString& montre, Noms::Genre genre) const
{
    const auto noms = stockes.find(genre);
    const QString stocke = noms == stockes.end() ? QString() : noms->second.value(montre.trimmed());
    return stocke.isEmpty() ? montre : stocke;
}
