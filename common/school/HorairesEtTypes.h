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

// Where the next row stands when nobody has told its hours: at the end of the last one, or where the afternoon begins, if it would run into
// that.
Creneau Rangee_Suivante(const Creneau& derniere, const std::optional<int>& apres_midi, int duree);

// The scheme of a semester: its own up to the sixth, then the first.
int Horaire_Du_Semestre(int tranche);

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}
