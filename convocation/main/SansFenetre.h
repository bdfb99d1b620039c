#pragma once

#include "common/output/Remise.h"
#include "common/run/Contexte.h"

namespace Convocation
{
// The whole run of a letter that is printed, saved or mailed at once; gives whether all went well. Nobody may be there to
// answer: a failure is shown for some seconds, and written to the terminal.
bool Tirer_Sans_Fenetre(Contexte& contexte, const Remise& remise);
}
