#pragma once

#include "platform/Reglages.h"

#include <functional>

// Settings that belong together: what `ecritures` writes into this store takes its place in one go, or not at all.
void Enregistrer_Ensemble(Reglages& reglages, const std::function<void()>& ecritures);

// A store that a crash of the machine has left empty or full of zeros begins anew; the damaged file is kept beside it, as ".old".
// True when it was so.
bool Ecarter_Reglages_Abimes();
