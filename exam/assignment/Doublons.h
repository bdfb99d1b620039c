#pragma once

#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// What "Vérifier" finds in the week of the shown teacher or room.
struct Doublons
{
    Semaine semaine;    // to be shown only: its cells tell the classes of each place, and "Attention"
    int conflits = 0;   // places with an exam that clashes with another one

    static Doublons Chercher(const Contexte& contexte, const ExamensMontres& emploi);
};
}
