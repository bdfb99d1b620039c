#pragma once

#include "tools/import/Cible.h"

// Whose record each row of a list of pupils is: marks, absences and passwords hang on it.
namespace Import
{
// A pupil's whole name in one column goes on in "Prénom" where "Nom" has no room for it: marks sheets and report cards show both together.
void Partager_Les_Noms(const Cible& cible, Rangees& rangees, Liaisons& liaisons);

// Pupils whose cards the import only numbers are known by name, first name and class, and keep their number; so do those whose cards
// have lost their first zeros in a spreadsheet. Nobody gets that of another: absences, marks and passwords come back by it.
// Throws Erreur when a spreadsheet has shortened a card.
void Garder_Les_Numeros(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons, bool remplacees);

// Absences go with the pupil once the rows have replaced the old records.
void Suivre_Les_Absences(Base& base, const Cible& cible, const Rangees& anciennes);
}
