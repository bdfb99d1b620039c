#pragma once

#include "common/school/LegendesFiche.h"

// Brings a timetable file of any older version to the current layout.
namespace MiseAJour
{
// All or nothing: on an Erreur the file is as it was. The safety copy is made first, the version noted last. Can be repeated.
// Gives what could not be settled and waits for the user, one sentence each.
QStringList Mettre_A_Jour_Base(Base& base, const LegendesFiche& legendes = {});
}
