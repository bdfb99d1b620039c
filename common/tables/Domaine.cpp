#include "common/tables/Domaine.h"

#include "common/run/Lettres.h"
#include "common/school/Annuaire.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/Liens.h"

Domaine::Domaine(const Base& base, const QString& table, const QString& colonne)
{
    if (colonne == "Situa")
        for (const auto& [mot, civilite] : mots_civilite)
            mots.push_back({civilite, {mot}});
    if (Base::Egaux(table, "Enseignant") && colonne == "Nature") {
        ferme = abrege = true;
        for (const QString& statut : statuts_enseignant)
            mots.push_back({statut, {statut, Nom_Statut(statut)}});
        for (const auto& [mot, statut] : mots_statut)
            mots.push_back({statut, {mot}});
    }
    for (const Liens::Cle& cle : Liens::Toutes())
        for (const Liens::Lien& lien : cle.liens) {
            if (!lien.Seul() || !Base::Egaux(lien.table, table) || !lien.colonnes.contains(colonne, Qt::CaseInsensitive)
                || !base.Table_Existe(cle.table))
                continue;
            ferme = lien.ferme;
            const QStringList noms = cle.Noms(base);
            for (const Ligne& fiche : base.Lire("SELECT " + Base::Liste(noms) + " FROM " + Base::Nom(cle.table))) {
                Mot& mot = mots.emplace_back(Mot{fiche.Texte(0), {}});
                for (int nom = 0; nom < noms.size(); ++nom)
                    mot.textes << fiche.Texte(nom);
            }
            if (Base::Egaux(cle.table, "Tranche") && !mots.empty())
                mots.push_back({"0", {"0"}});   // the whole year
        }
}

QString Domaine::Comprendre(const QString& tape) const
{
    const QString net = tape.simplified();
    const auto est_entier = [&](const QString& texte) { return Lettres(texte) == Lettres(net); };
    QStringList valeurs;
    for (const Mot& mot : Designes(net, mots, [](const Mot& m) { return m.textes; })) {
        if (mot.valeur == net)
            return net;
        if (abrege || std::ranges::any_of(mot.textes, est_entier))
            valeurs << mot.valeur;
    }
    valeurs.removeDuplicates();
    return valeurs.size() == 1 ? valeurs.first() : QString();
}
