#pragma once

#include "common/output/Remise.h"
#include "common/run/Contexte.h"

namespace Convocation
{
// The whole run of a letter that is printed, saved or mailed at once; gives whether all went well. `attendu`: the program that has
// started this one reads on the standard output where the letter has gone, or why it has not left. Otherwise nobody may be there to
// answer: a failure is shown for some seconds, and written to the terminal.
bool Tirer_Sans_Fenetre(Contexte& contexte, const Remise& remise, bool attendu);
}
