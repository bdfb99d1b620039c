#pragma once

#include "common/sessions/TypesSeance.h"

// The hours of the session rows.

struct Horaire
{
    QString debut, fin;   // "08h30"
    bool operator==(const Horaire&) const = default;
};

// A row of sessions gets other hours.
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

// The stored sessions of the semesters with this scheme that begin with one of these rows, and their move to its new hours. One that was as
// long as its row stays so.
int Compter_Decalees(const Base& base, int horaire, const std::vector<Decalage>& decalages);
void Decaler(Base& base, int horaire, const std::vector<Decalage>& decalages);

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}
