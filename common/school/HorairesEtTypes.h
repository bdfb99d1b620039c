#pragma once

#include "common/sessions/TypesSeance.h"

// The ten session types and the hours of the session rows, as the parameters window edits them.

struct Horaire
{
    QString debut, fin;   // "08h30"
};

namespace Seances
{
// Types 1 to 10 in order. Rows after the tenth stay as they are.
void Enregistrer_Types_Seances(Base& base, const std::vector<TypeSeance>& types);

// Hours of scheme 1 ("Lundi") to 6 ("Samedi"). A row that is not stored keeps what `horaires` held.
void Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires);
void Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires);

bool Verifier_Heure(const QString& texte);   // "08h30", with a small h as third character
}
