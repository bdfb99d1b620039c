#pragma once

#include "exam/reports/Devoirs.h"

namespace Vodura
{
// The convocations that lie in the folder of a semester. Behind each stands whom it calls, for which weeks and duties, and since
// which day.
struct LettresGardees
{
    // What the letter program writes there: one word.
    static QString Filigrane_Pour(const Contexte& contexte, const QString& enseignant, const ChoixDevoirs& choix);

    // Removes those that call somebody who has no such duty from that day on any more; with `seul`, only his. What is of another
    // year or semester stays, and so does each file that the letter program has not written.
    static LettresGardees Trier(const Contexte& contexte, const QString& dossier, int tranche, const QString& seul = {});

    QStringList retirees, restees;   // whose letters are gone, and whose could not be removed
};
}
