#pragma once

#include "platform/Base.h"
#include "platform/Reglages.h"

// Where the suite runs, and where its databases are.
namespace Installation
{
// On a network share others work with the same file: users log in, and what they may do is restricted.
bool Est_Locale(const QString& dossier);

// Whether a timetable is that of the program folder, "Brox.mdb", under whatever name it was reached.
bool Est_Sien(const QString& emploi);

// Defines the source of the interface texts, and that of the timetable file of the program folder: on the first run, or
// `a_nouveau`. Writes only what differs. Throws Erreur when that cannot be written.
void Definir_Sources(Reglages& reglages, bool a_nouveau = false);

// The timetable file of a data source. While the first run could define none, that of the program folder answers to its usual name.
Base Ouvrir_Source(const Reglages& reglages, const QString& source);
}
