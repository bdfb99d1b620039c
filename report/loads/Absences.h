#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The absences, make-up sessions and supervised tests of classes or of teachers.
namespace Rapports
{
struct ChoixAbsences
{
    enum Qui { Classes, Enseignants };

    Qui qui = Classes;
    QStringList noms = {};         // the one that is chosen, or all entries of the list
    bool Liste_Complete = false;   // the entry that stands for all is chosen
    Periode periode = {};
    bool Absences = true, Rattrapages = true, DS = true;
    bool Condense = true;   // each name once, in a heading, and not in every row
};

// `chargeu`: kind, date, hours, subject, room, the other party. Nothing when it was stopped.
std::optional<Rangees> Liste_Absences(
    const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi = {});
// `chargeu2`: each absence beside its make-up session. In a list of all, a row with the name as a text in `Date1` heads each entry.
std::optional<Rangees> Liste_Associee(
    const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi = {});
}
