#pragma once

#include "common/output/PageSemaine.h"
#include "timetable/printing/ChargeImprimee.h"
#include "timetable/window/EmploiMontre.h"

// What the page of a shown timetable says around its grid.
TextesPage Lire_Textes_Page(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge, const QDateTime& maintenant = QDateTime::currentDateTime());
