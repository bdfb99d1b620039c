#pragma once

#include "common/sessions/TypesSeance.h"

// The hours of the session rows.

struct Horaire
{
    QString debut, fin;   // "08h30"
    bool operator==(const Horaire&) const = default;
};

namespace Seances
{
// Hours of scheme 1 ("Lundi") to 6 ("Samedi"). A row that is not stored keeps what `horaires` held.
void Lire_Horaires(const Base& base, int jour, std::vector<Horaire>& horaires);
void Enregistrer_Horaires(Base& base, int jour, const std::vector<Horaire>& horaires);

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}
