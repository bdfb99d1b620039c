#pragma once

#include "timetable/printing/TextesPage.h"

// A week on one landscape sheet. It is a function of these values alone: no window takes part, and nothing is changed.
// With `libelles`, subjects stand under their long labels.
Page Imprimer_Emploi(
    const TextesPage& textes, const Grille& grille, const Semaine& semaine, const MiseEnPage& mise, const Libelles* libelles);

// The same for what a window shows.
Page Imprimer_Emploi(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge = {});
