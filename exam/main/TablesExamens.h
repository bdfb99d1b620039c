#pragma once

#include "platform/Base.h"

namespace Vodura
{
// At each start: numbers the day and the session of each exam after its place, and gives the grades that have no quota of supervisions
// the usual one. All or nothing, and nothing is written where nothing is wrong.
void Mettre_A_Jour_Examen(Base& base);
}
