#pragma once

#include "timetable/conflicts/Conflits.h"

// Ramadan and the parts of a semester that was cut are copies of it with hours of their own: what is changed in one of them ends with it.
struct Report
{
    int tranche;   // the other period
    // What waits to be stored, as it would be there. Nothing where other sessions stand at these places, or other classes share them, or
    // where no session tells the hours of a new one.
    std::optional<std::map<Ecriture::Cle, Ecriture>> ecritures;
};

// Those of the periods with days still to come that would take the old sessions up again. None for a period that has them so already, or
// that waits for its copy.
std::vector<Report> Reporter(Contexte& contexte, Conflits& conflits, const Semaine& semaine);
