#pragma once

#include "tools/import/Cible.h"

// Whose record each row of a list of pupils is: marks, absences and passwords hang on it.
namespace Import
{
// A pupil's whole name in one column goes on in "Prénom" where "Nom" has no room for it: marks sheets and report cards show both together.
void Partager_Les_Noms(const Cible& cible, Rangees& rangees, Liaisons& liaisons);

// Gives each row the card of its record, for by it the pupil gets back his marks, absences and password. He is known by his card and name,
// or by his name and class where the import numbers the cards, or has done so until now. Either may be written otherwise: a card without
// its first zeros or its end, a name with other accents, cut, or turned round. In doubt nobody gets the record. Throws Erreur when a
// spreadsheet has shortened a card.
void Garder_Les_Numeros(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons, bool remplacees);

// Records to be told of before the import: "12 : Trabelsi Amel", by the row of the source.
QStringList Nommer(const Cible& cible, const Rangees& rangees, const std::function<bool(const Rangee&)>& lesquelles);
// Those whose name a record of their class bears under another card. One of the two is wrong, or they are namesakes.
QStringList Sous_Une_Autre_Carte(const Base& base, const Cible& cible, Rangees rangees, Liaisons liaisons);
// Pupils without a card who bear the name of an earlier row of their class. 99 may be typed for their cards after the test.
QStringList Deja_Dans_La_Liste(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons);

// Once the rows have replaced the records: absences go with the pupil, under the name that he bears now.
void Suivre_Les_Absences(Base& base, const Cible& cible, const Rangees& rangees);
}
