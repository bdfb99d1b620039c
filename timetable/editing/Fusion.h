#pragma once

#include "common/sessions/Semaine.h"
#include "common/sessions/Vue.h"

// Joins a dragged session to the one that stands in the target cell, as a further part of it: its week B, its second group,
// or both. Nothing when the two codes don't fit together; the drop then replaces the session.
std::optional<Cellule> Fusionner(const Cellule& cible, const Cellule& deplacee, Vue::Genre vue);
