#pragma once

#include "tools/import/Etudiants.h"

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
        A_Verifier,   // stored, but there is nearly the same name already, or the list that it belongs to lacks it
        Titre,        // no record: a heading or a total of the list
    };
    int ligne = 0;
    Sort sort = Refusee;
    QString colonne = {}, valeur = {}, raison = {};
};

struct Bilan
{
    int ecrites = 0, refusees = 0;
    int effacees = 0;   // before the new ones came
    int total = 0;      // records of the table afterwards
    // Nothing was written: the user stopped it, or another station had changed these records since he agreed to lose them.
    bool arrete = false;
    QStringList changes = {};
    std::vector<Remarque> remarques = {};
};

// "1re66 (3)": the classes of pupils that the school does not have. None while it has no class at all: these may come later.
// Or else "6e / 6E (27)": a list may mean the level, but the database has them in that class.
QStringList Classes_Manquantes(const Cible& cible, const Rangees& rangees, bool confondues);

// Whom of the stored records none of the rows brings back: replacing the records loses them.
QStringList Disparus(const Cible& cible, const Rangees& stockees, const Rangees& rangees, const Liaisons& liaisons);

// The columns in which records have values and their new rows have nothing, and how many: also who stays loses that.
std::vector<std::pair<QString, qsizetype>> Champs_Perdus(
    const Cible& cible, const Rangees& stockees, const Rangees& rangees, const Liaisons& liaisons);

// Whose card comes back under another name: the marks go with it. A list whose numbers tell only its order gives everybody somebody else's.
QStringList Renommes(const Cible& cible, const Rangees& stockees, const Rangees& rangees);
// Teachers whose name somebody else of their family brings back.
QStringList Remplacants(const Cible& cible, const Rangees& stockees, const Rangees& rangees);

// Records that are not as they were when they were read: another station has changed, added or deleted them.
QStringList Changes_Depuis(const Cible& cible, const Rangees& stockees, const Rangees& lues);

// Asked before each of `total` passwords is hashed, which is slow on purpose. False stops the import.
using Avancer = std::function<bool(int total, int ligne)>;

// Adds the rows that Cible has built or read, in one transaction. They replace the stored ones when these are given, as the
// user saw them, unless none of the new ones can be stored; the safety copy is made first; a teacher or student who comes back keeps his
// number, hence his marks, and his password unless a new one is given. A failure that is not the fault of one row throws, and leaves the
// table as it was.
Bilan Importer(Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, const std::optional<Rangees>& remplacees,
    const Avancer& avancer = {});
}
