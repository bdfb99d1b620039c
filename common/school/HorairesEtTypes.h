#pragma once

#include "common/sessions/TypesSeance.h"

// The hours of the session rows.

struct Horaire
{
    QString debut, fin;   // "08h30"
    bool operator==(const Horaire&) const = default;
};

// The hours that a row of sessions had, and those that it gets.
struct Decalage
{
    int rangee = 0;
    Creneau avant, apres;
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

// All rows that have hours before and after; none, when they are the same.
std::vector<Decalage> Comparer(const std::vector<Horaire>& avant, const std::vector<Horaire>& apres);

// The stored sessions of a semester follow their rows to other hours. Who had a whole row, or several, has them still, and nobody reaches
// into the row after his own: two that did not meet don't meet afterwards. One that begins at an hour of its own keeps it.
enum Suivantes { Lecons, Et_Rattrapages };   // the make-up sessions of coming days, too
void Decaler(Base& base, int tranche, const std::vector<Decalage>& rangees, Suivantes suivantes = Lecons);
struct Decalees
{
    int suivent = 0, restent = 0;
};
Decalees Compter_Decalees(const Base& base, int tranche, const std::vector<Decalage>& rangees);   // make-up sessions included

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}
