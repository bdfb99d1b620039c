#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Semaine.h"
#include "common/school/Repertoire.h"

// Stores the pending writes of a week, all or nothing; every other row stays as it is, but for the mark of a lesson that a common session
// has joined. Nobody's work is overwritten unseen: a place that no longer holds its `avant`, a class that has become busy then, or a name
// that has gone stop the save.
// Erreur names class and place, and the week stays as it was. What `aussi` writes into other tables belongs to the same transaction;
// so does what `verifier` reads before, which may throw.
void Enregistrer(
    Contexte& contexte, Semaine& semaine, Repertoire& repertoire, const std::function<void()>& aussi,
    const std::function<void()>& verifier = [] {});
