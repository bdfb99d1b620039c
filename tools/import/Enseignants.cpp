#include "tools/import/Enseignants.h"

#include "common/school/Annuaire.h"

#include <QSet>

namespace Import
{
namespace
{
// By folded name, the roots of their first names.
QHash<QString, QString> Lire_Les_Prenoms(const Base& base)
{
    QHash<QString, QString> prenoms;
    for (const Ligne& fiche : base.Lire("SELECT `Nom`, `Prénom` FROM `Enseignant`"))
        prenoms[Base::Plier(fiche.Texte(0))] = Racine(fiche.Texte(1));
    return prenoms;
}
}

QStringList Noms_Entiers(const QString& nom, const QString& prenom)
{
    if (prenom.isEmpty())
        return {nom};
    const QString famille = nom.endsWith('.') ? nom.section(' ', 0, -2) : nom;
    return {nom, famille + ' ' + prenom, prenom + ' ' + famille};
}

void Ajouter_Les_Noms_Entiers(const Base& base, QHash<QString, QString>& noms)
{
    const Lignes fiches = base.Lire("SELECT `Nom`, `Prénom`, `Nom_Ar`, `Prénom_Ar` FROM `Enseignant`");
    QHash<QString, QString> entiers;
    for (const Ligne& fiche : fiches)
        for (const QString& entier : Noms_Entiers(fiche.Texte(0), fiche.Texte(1)) + Noms_Entiers(fiche.Texte(2), fiche.Texte(3)))
            for (const auto& [mot, civilite] : mots_civilite)
                for (const QString& ecrit : {entier, mot + ' ' + entier}) {
                    QString& nom = entiers[Base::Plier(ecrit)];
                    nom = nom.isEmpty() || nom == fiche.Texte(0) ? fiche.Texte(0) : ecrit;
                }
    entiers.remove({});   // nobody's Arabic name
    for (const Ligne& fiche : fiches)
        entiers.remove(Base::Plier(fiche.Texte(0)));   // these are known already, or told apart by case alone
    entiers.insert(noms);
    noms = entiers;
}

void Separer_Les_Civilites(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons)
{
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return;
    const int nom = cible.Position("Nom"), civilite = cible.Position("Situa");
    if (liaisons[size_t(civilite)].source != 0 || !liaisons[size_t(civilite)].defaut.isEmpty())
        return;
    const auto lire = [&](const Rangee& rangee) {   // "Mme"; "" if the name has none
        const QString mot = rangee.champs[nom].section(' ', 0, 0), lue = cible.Retenir(civilite, {.defaut = mot}, {}, 0);
        const auto& mots = cible.Mots().at(civilite);
        return mot != rangee.champs[nom] && std::ranges::any_of(mots, [&](const auto& paire) { return paire.second == lue; }) ? lue
                                                                                                                              : QString();
    };
    if (2 * std::ranges::count_if(rangees, [&](const Rangee& rangee) { return !lire(rangee).isEmpty(); }) <= std::ssize(rangees))
        return;
    const QHash<QString, QString> connus = Lire_Les_Prenoms(base);
    for (Rangee& rangee : rangees)
        if (const QString lue = lire(rangee); !lue.isEmpty() && !connus.contains(Base::Plier(rangee.champs[nom]))) {
            liaisons[size_t(civilite)].source = liaisons[size_t(nom)].source;
            rangee.champs[civilite] = lue;
            rangee.champs[nom] = rangee.champs[nom].section(' ', 1);
        }
}

QStringList Distinguer_Les_Homonymes(const Base& base, const Cible& cible, Rangees& rangees)
{
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return {};
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom"), taille = cible.Colonnes()[size_t(nom)].taille;
    QHash<QString, QSet<QString>> familles;
    for (const Rangee& rangee : rangees)
        if (!rangee.champs[prenom].isEmpty())
            familles[Base::Plier(rangee.champs[nom])].insert(Racine(rangee.champs[prenom]));
    QHash<QString, QString> connus = Lire_Les_Prenoms(base);
    QStringList nommes;
    for (Rangee& rangee : rangees) {
        const QString famille = rangee.champs[nom], sien = rangee.champs[prenom];
        if (sien.isEmpty() || familles.value(Base::Plier(famille)).size() < 2)
            continue;
        QStringList possibles(famille);
        for (qsizetype lettres = 1; lettres <= sien.size(); ++lettres) {
            const QString suite = ' ' + sien.left(lettres).trimmed() + '.';
            possibles << famille.left(taille - suite.size()).trimmed() + suite;
        }
        auto choisi
            = std::ranges::find_if(possibles, [&](const QString& possible) { return connus.value(Base::Plier(possible)) == Racine(sien); });
        if (choisi == possibles.end()) {
            const auto sans_prenom = connus.constFind(Base::Plier(famille));   // the first of them came in with an older list
            const bool sienne = sans_prenom != connus.cend() && sans_prenom->isEmpty();
            choisi = sienne ? possibles.begin() : std::find_if(possibles.begin() + 1, possibles.end() - 1, [&](const QString& possible) {
                return !connus.contains(Base::Plier(possible));
            });
            connus[Base::Plier(*choisi)] = Racine(sien);
            if (!sienne)
                nommes << QStringLiteral("%1 : %2 (%3)").arg(QString::number(rangee.numero), *choisi, sien);
        }
        rangee.champs[nom] = *choisi;
    }
    return nommes;
}
}
