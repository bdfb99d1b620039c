#pragma once

#include "common/Contexte.h"

// What the program does before its first window: finds its databases and opens them.
namespace Demarrage
{
void Ouvrir(Contexte& contexte);
}
