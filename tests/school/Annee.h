#pragma once

#include "platform/Base.h"

// Lets a filled school live through its semesters, day by day: about one session in thirty is missed, two thirds of these are
// made up a week later at 17:00, the teachers of the others are marked present, and now and then a student is away.
// It takes the place of the absences that the school had. The same school always lives the same year.
void Vivre_Une_Annee(Base& base);
