#pragma once

#include "common/sessions/Semaine.h"
#include "timetable/proposals/PlanDido.h"

// The fixed rules that keep a line of the plan out of a place. They know nothing of who is free.
namespace Regles
{
// Rows that are closed to sessions of every other week, to long ones and to sport.
bool Creneau_Interdit(const Position& position, const LigneDido& ligne, int duree_standard);
// In a school the fifth and sixth rows stay free from Monday to Thursday.
bool Pause_Scolaire(const Position& position);

// A class's week: the day has the subject already. Its last row does not count.
bool Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& matiere);

// A teacher's week: the day has the subject for this class already …
bool Classe_Matiere_Dans_Journee(const Semaine& semaine, int jour, const QString& classe, const QString& matiere);
// … or, with so many minutes more, would have over six hours of it.
bool Heures_Matiere_Journee(const Semaine& semaine, int jour, const QString& matiere, int duree);
}
