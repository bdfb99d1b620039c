#pragma once

#include "common/Semaine.h"
#include "common/Semestre.h"

// Stores the pending writes of a week, all or nothing; every other row stays as it is. `depart` is what was stored when the edits
// began: when another station has since changed a session of a further class, nothing is stored and Erreur says which one.
void Enregistrer(Base& base, const Semaine& semaine, const QString& classe_montree, const Semestre& depart);
