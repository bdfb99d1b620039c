#pragma once

#include "platform/Classeur.h"
#include "timetable/printing/TextesPage.h"

// A week as a workbook of one sheet, filled from the template Emploi_Excel, or Emploi_Excelh when time runs across. Like the
// printed page it is a function of values; the context tells language and format of the template. Throws Erreur.
Classeur Exporter_Emploi_Excel(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge = {});
