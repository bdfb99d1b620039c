#pragma once

#include "tools/import/Cible.h"

// The import itself.
namespace Import
{
// What did not go into the table as it stood.
struct Remarque
{
    enum Sort {
        Refusee,   // the whole row
        Ignoree,   // this value; the rest of the row is stored
        Coupee,
    };
    int ligne = 0;
    Sort sort = Refusee;
    QString colonne = {}, valeur = {}, raison = {};
};

struct Bilan
{
    int ecrites = 0, refusees = 0;
    int effacees = 0;      // before the new ones came
    int total = 0;         // records of the table afterwards
    bool arrete = false;   // by the user: nothing was written
    std::vector<Remarque> remarques = {};
};

// Names that are stored and that none of the rows brings back: replacing the records loses them.
QStringList Disparus(const Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons);

// Records that are not as they were when these rows were read: another station has changed, added or deleted them.
QStringList Changes_Depuis(const Cible& cible, const Rangees& lues);

// Asked before each of `total` passwords is hashed, which is slow on purpose. False stops the import.
using Avancer = std::function<bool(int total, int ligne)>;

// Adds the rows that Cible has built or read, in one transaction. With `effacer` they replace the stored ones, unless none of them
// can be stored, and the safety copy is made first; a teacher or student who comes back keeps his number, hence his marks, and his
// password unless a new one is given.
// A failure that is not the fault of one row throws, and leaves the table as it was.
Bilan Importer(Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, bool effacer, const Avancer& avancer = {});
}
