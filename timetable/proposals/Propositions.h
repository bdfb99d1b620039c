#pragma once

#include "timetable/conflicts/Conflits.h"
#include "timetable/proposals/PlanDido.h"
#include "timetable/window/EmploiMontre.h"

// The study-plan mode of a timetable. It keeps nothing from one reading of the week to the next.
class Propositions
{
public:
    Propositions(Contexte& contexte, Conflits& conflits) : contexte(contexte), conflits(conflits) {}

    // Whether what is shown has a plan: a class or a teacher, in this mode.
    static bool Concerne(const EmploiMontre& emploi);

    // For a week that was read just now: counts its sessions off the plan, proposes others for its free places, and lets the next
    // one float. The proposals are pending writes. Gives what is left of the plan. `amphis`: see Proposition::Choix.
    PlanDido Proposer(EmploiMontre& emploi, const QStringList& amphis = {});

    // What a batch has made of the plan of one class or teacher.
    struct Bilan
    {
        int nouvelles = 0, placees = 0, prevues = 0;   // sessions; those that stood before are among the placed ones
        int sans_enseignant = 0;                       // of the new ones
    };
    // Reads the week of a class or a teacher, proposes, has the proposals completed, and stores all or nothing. `zone`: whose halls serve
    // common lectures, 0 for all.
    Bilan Generer(
        EmploiMontre& emploi, const QString& nom, const OptionsVue& options, const std::function<void()>& completer = {}, int zone = 0);

private:
    PlanDido Charger(EmploiMontre& emploi);

    Contexte& contexte;
    Conflits& conflits;
};
