#pragma once

#include "platform/Traduction.h"

// What a window says that has nothing to show yet: the button of the main program to begin with.
inline QString Commencer_Par(const char* bouton)
{
    return Traduit("Rien à montrer : commencez par « %1 », dans le programme principal.").arg(Traduit(bouton));
}
