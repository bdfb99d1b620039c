#pragma once

#include "common/sessions/Semaine.h"
#include "common/sessions/Vue.h"

// Without a first subject a session would have no row: a blank stands for it while another part has one.
void Garder_Ligne(Seine& seine);

// Joins a dragged session to the one that stands in the target cell, as a further part of it: its week B, its second group,
// or both. Nothing when the two codes don't fit together; the drop then replaces the session. `hote`: whose free half it takes, if not
// that of the target.
std::optional<Cellule> Fusionner(const Cellule& cible, const Cellule& deplacee, Vue::Genre vue, const Seine* hote = nullptr);

// The same cell with nothing in any group or week.
Cellule Sans_Parties(Cellule cellule);

// What such a merge makes of the row of another class of the dragged session: the same part in the same week, and nothing of the
// target. Nothing when that class would lose something.
std::optional<Seine> Part_Fusionnee(const Cellule& cible, const Cellule& deplacee, const Seine& compagne);

// Whether a part of one of the two has no place in the joined session. To be asked of each beside an empty other one: both may have
// the same lesson.
bool Perd_Une_Partie(const Seine& avant, const Seine& fusion);

// What of the target has no place in the joined session.
Cellule Parties_Perdues(Cellule avant, const Seine& fusion);

// Whether a part counts as another type in the joined session, asked in the same way.
bool Change_De_Type(const Seine& avant, const Seine& fusion);

// Whether each part of the target still takes place in the weeks that it did.
bool Garde_Ses_Semaines(const Seine& avant, const Seine& fusion);
