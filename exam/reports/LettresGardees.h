#pragma once

#include "exam/reports/Devoirs.h"

namespace Vodura
{
// The convocations that lie in the folder of a semester and below. Behind each stands whom it calls, for which weeks and kinds of
// duty, when it was made, and the mark of each duty.
struct LettresGardees
{
    // What the letter program writes there: one word.
    static QString Filigrane_Pour(const Contexte& contexte, const Convocation& convocation, const ChoixDevoirs& choix);

    // Removes those that call somebody who has no such duty from that day on any more, and those whose duties a later one tells, too.
    // What is of another year or semester stays, and so does each file that the letter program has not written. One into which its user has
    // written is never removed, only named. Unless `tous` have just been called, those of names that no teacher bears stay, too.
    static LettresGardees Trier(const Contexte& contexte, const QString& dossier, int tranche, bool tous = true);

    QStringList retirees, restees;   // who is not called any more, and whose letters could not be removed
    QStringList perimees;            // letters that also call to something to come that is no longer so: "Surveillants/Haddad"
};
}
