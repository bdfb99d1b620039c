#pragma once

#include "timetable/loads/Charges.h"

// The table `Charges`, one row a teacher, from which the report program and other timetable files read the loads.
namespace TableCharges
{
inline constexpr int tranches_gardees = 3;   // later semesters have no columns

// Values by the name of their column.
using Rangee = std::map<QString, QVariant>;

// The loads of the semesters that were computed; due load, overtime and fee are those of `tranche`.
Rangee Composer(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche);

// All or nothing, of rows for the same semesters. With `vider`, they are all that the table holds afterwards.
void Enregistrer_Charges(Base& base, const std::vector<Rangee>& rangees, bool vider);
}
