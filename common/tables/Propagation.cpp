#include "common/tables/Propagation.h"

#include "common/run/Droits.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"
#include "common/tables/TitreTable.h"
#include "platform/Traduction.h"

#include <QSet>

using Liens::Lien;
using Propagation::Enregistrement;

namespace
{
// A condition on rows, and the values that it binds.
struct Condition
{
    QString sql = QStringLiteral("1");
    QVariantList valeurs = {};

    Condition operator&&(const Condition& autre) const { return {'(' + sql + ") AND (" + autre.sql + ')', valeurs + autre.valeurs}; }
    Condition operator!() const { return {'(' + sql + ") IS NOT TRUE", valeurs}; }
};

// The week, loads and conflicts take "Bouzid" for BOUZID: so do a new name and a deletion.
enum Casse { Indifferente, Exacte };

Condition Egale(const QString& colonne, const QString& nom, Casse casse = Indifferente)
{
    return {Base::Nom(colonne) + (casse == Exacte ? "=? COLLATE BINARY" : "=?"), {nom}};
}

Condition Nomme(const std::vector<Colonne>& colonnes, const QString& nom, Casse casse = Indifferente)
{
    QStringList egalites;
    for (const Colonne& colonne : colonnes)
        egalites << Egale(colonne.nom, nom, casse).sql;
    return {egalites.join(" OR "), QVariantList(egalites.size(), nom)};
}

// `modele` holds "%1" where the list stands.
Condition Parmi(const QString& modele, const QSet<QString>& noms)
{
    Condition condition{modele.arg(QStringList(noms.size(), "?").join(", "))};
    for (qsizetype liste = modele.count("%1"); liste > 0; --liste)
        for (const QString& nom : noms)
            condition.valeurs << nom;
    return condition;
}

bool Existe(const Base& base, const QString& table, const Condition& condition)
{
    return !base.Lire(QStringLiteral("SELECT 1 FROM %1 WHERE %2 LIMIT 1").arg(Base::Nom(table), condition.sql), condition.valeurs).Vide();
}

void Oter(Base& base, const QString& table, const Condition& condition)
{
    base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE %2").arg(Base::Nom(table), condition.sql), condition.valeurs);
}

// Those of its columns that this file has.
std::vector<Colonne> Colonnes(const Base& base, const Lien& lien)
{
    std::vector<Colonne> colonnes = base.Colonnes(lien.table);
    std::erase_if(colonnes, [&](const Colonne& colonne) { return !lien.colonnes.contains(colonne.nom, Qt::CaseInsensitive); });
    return colonnes;
}

std::vector<Enregistrement> Porteurs(const Base& base, const Liens::Cle& cle, const QString& nom)
{
    if (nom.isEmpty())
        return {};
    const Lignes lignes = base.Lire(QStringLiteral("SELECT * FROM %1 WHERE %2=?").arg(Base::Nom(cle.table), Base::Nom(cle.colonne)), {nom});
    std::vector<Enregistrement> porteurs(size_t(lignes.Nombre()));
    for (const Ligne& ligne : lignes)
        for (const QString& colonne : lignes.Colonnes())
            porteurs[size_t(ligne.Rang())].Poser(colonne, ligne.Texte(colonne));
    return porteurs;
}

// The other rows. They are found before the first one changes: some versions of SQLite compare a row with those that have changed already,
// and a session of several classes would be parted.
Condition Sauf(const QString& table, const Condition& condition)
{
    return {QStringLiteral("rowid NOT IN (SELECT rowid FROM %1 WHERE %2)").arg(Base::Nom(table), condition.sql), condition.valeurs};
}

// The classes or the department that a record is for; empty when it is for all.
QSet<QString> Portee(const Base& base, Liens::Homonymes homonymes, const Enregistrement& enregistrement)
{
    if (homonymes == Liens::Aucun)
        return {};
    if (const QString seul = enregistrement[homonymes == Liens::Par_Classe ? "Classe" : "Département"]; !seul.isEmpty())
        return {Base::Plier(seul)};
    QSet<QString> classes;
    if (const QString categorie = enregistrement["Catégorie"]; !categorie.isEmpty())
        for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Nom` FROM `Classe` WHERE `Categorie`=?"), {categorie}))
            classes << Base::Plier(ligne.Texte(0));
    return classes;
}

// The rows of a table that are for these classes or this department; nothing when its rows do not tell.
std::optional<Condition> De_La_Portee(const Base& base, const QString& table, Liens::Homonymes homonymes, const QSet<QString>& portee)
{
    const auto a = [&](const char* colonne) { return base.Colonne_Existe(table, colonne); };
    if (portee.isEmpty())
        return {};
    if (homonymes == Liens::Par_Departement)
        return a("Département") ? std::optional(Parmi("`Département` IN (%1)", portee)) : std::nullopt;
    if (a("Commune")) {
        // A session shared with a class outside keeps its one subject.
        const QString meme = a("DateX") ? " AND coalesce(autre.`DateX`, '')=coalesce($.`DateX`, '')" : " AND autre.`Semaine`=$.`Semaine`";
        QString modele = "`Classe` IN (%1) AND NOT EXISTS (SELECT 1 FROM $ autre WHERE $.`Commune`<>0 AND autre.`Commune`<>0 AND "
                         "autre.`Tranche`=$.`Tranche` AND autre.`Seance`=$.`Seance` AND autre.`Matière`=$.`Matière` AND "
                         "autre.`Classe` NOT IN (%1)"
            + meme + ')';
        return Parmi(modele.replace('$', Base::Nom(table)), portee);
    }
    if (a("Classe"))
        return Parmi("`Classe` IN (%1)", portee);
    if (a("Id_Et"))
        return Parmi("`Id_Et` IN (SELECT `Ident` FROM `Etudiant` WHERE `Classe` IN (%1))", portee);
    if (a("Aff1")) {   // the classes that a teacher has in the subject; without any, the row does not tell
        QStringList toutes, donnees;
        for (int n = 1; n <= 20; ++n) {
            toutes << QStringLiteral("(`Aff%1` IS NULL OR `Aff%1` IN ('', %2))").arg(n).arg("%1");
            donnees << QStringLiteral("nullif(`Aff%1`, '')").arg(n);
        }
        return Parmi("coalesce(" + donnees.join(", ") + ") IS NOT NULL AND " + toutes.join(" AND "), portee);
    }
    if (a("Catégorie"))
        return Parmi("`Catégorie` IN (SELECT `Categorie` FROM `Classe` GROUP BY `Categorie` HAVING min(`Nom` IN (%1)))", portee);
    return {};
}

// One statement a table, whatever the number of rows.
void Remplacer(Base& base, const QString& table, const std::vector<Colonne>& colonnes, const Condition& ou, const QString& ancien,
    const QString& nouveau, Casse casse = Indifferente)
{
    QStringList changements;
    QVariantList valeurs;
    for (const Colonne& colonne : colonnes) {
        changements
            << QStringLiteral("%1=CASE WHEN %2 THEN ? ELSE %1 END").arg(Base::Nom(colonne.nom), Egale(colonne.nom, ancien, casse).sql);
        valeurs << ancien << nouveau;
    }
    const Condition lignes = Nomme(colonnes, ancien, casse) && ou;
    base.Ecrire(
        QStringLiteral("UPDATE %1 SET %2 WHERE %3").arg(Base::Nom(table), changements.join(", "), lignes.sql), valeurs + lignes.valeurs);
}

// The texts of a column that change with a name, and what they become.
QHash<QString, QString> Listes_Changees(const Base& base, const Lien& lien, const QString& ancien, const QString& nouveau, Casse casse)
{
    const auto change = [&](const QString& nom) { return casse == Exacte ? nom == ancien : Base::Egaux(nom, ancien); };
    QHash<QString, QString> listes;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT %1 FROM %2").arg(Base::Nom(lien.colonnes[0]), Base::Nom(lien.table)))) {
        QStringList noms = ligne.Texte(0).split('\\');
        if (std::ranges::none_of(noms, change))
            continue;
        std::ranges::replace_if(noms, change, nouveau);
        listes.insert(ligne.Texte(0), noms.join('\\'));
    }
    return listes;
}

// One name that changes.
struct Renommage
{
    Base& base;
    const Liens::Cle& cle;
    const Enregistrement &avant, &apres;
    const QString ancien = avant[cle.colonne], nouveau = apres[cle.colonne];

    void Propager() const
    {
        std::vector<Enregistrement> homonymes = Porteurs(base, cle, ancien);
        std::erase_if(homonymes, [&](const Enregistrement& autre) { return autre[cle.colonne] == nouveau; });   // this record, too
        const QSet<QString> portee = Portee(base, cle.homonymes, avant);
        QSet<QString> leur;
        for (const Enregistrement& autre : homonymes)
            leur += Portee(base, cle.homonymes, autre);
        const bool casse_distingue = std::ranges::none_of(homonymes, [&](const auto& autre) { return autre[cle.colonne] == ancien; });
        for (const Lien& lien : cle.liens) {
            const std::vector<Colonne> colonnes = Colonnes(base, lien);
            if (colonnes.empty())
                continue;
            if (!lien.par.isEmpty()) {
                Copier(lien);
            } else if (ancien.isEmpty()) {
                continue;
            } else if (homonymes.empty()) {
                Suivre(lien, colonnes);
            } else {   // the class tells whom a row means, and case only where the class does not
                const auto de = [&](const QSet<QString>& classes) { return De_La_Portee(base, lien.table, cle.homonymes, classes); };
                if (const auto siennes = de(portee - leur))
                    Suivre(lien, colonnes, *siennes);
                if (!casse_distingue)
                    continue;
                const auto autres = de(leur - portee);
                Suivre(lien, colonnes, autres ? Sauf(lien.table, Nomme(colonnes, ancien) && *autres) : Condition(), Exacte);
            }
        }
    }

    void Copier(const Lien& lien) const
    {
        base.Ecrire(
            QStringLiteral("UPDATE %1 SET %2=? WHERE %3=?").arg(Base::Nom(lien.table), Base::Nom(lien.colonnes[0]), Base::Nom(lien.par)),
            {nouveau, apres[lien.egale]});
    }

    void Suivre(const Lien& lien, const std::vector<Colonne>& colonnes, const Condition& celles = {}, Casse casse = Indifferente) const
    {
        Condition ou = lien.avec.isEmpty() ? celles : celles && Egale(lien.avec, ancien, casse);
        if (lien.table == u"Notes" && cle.fusion) {   // the entry window shows one row of a student for each name
            const Condition deux{
                "(`Ident`, `Id_Et`) IN (SELECT `Ident`, `Id_Et` FROM `Notes` WHERE `Matiere`=? AND `Matiere`<>?)", {nouveau, ancien}};
            ou = ou && !deux;
        }
        if (lien.sort == Liens::Propre)
            Departager(lien.table, Nomme(colonnes, ancien, casse) && celles, Nomme(colonnes, nouveau) && !Nomme(colonnes, ancien));
        const auto textes = lien.jointe ? Listes_Changees(base, lien, ancien, nouveau, casse) : QHash<QString, QString>{{ancien, nouveau}};
        for (auto texte = textes.begin(); texte != textes.end(); ++texte) {
            for (const Colonne& colonne : colonnes)
                if (colonne.taille > 0 && texte.value().size() > colonne.taille
                    && Existe(base, lien.table, Egale(colonne.nom, texte.key(), casse) && ou))
                    throw ErreurChamp(cle.colonne,
                        Traduit("trop long pour la table %1 (%2 caractères au plus).").arg(Titre_Table(lien.table)).arg(colonne.taille));
            Remplacer(base, lien.table, colonnes, ou, texte.key(), texte.value(), casse);
        }
    }

    // A name has one set of refusals: that of the record which had it already; never what a deleted record has left behind.
    void Departager(const QString& table, const Condition& siens, const Condition& autres) const
    {
        if (Existe(base, table, siens) && Existe(base, table, autres))
            Oter(base, table, Porteurs(base, cle, nouveau).size() > 1 ? siens : autres);
    }
};

// Calls `travail` for each link to a record that ends. `restants`: how many records of its name are not others.
template <typename F>
void Pour_Sa_Fin(const Base& base, const QString& table, const Enregistrement& enregistrement, size_t restants, F travail)
{
    for (const Liens::Cle* cle : Liens::De(table)) {
        const QString nom = enregistrement[cle->colonne];
        if (nom.isEmpty() || Porteurs(base, *cle, nom).size() > restants)
            continue;
        for (const Lien& lien : cle->liens)
            if (const auto colonnes = Colonnes(base, lien); !colonnes.empty() && lien.avec.isEmpty())   // the other column counts the row
                travail(lien, colonnes, nom);
    }
}
}

void Propagation::Propager_Nom(Base& base, const QString& table, const Enregistrement& avant, const Enregistrement& apres)
{
    base.Transaction([&] {
        for (const Liens::Cle* cle : Liens::De(table))
            if (avant[cle->colonne] != apres[cle->colonne])
                Renommage{base, *cle, avant, apres}.Propager();
    });
}

QString Propagation::Fusion(const Base& base, const QString& table, const Enregistrement& avant, const Enregistrement& apres)
{
    for (const Liens::Cle* cle : Liens::De(table)) {
        const QString ancien = avant[cle->colonne], nom = apres[cle->colonne];
        const auto melees = [&](const Lien& lien) {   // pupils of a class that has no record
            const std::vector<Colonne> colonnes = Colonnes(base, lien);
            const auto nommes = [&](const QString& sien) { return !sien.isEmpty() && Existe(base, lien.table, Nomme(colonnes, sien)); };
            return lien.ferme && lien.table == u"Etudiant" && !colonnes.empty() && nommes(ancien) && nommes(nom);
        };
        if (!Base::Egaux(nom, ancien) && (Porteurs(base, *cle, nom).empty() ? std::ranges::any_of(cle->liens, melees) : cle->fusion))
            return nom;
    }
    return {};
}

void Propagation::Supprimer_Cascade(Base& base, const QString& table, const Enregistrement& supprime)
{
    base.Transaction([&] {
        if (Base::Egaux(table, "Tranche") && supprime["Semestre"].toInt() > 0)
            base.Ecrire("UPDATE `Tranche` SET `Semestre`=? WHERE `Semestre`=?", {supprime["Semestre"], supprime["Ident"]});
        Pour_Sa_Fin(base, table, supprime, 0, [&](const Lien& lien, const std::vector<Colonne>& colonnes, const QString& nom) {
            if (lien.sort == Liens::Effacer)
                Remplacer(base, lien.table, colonnes, {}, nom, QStringLiteral(""));
            else if (lien.sort != Liens::Garder)
                Oter(base, lien.table, Nomme(colonnes, nom));
        });
    });
}

Propagation::Suites Propagation::Compter(const Base& base, const QString& table, const Enregistrement& enregistrement)
{
    Suites suites;
    Pour_Sa_Fin(base, table, enregistrement, 1, [&](const Lien& lien, const std::vector<Colonne>& colonnes, const QString& nom) {
        if (lien.sort == Liens::Garder && lien.table == u"Présence")   // a mark a session, all year: they would drown the number
            return;
        if (!lien.par.isEmpty())   // a copy of the name: another link has found the row
            return;
        const bool entiere = lien.sort == Liens::Supprimer || lien.sort == Liens::Propre;
        const Condition lignes = Nomme(colonnes, nom);
        int& nombre = entiere ? suites.supprimees : lien.sort == Liens::Effacer ? suites.effacees : suites.gardees;
        const int siennes
            = base.Lire(QStringLiteral("SELECT count(*) FROM %1 WHERE %2").arg(Base::Nom(lien.table), lignes.sql), lignes.valeurs)[0]
                  .Entier(0);
        nombre += siennes;
        if (lien.sort != Liens::Garder || lien.table == u"Emplois")
            suites.perdues += siennes;
    });
    if (Base::Egaux(table, "Etudiant"))
        for (const Colonne& epreuve : Colonnes(base, {"Notes", {"Test", "TP", "DS", "Autre", "EX"}}))
            suites.notes += base.Lire("SELECT count(" + Base::Nom(epreuve.nom) + ") FROM `Notes` WHERE `Id_Et`=?",
                                    {enregistrement["Ident"].toInt()})[0]
                                .Entier(0);
    suites.perdues += suites.notes;
    return suites;
}

void Propagation::Vider(Base& base, const QString& table)
{
    FichiersBase::Copier_Securite(base);
    Droits::Garder_Un_Administrateur(base, table, [&] {
        for (const Liens::Cle* cle : Liens::De(table))
            for (const Lien& lien : cle->liens)
                if (lien.sort == Liens::Propre && !Colonnes(base, lien).empty())
                    Oter(base, lien.table,
                        {QStringLiteral("%1 IN (SELECT %2 FROM %3)")
                                .arg(Base::Nom(lien.colonnes[0]), Base::Nom(cle->colonne), Base::Nom(table))});
        Oter(base, table, {});
    });
}
