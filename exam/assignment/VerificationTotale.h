#pragma once

#include "common/run/Contexte.h"

namespace Vodura
{
// What is wrong in the weekly timetable, as the lines of a report: unknown and missing names of every semester, then the rooms and
// teachers that several classes have at one place of this one. No exam is looked at. A look-up that fails is an Erreur.
QStringList Verification_Totale(
    Contexte& contexte, int tranche, const QStringList& salles, const QStringList& enseignants, int seances_du_samedi);
}
