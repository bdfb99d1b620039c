#pragma once

#include "platform/Base.h"

// The tables of the suite, as data/tables.txt tells them, made in a file or on a server.
namespace Schema
{
struct Colonne_Modele
{
    QString nom, type;   // type as declared: "TEXT(20)", "COUNTER"
    bool obligatoire = false, unique = false;
    QString defaut = {};   // "" when there is none
};

struct Table
{
    QString nom;
    QString titre;                 // what the user calls it, in French: Titre_Table
    bool de_langue = false;        // belongs to the language file
    bool de_mise_a_jour = false;   // the upgrade puts its deleted fixed rows back
    std::vector<Colonne_Modele> colonnes;
    QStringList lignes;   // the fixed rows: "(1, 'Zone 1', 1)"
    QStringList index;    // "Tranche, Classe"
};

const std::vector<Table>& Tables();         // all that are stored; work tables are not among them
const Table& Trouver(const QString& nom);   // also a work table; throws Erreur for an unknown name

// The tables that lack a column, or that are missing as a whole: none in a timetable that Contexte has opened.
// `pour_ecrire`: also those that lack an index, or room in a column.
QStringList Incompletes(const Base& base, bool pour_ecrire = true);
// Makes a table with its rows and indexes when it is missing, adds the columns that it lacks and widens those that are too narrow.
// Writes nothing when all is there. On a server it must not be called inside a transaction.
void Assurer(Base& base, const QString& nom);
// For a file that is not to be changed: tables that lack a column stand beside it while the connection lives, with the rows of the file.
// From then on the connection writes nothing, since it would be lost (Droits::Proteger).
void Suppleer(Base& base);
// Puts back those fixed rows whose key is missing.
void Remettre_Lignes(Base& base, const QString& nom);

// A work table, new and holding these rows; values that a row lacks at its end are NULL. It is a temporary table of this connection:
// no other station sees it or waits for it, the file may be read-only, and texts of any length fit.
void Table_De_Travail(Base& base, const Table& table, std::vector<QVariantList> lignes = {});

// What stands between the parentheses of CREATE TABLE in a file.
QString Definition(const std::vector<Colonne_Modele>& colonnes);
void Creer_Table(Base& base, const Table& table);   // with its indexes and fixed rows, all or nothing
void Creer_Index(Base& base, const Table& table);   // in place of those that a file has under these names

// A new timetable file, or a new language file, and what `remplir` writes into it.
void Creer_Fichier(const QString& chemin, bool de_langue, const std::function<void(Base&)>& remplir);
// A database of a server that holds no timetable yet gets the tables of a new file.
void Preparer_Serveur(Base& base);
}
