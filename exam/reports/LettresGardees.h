#pragma once

#include "exam/reports/Devoirs.h"

namespace Vodura
{
// The convocations that lie in the folder of a semester and below. Behind each stands whom it calls, for which weeks and duties, and
// when it was made.
struct LettresGardees
{
    // What the letter program writes there: one word.
    static QString Filigrane_Pour(const Contexte& contexte, const QString& enseignant, const ChoixDevoirs& choix);

    // Removes those that call somebody who has no such duty from that day on any more, and those whose duties a later one tells, too;
    // with `seul`, only his. What is of another year or semester stays, and so does each file that the letter program has not written.
    static LettresGardees Trier(const Contexte& contexte, const QString& dossier, int tranche, const QString& seul = {});

    QStringList retirees, restees;   // who is not called any more, and whose letters could not be removed
};
}
