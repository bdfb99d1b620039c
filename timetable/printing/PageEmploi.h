#pragma once

#include "timetable/printing/TextesPage.h"

// The page of what a window shows.
Page Imprimer_Emploi(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge = {});
