#pragma once

#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// What is wrong, as the lines of a report. In the weekly timetable: unknown and missing names of every semester, then the rooms and
// teachers that several classes have at one place of the shown one. In its four exam weeks: whoever has two exams at once.
// A look-up that fails is an Erreur.
QStringList Verification_Totale(
    Contexte& contexte, const ExamensMontres& emploi, const QStringList& salles, const QStringList& enseignants);
}
