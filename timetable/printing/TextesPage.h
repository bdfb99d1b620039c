#pragma once

#include "common/output/PageSemaine.h"
#include "timetable/printing/ChargeImprimee.h"
#include "timetable/window/EmploiMontre.h"

// How the box of loads calls period 1 or 2: by its own name where the year has more than these two, else as `defaut` says.
QString Nom_Periode_Chargee(const EmploiMontre& emploi, int numero, Langue langue, const QString& defaut);

// What the page of a shown timetable says around its grid.
TextesPage Lire_Textes_Page(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge, const QDateTime& maintenant = QDateTime::currentDateTime());
// The page itself.
Page Imprimer_Emploi(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge = {});
