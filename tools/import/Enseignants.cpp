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

void Separer_Les_Civilites(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons)
{
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return;
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom"), civilite = cible.Position("Situa");
    if (liaisons[size_t(civilite)].source != 0 || !liaisons[size_t(civilite)].defaut.isEmpty())
        return;
    struct Lu
    {
        QString titre, nom;   // "Mme" and "Zidi Mona"; "" where a name has no title
    };
    std::vector<Lu> lus;
    QHash<QString, QSet<QString>> portes;   // the titles of one name
    for (const Rangee& rangee : rangees) {
        const QString& ecrit = rangee.champs[nom];
        const QString seul = Sans_Titre(ecrit), mot = seul == ecrit ? QString() : ecrit.section(' ', 0, 0);
        const QString lue = cible.Domaine_De(civilite).Trouver(mot);
        lus.push_back({lue.isEmpty() ? mot : lue, seul});
        portes[Base::Plier(seul + '\n' + rangee.champs[prenom])].insert(lus.back().titre);
    }
    if (2 * std::ranges::count_if(lus, [](const Lu& lu) { return !lu.titre.isEmpty(); }) <= std::ssize(rangees))
        return;
    const QHash<QString, QString> connus = Lire_Les_Prenoms(base);
    for (size_t n = 0; n < rangees.size(); ++n) {
        QStringList& champs = rangees[n].champs;
        const auto& [titre, seul] = lus[n];
        const bool distingue   // "M. Zidi" from "Mme Zidi"
            = portes.value(Base::Plier(seul + '\n' + champs[prenom])).size() > 1 && !connus.contains(Base::Plier(seul));
        if (titre.isEmpty() || distingue || connus.contains(Base::Plier(champs[nom])))
            continue;
        liaisons[size_t(civilite)].source = liaisons[size_t(nom)].source;
        champs[civilite] = cible.Domaine_De(civilite).Trouver(titre);   // "Dr" is none
        champs[nom] = seul;
    }
}

QStringList Distinguer_Les_Homonymes(const Base& base, const Cible& cible, Rangees& rangees)
{
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return {};
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom"), taille = cible.Colonnes()[size_t(nom)].taille;
    QHash<QString, QSet<QString>> familles;
    for (const Rangee& rangee : rangees)
        if (const QString sien = Racine(rangee.champs[prenom]); !sien.isEmpty())
            familles[Base::Plier(rangee.champs[nom])].insert(sien);
    QHash<QString, QString> connus = Lire_Les_Prenoms(base);
    const Domaine fiches(base, "Affectations", "Nom");
    QStringList nommes;
    for (Rangee& rangee : rangees) {
        const QString famille = rangee.champs[nom], sien = Racine(rangee.champs[prenom]);   // "Émna" is the "Emna" of another list
        if (famille.isEmpty() || sien.isEmpty())
            continue;
        QStringList possibles;   // "Ben Ali M.", "Ben Ali Mo." …, and "Ben Ali"
        for (qsizetype lettres = 1; lettres <= sien.size(); ++lettres) {
            const QString suite = ' ' + sien.left(1).toUpper() + sien.mid(1, lettres - 1) + '.';
            possibles << famille.left(taille - suite.size()).trimmed() + suite;
        }
        possibles << famille;
        for (const QString& entier : Noms_Entiers(famille, rangee.champs[prenom]).mid(1))
            if (entier.size() > taille)
                possibles << entier.left(taille).trimmed();   // what a list with both in one column has left of them
        const auto chercher = [&](const QString& prenom_stocke) {
            const auto trouve = std::ranges::find_if(possibles, [&](const QString& possible) {
                const auto stocke = connus.constFind(Base::Plier(possible));
                return stocke != connus.cend() && *stocke == prenom_stocke;
            });
            return trouve == possibles.end() ? QString() : *trouve;
        };
        QString choisi = chercher(sien);
        for (const QString& entier : Noms_Entiers(famille, rangee.champs[prenom]).mid(1))
            if (const QString trouve = fiches.Trouver(entier); choisi.isEmpty() && connus.value(Base::Plier(trouve)) != Racine(famille))
                choisi = trouve;   // "CHÉRIF", "Nabil" is "Chérif Nabil", whom another list has given so; Amor Salah isn't Salah Amor
        if (choisi.isEmpty()) {
            const bool seul = familles.value(Base::Plier(famille)).size() < 2;
            const auto libre = [&](const QString& possible) { return !connus.contains(Base::Plier(possible)); };
            choisi = chercher({});   // a record without a first name: an older list, or somebody in a hurry
            if (choisi.isEmpty())
                choisi = seul ? famille : *std::find_if(possibles.begin(), possibles.begin() + sien.size() - 1, libre);
            connus[Base::Plier(choisi)] = sien;
            if (!seul || choisi != famille)
                nommes << QStringLiteral("%1 : %2 (%3)").arg(QString::number(rangee.numero), choisi, rangee.champs[prenom]);
        }
        rangee.champs[nom] = choisi;
    }
    return nommes;
}

QStringList Sous_Un_Autre_Nom(const Base& base, const Cible& cible, const Rangees& rangees)
{
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return {};
    const Domaine fiches(base, "Affectations", "Nom");
    const int taille = cible.Colonnes()[size_t(cible.Position("Nom"))].taille;
    QStringList nommes;
    for (const Rangee& rangee : rangees) {
        const QString nom = rangee.champs[cible.Position("Nom")];
        QString sien = fiches.Trouver(nom);
        for (qsizetype blanc = nom.indexOf(' '); sien.isEmpty() && blanc > 0; blanc = nom.indexOf(' ', blanc + 1))
            if (const QString tourne = (nom.mid(blanc + 1) + ' ' + nom.left(blanc)).left(taille).trimmed(); Sans_Titre(tourne) == tourne)
                sien = fiches.Trouver(tourne);   // "Mona Zidi" is Zidi Mona, but "Zidi M." isn't M. Zidi
        if (!sien.isEmpty() && !Base::Egaux(sien, nom))
            nommes << QStringLiteral("%1 : %2 / %3").arg(QString::number(rangee.numero), nom, sien);
    }
    return nommes;
}
}
