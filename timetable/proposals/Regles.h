#pragma once

#include "common/sessions/AxeTemps.h"
#include "common/sessions/Semaine.h"
#include "timetable/proposals/PlanDido.h"

// The fixed rules that keep a line of the plan out of a place. They know nothing of who is free.
namespace Regles
{
// Rows that are closed to sessions of every other week, to long ones and to sport.
bool Creneau_Interdit(const Position& position, const LigneDido& ligne, int duree_standard);
// In a school the fifth and sixth rows stay free from Monday to Thursday …
bool Pause_Scolaire(const Position& position, const Grille& grille);
// … unless its hours leave noon free already. Then no session runs into noon, or past the last of the day's rows.
bool Midi_Libre(const Grille& grille);
bool Deborde(const Position& position, const Creneau& creneau, const Grille& grille, int rangees);
// Whether a row would stay free between this place and the day's sessions so far, which end at `fin` (0: there are none); before noon one
// may.
bool Laisse_Un_Trou(const Position& position, int fin, const Grille& grille);

// A class's week: the day has the subject already. Its last row does not count.
bool Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& matiere);

// A teacher's week: the day has the subject for this class already …
bool Classe_Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& classe, const QString& matiere);
// … or, with so many minutes more, would have over six hours of it.
bool Heures_Matiere_Journee(const Semaine& semaine, int jour, const QString& matiere, int duree);
}
