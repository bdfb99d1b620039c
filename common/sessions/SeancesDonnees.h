#pragma once

#include "common/sessions/Seine.h"
#include "common/sessions/Vue.h"

#include <set>

// What a teacher gives in a week, from the stored rows. He is in one place at a time: a session that is stored for several classes,
// or that several groups attend, counts once.
class SeancesDonnees
{
public:
    struct Part
    {
        int bloc;               // the first group that he has
        int type;               // of the session in that week
        bool alternee = true;   // in one week of two

        double Fois() const { return alternee ? 0.5 : 1; }   // a week
    };

    explicit SeancesDonnees(const QString& enseignant) : enseignant(enseignant) {}

    // What a row adds to those before it: nothing, one part, or one for week A and one for week B.
    std::vector<Part> Ajouter(int tranche, const Position& position, const Seine& seine);

private:
    const QString enseignant;
    std::set<std::tuple<int, int, int, int>> connues;   // semester, day, start, week
};

// The first group that a teacher has in weeks A (1) or B (2); −1 for none.
int Bloc_Donne(const Seine& seine, const QString& enseignant, int semaine);

// The first one that has a subject, of those that are shown: of week B where week A has none.
int Premier_Bloc(const Seine& seine, const Vue& vue = {});

// The type of the session in the week to which a block belongs.
int Type_Du_Bloc(const Seine& seine, int bloc);

// What a session is in weeks A (1) or B (2): without the groups that have theirs in the other week.
Seine De_La_Semaine(Seine seine, int semaine);
