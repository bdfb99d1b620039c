#pragma once

#include "common/run/Contexte.h"
#include "common/school/SeancePointee.h"

class QGridLayout;
class QWidget;

// Runs what stores the answer of a dialog, and gives whether it is stored.
using Enregistreur = std::function<bool(const std::function<void()>&)>;
inline Enregistreur Aussitot(Base& base)
{
    return [&base](const std::function<void()>& travail) { return base.Transaction(travail), true; };
}

// What the attendance dialogs say of their session, under the names that their captions have: date, hours, subject, place in the week.
// Fills the rows of a two-column grid from `rangee` on; gives the next free one.
int Poser_Entete(QGridLayout* grille, int rangee, const SeancePointee& seance, const Contexte& contexte);
