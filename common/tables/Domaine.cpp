#include "common/tables/Domaine.h"

#include "common/run/Lettres.h"
#include "common/school/Annuaire.h"
#include "common/sessions/Position.h"
#include "common/sessions/Temps.h"
#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

Domaine::Domaine(const Base& base, const QString& table, const QString& colonne)
{
    if (colonne == "Situa") {
        for (const auto& [mot, civilite] : mots_civilite)
            mots.push_back({civilite, {mot}});
        mots.push_back({"Mme", {"F"}});   // lists tell M or F; before a name, "F." is an initial
    }
    if (Base::Egaux(table, "Enseignant") && colonne == "Nature") {
        ferme = true;
        for (const QString& statut : statuts_enseignant)
            mots.push_back({statut, {statut}});
        for (const auto& [mot, statut] : mots_statut)
            mots.push_back({.valeur = statut, .entiers = {mot}});   // "p" stays the beginning of "permanent"
    }
    if (Base::Egaux(table, "Pl_Etude") && colonne == "PrefJ") {   // no place of the week would suit another text
        ferme = true;
        for (int jour = 1; jour < int(jours_francais.size()); ++jour) {
            const QString nom = Position{jour, 1}.Jour();
            mots.push_back({nom, {Traduire_Jour(nom, Langue::Arabe), Traduire_Jour(nom, Langue::Anglais)}});
        }
    }
    if (Base::Egaux(table, "Notes") && colonne == "Id_Et") {   // a card is no student's number
        fiches = "Etudiant";
        for (const Ligne& fiche : base.Lire("SELECT `Ident` FROM `Etudiant`"))
            mots.push_back({fiche.Texte(0)});
    }
    if (const auto [cle, lien] = Liens::Nommee_Dans(table, colonne); cle && base.Table_Existe(cle->table)) {
        ferme = lien->ferme;
        fiches = cle->table;
        QStringList noms = cle->Noms(base);
        for (const Colonne& presente : base.Colonnes(fiches))
            if (presente.nom.startsWith("Libellélong", Qt::CaseInsensitive))
                noms << presente.nom;
        for (const Ligne& fiche : base.Lire("SELECT " + Base::Liste(noms) + " FROM " + Base::Nom(fiches))) {
            Mot& mot = mots.emplace_back(Mot{fiche.Texte(0)});
            for (int nom = 1; nom < noms.size(); ++nom)
                if (noms[nom].startsWith("Prénom"))
                    mot.entiers << Noms_Entiers(fiche.Texte(nom - 1), fiche.Texte(nom));
                else if (noms[nom].startsWith("Libellélong", Qt::CaseInsensitive))
                    mot.longs << fiche.Texte(nom);
                else
                    mot.textes << fiche.Texte(nom);
        }
        if (fiches == "Tranche" && !mots.empty())
            mots.push_back({"0", {"Toute l'Année"}});
    }
}

void Domaine::Indexer() const
{
    for (const Mot& mot : mots)
        lues[Cle(mot.valeur)].insert(mot.valeur);
    for (const bool longs : {false, true}) {   // a record's own name comes before all others, and a full name after them
        QHash<QString, std::set<QString>> autres;
        for (const Mot& mot : mots)
            for (const QString& texte : longs ? mot.longs : mot.textes + mot.entiers)
                for (const QString& dit : Traductions(texte))
                    autres[Cle(dit)].insert(mot.valeur);
        for (const auto& [cle, siennes] : autres.asKeyValueRange())
            if (!lues.contains(cle))
                lues[cle] = siennes;
    }
    lues.remove({});
}

// Lists write a name with other letters, figures or accents; a class or its category also without blanks, and 1re A as "1ère A", "1 A".
QString Domaine::Cle(const QString& texte) const
{
    QString nom = Champs::En_Chiffres(texte.simplified());
    if (fiches != "Classe" && fiches != "CatClasse")
        return Lettres(nom);
    static const QRegularExpression rang("^(\\d+) ?([èe]?re|er|[èe]me|nde?|e)(?!\\p{L})", QRegularExpression::CaseInsensitiveOption),
        lettre_e("^\\d+ ?E(\\d|$)"), entre_nombres("(?<=\\d)[ ./-]+(?=\\d)");
    if (fiches == "CatClasse" || !nom.contains(lettre_e))   // the class 6E stands beside 6D, and 2E1 beside 2S1
        nom.replace(rang, "\\1 ");
    return Champs::Racine(nom.replace(entre_nombres, "+"));   // "L1-2" isn't "L12"
}

QString Domaine::Trouver(const QString& lu) const
{
    if (Vide())
        return {};
    auto trouve = trouves.find(lu);
    if (trouve == trouves.end())
        trouve = trouves.insert(lu, Chercher(lu));
    return *trouve;
}

QString Domaine::Chercher(const QString& lu) const
{
    const QString net = lu.simplified();
    if (std::ranges::count(mots, net, &Mot::valeur) > 0)
        return net;
    if (lues.isEmpty())
        Indexer();
    std::set<QString> siennes = lues.value(Cle(net));
    if (siennes.empty() && fiches == "Enseignant")
        siennes = lues.value(Cle(Sans_Titre(net)));
    if (siennes.size() == 1)
        return *siennes.begin();
    // Of several that are nearly called so, and "6E1" for 6e1. But "6e" is a whole level, not the class 6E.
    return siennes.empty() && net.endsWith('e', Qt::CaseInsensitive) ? QString() : Confondre(Champs::En_Chiffres(net));
}

QString Domaine::Confondre(const QString& lu) const
{
    const auto sien = std::ranges::find_if(mots, [&](const Mot& mot) { return Base::Egaux(mot.valeur, lu); });
    return sien == mots.end() ? QString() : sien->valeur;
}

QString Domaine::Comprendre(const QString& tape) const
{
    const QStringList possibles = ferme ? Possibles(tape) : QStringList(Trouver(tape));
    return possibles.size() == 1 ? possibles[0] : QString();
}

QStringList Domaine::Possibles(const QString& tape) const
{
    if (const QString entier = Trouver(tape); !entier.isEmpty())
        return {entier};
    const auto textes = [](const Mot& mot) {
        QStringList montres(mot.valeur);
        for (const QString& texte : mot.textes)
            montres << texte << Traduit(texte);
        return montres;
    };
    QStringList possibles;
    for (const Mot& mot : Designes(tape.simplified(), mots, textes))
        possibles << mot.valeur;
    possibles.removeDuplicates();
    return possibles;
}
