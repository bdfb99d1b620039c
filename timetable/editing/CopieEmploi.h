#pragma once

#include "common/sessions/Semaine.h"

// A whole timetable as the text of CopieSemaine, so that it can be pasted into that of another class.
// Subjects, week codes, types and hours travel; rooms and teachers only with sessions of several classes.
namespace CopieEmploi
{
using Seances = std::vector<std::pair<Position, Seine>>;

QString Ecrire(const Semaine& semaine);

// The sessions of a copy for this grid. Nothing when it was made from a grid of another shape, or holds exams.
std::optional<Seances> Lire(const QString& copie, const Semaine& semaine);
}
