#pragma once

#include "platform/Reglages.h"

#include <functional>

// Settings that belong together: what `ecritures` writes into this store takes its place in one go, or not at all.
void Enregistrer_Ensemble(Reglages& reglages, const std::function<void()>& ecritures);
