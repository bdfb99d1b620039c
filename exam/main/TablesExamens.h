#pragma once

#include "platform/Base.h"

namespace Vodura
{
// At each start: makes the exam tables and columns that a file lacks, with their first rows, numbers the day and the session of each
// exam after its place, and gives the grades that have no quota of supervisions the usual one.
// All or nothing, and nothing is written to a file that lacks nothing. An Erreur when the tables cannot be made.
void Creer_Tables_Examen(Base& base);
}
