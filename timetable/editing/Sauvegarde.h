#pragma once

#include "common/sessions/Semaine.h"

// Stores the pending writes of a week, all or nothing; every other row stays as it is. When another station has meanwhile changed
// a session of a class that is not shown, nothing is stored and Erreur says which one.
void Enregistrer(Base& base, const Semaine& semaine, const QString& classe_montree);
