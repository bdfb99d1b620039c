#include "common/tables/Propagation.h"

#include "common/run/Droits.h"
#include "common/school/Calendrier.h"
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

// Which of several records of one name a row means: one of its semester, or of the whole year, before others; then that of its own class
// before that of its category, and this before everybody's. A common session means the one that all its classes have.
struct Partage
{
    enum Vises { Personne = 0, Premiere = 1, Autre = 2 };   // or both

    const Base& base;
    const Liens::Cle& cle;
    const std::vector<Enregistrement>& fiches;   // the one that has got a new name comes first
    const QString par = cle.homonymes == Liens::Par_Departement ? "Département" : "Classe";
    const std::vector<Calendrier::Tranche> tranches
        = base.Colonne_Existe("Tranche", "Semestre") ? Calendrier::Tranches(base) : std::vector<Calendrier::Tranche>();

    int Viser(const QString& classe, const QString& categorie, int tranche) const
    {
        int vises = Personne, meilleur = 1;
        for (const Enregistrement& fiche : fiches) {
            const QString sa_classe = fiche[par], sa_categorie = sa_classe.isEmpty() ? fiche["Catégorie"] : "";
            int rang = !sa_classe.isEmpty() ? 3 * Base::Egaux(sa_classe, classe)
                : !sa_categorie.isEmpty()   ? 2 * Base::Egaux(sa_categorie, categorie)
                                            : cle.table == u"Matière";   // a student without a class is in none
            const int semestre = rang > 0 ? fiche["Période"].toInt() : 0;
            if (rang > 0 && (semestre == 0 || tranche == 0 || Calendrier::Meme_Semestre(tranches, semestre, tranche)))
                rang += 3;
            if (rang > meilleur)
                vises = Personne;
            if (rang >= meilleur)
                vises |= &fiche == &fiches[0] ? Premiere : Autre;
            meilleur = std::max(rang, meilleur);
        }
        return vises;
    }

    // The rows that mean the first record, and those that do not tell.
    std::pair<Condition, Condition> Partager(const QString& table, const Condition& nommees) const
    {
        QHash<QString, QString> categories;
        for (const Ligne& classe : base.Table_Existe("Classe") ? base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`") : Lignes())
            categories.insert(Base::Plier(classe.Texte(0)), Base::Plier(classe.Texte(1)));
        const QString eleve
            = base.Colonne_Existe(table, "Id_Et") ? ", (SELECT `Classe` FROM `Etudiant` WHERE `Ident`=`Id_Et`) AS `Classe`" : "";
        const Lignes lignes = base.Lire(
            QStringLiteral("SELECT *, rowid AS `Rangée`%1 FROM %2 WHERE %3").arg(eleve, Base::Nom(table), nommees.sql), nommees.valeurs);
        const QString quand = table == u"Notes" ? "Ident" : "Tranche", jour = lignes.Contient("DateX") ? "DateX" : "Semaine";
        const auto seance = [&](const Ligne& ligne) {
            return lignes.Contient("Commune") && ligne.Vrai("Commune")
                ? QStringList{ligne.Texte("Tranche"), ligne.Texte(jour), ligne.Texte("Seance"), Base::Plier(ligne.Texte("Matière"))}
                : QStringList{ligne.Texte("Rangée")};
        };
        QHash<QStringList, int> vises;
        for (const Ligne& ligne : lignes) {
            QStringList classes;
            if (lignes.Contient(par))
                classes = Base::Plier(ligne.Texte(par)).split('\\');   // those of a presence: "C\D"
            else if (lignes.Contient("Catégorie"))
                classes = categories.keys(Base::Plier(ligne.Texte("Catégorie")));
            for (int n = 1; n <= 20 && lignes.Contient("Aff1"); ++n)
                classes << Base::Plier(ligne.Texte("Aff" + QString::number(n)));
            for (const QString& classe : classes)
                if (!classe.isEmpty())
                    vises[seance(ligne)] |= Viser(classe, categories.value(classe), lignes.Contient(quand) ? ligne.Entier(quand) : 0);
        }
        QStringList siennes{"NULL"}, douteuses{"NULL"};
        for (const Ligne& ligne : lignes)
            if (const int qui = vises[seance(ligne)]; qui != Autre)
                (qui == Premiere ? siennes : douteuses) << ligne.Texte("Rangée");
        return {{"rowid IN (" + siennes.join(", ") + ')'}, {"rowid IN (" + douteuses.join(", ") + ')'}};
    }
};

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
        std::vector<Enregistrement> fiches = Porteurs(base, cle, ancien);
        std::erase_if(fiches, [&](const Enregistrement& autre) { return autre[cle.colonne] == nouveau; });   // this record, too
        const bool casse_distingue = std::ranges::none_of(fiches, [&](const auto& autre) { return autre[cle.colonne] == ancien; });
        fiches.insert(fiches.begin(), avant);
        for (const Lien& lien : cle.liens) {
            const std::vector<Colonne> colonnes = Colonnes(base, lien);
            if (colonnes.empty())
                continue;
            if (!lien.par.isEmpty()) {
                Copier(lien);
            } else if (ancien.isEmpty()) {
                continue;
            } else if (fiches.size() == 1) {
                Suivre(lien, colonnes);
            } else {   // case counts only where nothing else tells
                const auto [siennes, douteuses] = Partage{base, cle, fiches}.Partager(lien.table, Nomme(colonnes, ancien));
                Suivre(lien, colonnes, siennes);
                if (casse_distingue)
                    Suivre(lien, colonnes, douteuses, Exacte);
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
