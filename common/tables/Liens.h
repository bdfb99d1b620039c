#pragma once

#include "platform/Base.h"

// Rows name teachers, classes, subjects and the like by a text or a number that the user can change. This tells which columns
// do, for all programs of the suite. Counters never change and are never given out twice: they need no entry, unless a list offers them.
namespace Liens
{
// What becomes of a row when the record that it names is deleted.
enum Sort {
    Garder,      // it stays as it is
    Effacer,     // it loses the name
    Supprimer,   // it goes
    Propre,      // it is part of the record (refusals, wishes, loads): it goes, also when the whole table is emptied
};

struct Lien
{
    QString table;
    QStringList colonnes;
    Sort sort = Garder;
    bool jointe = false;   // the column holds several names: "C\D"
    // Where the name is only a copy: the column that tells whose it is, and the column of the record that it equals.
    QString par = {}, egale = {};
    QString avec = {};    // only rows count in which this column has the same name
    bool ferme = false;   // pay or lists hang on it: no name without a record is stored, unless it is imported

    bool Seul() const { return !jointe && par.isEmpty() && avec.isEmpty(); }   // the column holds one such name and nothing else
};

// What tells records of one name apart, where the table allows several.
enum Homonymes {
    Aucun,
    Par_Classe,   // `Classe`, or else the classes of `Catégorie`
    Par_Departement,
};

// A column that other rows name a record by.
struct Cle
{
    QString table, colonne;
    std::vector<Lien> liens;
    Homonymes homonymes = Aucun;
    bool code = false;          // lists tell beside it what it means, by the last of its other names
    bool rangee = true;         // in lists; else a new record that has one begins with the first one that was entered
    bool fusion = false;        // two records that come to one name share their sessions for good: the user is asked
    bool facultative = false;   // it may stay empty
    QStringList aussi = {};     // the columns with its other names, and a first name behind its name: who types these means the record

    QStringList Noms(const Base& base) const;   // this column, and those of the others that the file has
};

const std::vector<Cle>& Toutes();
std::vector<const Cle*> De(const QString& table);
// What a column names that holds one such name and nothing else, and by which link; null for any other column.
std::pair<const Cle*, const Lien*> Nommee_Dans(const QString& table, const QString& colonne);
}
