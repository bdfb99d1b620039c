#include "common/tables/Schema.h"

#include "common/run/Droits.h"
#include "common/tables/Refonte.h"
#include "platform/FichierBase.h"

#include <QUuid>

using Schema::Colonne_Modele;
using Schema::Table;

namespace
{
// A server numbers no rows by itself: a table without a counter gets one that no query shows.
const QString ordre_du_serveur = QStringLiteral("`rowid` INT UNSIGNED AUTO_INCREMENT PRIMARY KEY INVISIBLE");
const QString options_du_serveur = QStringLiteral(" CHARACTER SET utf8mb4 COLLATE NOCASE");

bool Est_Texte(const Colonne_Modele& colonne)
{
    return colonne.type.startsWith("TEXT");
}

QString Largeur(const Colonne_Modele& colonne)
{
    return colonne.type.section('(', 1).section(')', 0, 0);
}

// SQLite takes any value in any column, unless a check refuses it.
QString Type_Fichier(const Colonne_Modele& colonne, bool de_travail)
{
    const QString nom = Base::Nom(colonne.nom);
    if (colonne.type == "COUNTER")
        return QStringLiteral("INTEGER PRIMARY KEY AUTOINCREMENT");
    const QString type = colonne.type + (Est_Texte(colonne) ? " COLLATE NOCASE" : "");
    if (de_travail)
        return type;
    if (Est_Texte(colonne))
        return type + QStringLiteral(" CHECK(length(%1) <= %2)").arg(nom, Largeur(colonne));
    if (colonne.type == "DATE")
        return type + QStringLiteral(" CHECK(%1 GLOB '[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]')").arg(nom);
    return type + QStringLiteral(" CHECK(typeof(%1) <> 'text')").arg(nom);
}

QString Type_Serveur(const Colonne_Modele& colonne, bool de_travail)
{
    // FLOAT would give back six digits only.
    static const QHash<QString, QString> types
        = {{"COUNTER", "INT AUTO_INCREMENT PRIMARY KEY"}, {"SINGLE", "DOUBLE"}, {"BIT", "TINYINT(1)"}};
    if (Est_Texte(colonne))
        return de_travail ? QStringLiteral("TEXT") : QStringLiteral("VARCHAR(%1)").arg(Largeur(colonne));
    return types.value(colonne.type, colonne.type);
}

QString Definir(const Colonne_Modele& colonne, bool serveur, bool de_travail)
{
    QString sql = Base::Nom(colonne.nom) + ' ' + (serveur ? Type_Serveur : Type_Fichier)(colonne, de_travail);
    if (colonne.obligatoire)
        sql += " NOT NULL";
    if (colonne.unique)
        sql += " UNIQUE";
    if (!colonne.defaut.isEmpty())
        sql += (serveur ? QStringLiteral(" DEFAULT (%1)") : QStringLiteral(" DEFAULT %1")).arg(colonne.defaut);
    return sql;
}

QStringList Definir(const std::vector<Colonne_Modele>& colonnes, bool serveur, bool de_travail)
{
    QStringList definitions;
    for (const Colonne_Modele& colonne : colonnes)
        definitions << Definir(colonne, serveur, de_travail);
    if (serveur && std::ranges::count(colonnes, "COUNTER", &Colonne_Modele::type) == 0)
        definitions << ordre_du_serveur;
    return definitions;
}

QString Nom_Index(const Table& table, const QString& index)
{
    return Base::Nom("ix_" + table.nom + '_' + index.section(',', 0, 0));
}

QString Colonnes_Index(const QString& index)
{
    return Base::Liste(index.split(", "));
}

QStringList Noms_Des_Colonnes(const Table& table)
{
    QStringList noms;
    for (const Colonne_Modele& colonne : table.colonnes)
        noms << colonne.nom;
    return noms;
}

// By name, since the table may have more columns than the suite knows.
void Remplir(Base& base, const Table& table, const QString& nom, const QString& verbe = QStringLiteral("INSERT"))
{
    if (!table.lignes.isEmpty())
        base.Ecrire(QStringLiteral("%1 INTO %2 (%3) VALUES %4")
                        .arg(verbe, Base::Nom(nom), Base::Liste(Noms_Des_Colonnes(table)), table.lignes.join(", ")));
}

// A server has no transactions for this: the table gets its name when it is complete.
void Creer_Sur_Serveur(Base& base, const Table& table)
{
    const QString ebauche = "Ebauche_" + QUuid::createUuid().toString(QUuid::Id128);
    QStringList parties = Definir(table.colonnes, true, false);
    for (const QString& index : table.index)
        parties << QStringLiteral("INDEX %1 (%2)").arg(Nom_Index(table, index), Colonnes_Index(index));
    base.Ecrire(QStringLiteral("CREATE TABLE %1 (%2)").arg(ebauche, parties.join(", ")) + options_du_serveur);
    try {
        Remplir(base, table, ebauche);
        base.Ecrire(QStringLiteral("RENAME TABLE %1 TO %2").arg(ebauche, Base::Nom(table.nom)));
    } catch (const Erreur&) {
        base.Ecrire("DROP TABLE " + ebauche);
        if (!base.Table_Existe(table.nom))   // else another station was quicker
            throw;
    }
}

auto Presente(const std::vector<Colonne>& colonnes, const Colonne_Modele& cherchee)
{
    return std::ranges::find_if(colonnes, [&](const Colonne& colonne) { return Base::Egaux(colonne.nom, cherchee.nom); });
}

// Made for shorter texts than today's. A column that tells no size takes any text.
bool Est_Etroite(int taille, const Colonne_Modele& colonne)
{
    return taille > 0 && taille < Largeur(colonne).toInt();
}

void Completer_Sur_Serveur(Base& base, const Table& table, const std::vector<Colonne>& presentes)
{
    QStringList changements;
    QString place = QStringLiteral("FIRST");
    for (const Colonne_Modele& colonne : table.colonnes) {
        if (const auto presente = Presente(presentes, colonne); presente == presentes.end())
            changements << QStringLiteral("ADD %1 %2").arg(Definir(colonne, true, false), place);
        else if (Est_Etroite(presente->taille, colonne))   // its index stays, and what it allows
            changements << "MODIFY " + Definir({colonne.nom, colonne.type, presente->obligatoire, false, colonne.defaut}, true, false);
        place = "AFTER " + Base::Nom(colonne.nom);
    }
    base.Ecrire(QStringLiteral("ALTER TABLE %1 %2").arg(Base::Nom(table.nom), changements.join(", ")));
}

// What the file has of a table, with every column that it should have.
void Suppleer_Table(Base& base, const QString& nom)
{
    Table table = Schema::Trouver(nom);
    const QString ancienne = Refonte::Trouver_Table(base, nom);
    const std::vector<Colonne> presentes = base.Colonnes(ancienne);
    QStringList valeurs;
    for (Colonne_Modele& colonne : table.colonnes) {
        colonne.obligatoire = colonne.unique = false;   // whatever the rows hold
        if (colonne.type == "COUNTER")
            colonne.type = "INT";
        valeurs << (Presente(presentes, colonne) == presentes.end() ? QStringLiteral("NULL") : Base::Nom(colonne.nom));
    }
    std::vector<QVariantList> lignes;
    if (!presentes.empty())
        for (const Ligne& ligne : base.Lire("SELECT " + valeurs.join(", ") + " FROM " + Base::Nom(ancienne) + " ORDER BY rowid"))
            lignes.push_back(ligne.Valeurs());
    Schema::Table_De_Travail(base, table, std::move(lignes));
    if (presentes.empty())
        Droits::D_Office(base, [&] { Remplir(base, table, table.nom); });
}
}

QStringList Schema::Incompletes(const Base& base, bool pour_ecrire)
{
    // One query, since each costs some trips to a share.
    const Lignes lignes = base.Lire(base.Sur_Serveur()
            ? "SELECT table_name, column_name, character_maximum_length FROM information_schema.columns WHERE table_schema=database()"
            : "SELECT m.`tbl_name`, i.`name`, CAST(substr(i.`type`, instr(i.`type`, '(') + 1) AS INT) FROM sqlite_master m,"
              " pragma_table_info(m.`name`) i WHERE m.`type`='table' UNION ALL"
              " SELECT m.`tbl_name`, (SELECT group_concat(`name`, ', ') FROM pragma_index_info(m.`name`)), 0 FROM sqlite_master m"
              " WHERE m.`type`='index'");
    QHash<QString, QHash<QString, int>> presentes;   // columns and indexes of each table, with the sizes of its texts
    for (const Ligne& ligne : lignes) {
        int& taille = presentes[Base::Plier(ligne.Texte(0))][Base::Plier(ligne.Texte(1))];
        taille = std::max(taille, ligne.Entier(2));   // an index of one column bears its name
    }

    QStringList incompletes;
    for (const Table& modele : Tables()) {
        if (modele.de_langue)
            continue;
        const QHash<QString, int> siennes = presentes.value(Base::Plier(modele.nom));
        const bool lacune = std::ranges::any_of(modele.colonnes, [&](const Colonne_Modele& colonne) {
            const auto taille = siennes.constFind(Base::Plier(colonne.nom));
            return taille == siennes.cend() || (pour_ecrire && Est_Etroite(*taille, colonne));
        });
        const bool a_indexer = pour_ecrire && !base.Sur_Serveur()
            && !std::ranges::all_of(modele.index, [&](const QString& index) { return siennes.contains(Base::Plier(index)); });
        if (lacune || a_indexer)
            incompletes << modele.nom;
    }
    return incompletes;
}

void Schema::Assurer(Base& base, const QString& nom)
{
    const Table& table = Trouver(nom);
    const std::vector<Colonne> presentes = base.Colonnes(table.nom);
    const auto lacune = std::ranges::find_if(table.colonnes, [&](const Colonne_Modele& colonne) {
        const auto presente = Presente(presentes, colonne);
        return presente == presentes.end() || Est_Etroite(presente->taille, colonne);
    });
    if (lacune == table.colonnes.end())
        return;
    Droits::D_Office(base, [&] {
        if (base.Sur_Serveur())
            return presentes.empty() ? Creer_Table(base, table) : Completer_Sur_Serveur(base, table, presentes);
        base.Transaction([&] {
            // Values that would be lost are left to the upgrade, which makes a safety copy and tells what it did.
            if (std::ranges::any_of(Refonte::Refaire(base, table), &Refonte::Reste::perte))
                throw ErreurBase(ErreurBase::Colonne_Absente, table.nom + '.' + lacune->nom);
        });
    });
}

void Schema::Suppleer(Base& base)
{
    for (const QString& nom : Incompletes(base, false))
        Suppleer_Table(base, nom);
    Droits::D_Office(base, [&] { base.Ecrire("CREATE TEMPORARY TABLE IF NOT EXISTS `Lecture_Seule` (x)"); });
    Droits::Proteger(base, true);
}

void Schema::Remettre_Lignes(Base& base, const QString& nom)
{
    const Table& table = Trouver(nom);
    // Looking first spares a read-only file a write that would change nothing.
    QStringList cles;
    for (const QString& ligne : table.lignes)
        cles << ligne.mid(1).section(',', 0, 0);
    const QString presentes = QStringLiteral("SELECT count(*) FROM %1 WHERE %2 IN (%3)")
                                  .arg(Base::Nom(table.nom), Base::Nom(table.colonnes.front().nom), cles.join(", "));
    if (!cles.isEmpty() && base.Lire(presentes)[0].Entier(0) < cles.size())
        Droits::D_Office(base, [&] { Remplir(base, table, table.nom, QStringLiteral("INSERT OR IGNORE")); });
}

void Schema::Table_De_Travail(Base& base, const Table& table, std::vector<QVariantList> lignes)
{
    const bool serveur = base.Sur_Serveur();
    const QString nom = Base::Nom(table.nom);
    const qsizetype largeur = std::ssize(table.colonnes);
    for (QVariantList& ligne : lignes)
        ligne.resize(std::max(largeur, ligne.size()));
    Droits::D_Office(base, [&] {
        // Said in a way that cannot hit a stored table of the same name.
        base.Ecrire((serveur ? "DROP TEMPORARY TABLE IF EXISTS " : "DROP TABLE IF EXISTS temp.") + nom);
        base.Ecrire(QStringLiteral("CREATE TEMPORARY TABLE %1 (%2)").arg(nom, Definir(table.colonnes, serveur, true).join(", "))
            + (serveur ? options_du_serveur : QString()));
        base.Ecrire_Tout(Base::Insertion(table.nom, Noms_Des_Colonnes(table)), lignes);
    });
}

QString Schema::Definition(const std::vector<Colonne_Modele>& colonnes)
{
    return Definir(colonnes, false, false).join(", ");
}

void Schema::Creer_Table(Base& base, const Table& table)
{
    if (base.Sur_Serveur())
        return Creer_Sur_Serveur(base, table);
    base.Transaction([&] {
        base.Ecrire(QStringLiteral("CREATE TABLE %1 (%2)").arg(Base::Nom(table.nom), Definition(table.colonnes)));
        Creer_Index(base, table);
        Remplir(base, table, table.nom);
    });
}

void Schema::Creer_Index(Base& base, const Table& table)
{
    for (const QString& index : table.index) {
        const QString voulu
            = QStringLiteral("CREATE INDEX %1 ON %2 (%3)").arg(Nom_Index(table, index), Base::Nom(table.nom), Colonnes_Index(index));
        if (!base.Lire("SELECT 1 FROM sqlite_master WHERE `sql`=?", {voulu}).Vide())
            continue;
        base.Ecrire("DROP INDEX IF EXISTS " + Nom_Index(table, index));
        base.Ecrire(voulu);
    }
}

void Schema::Creer_Fichier(const QString& chemin, bool de_langue, const std::function<void(Base&)>& remplir)
{
    FichierBase::Creer(chemin, [&](Base& base) {
        base.Transaction([&] {
            for (const Table& table : Tables())
                if (table.de_langue == de_langue)
                    Creer_Table(base, table);
            remplir(base);
        });
    });
}

void Schema::Preparer_Serveur(Base& base)
{
    // It comes last, so that an interrupted start is taken up again.
    const QString temoin = QStringLiteral("Etablissement");
    if (base.Tables().contains(temoin, Qt::CaseInsensitive))
        return;
    for (const Table& table : Tables())
        if (!table.de_langue && table.nom != temoin)
            Assurer(base, table.nom);
    Assurer(base, temoin);
}
