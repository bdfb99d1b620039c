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

// The scheme of a semester: its own up to the sixth, then the first.
int Horaire_Du_Semestre(int tranche);

// The rows that have other hours in `apres`.
std::vector<Decalage> Comparer(const std::vector<Horaire>& avant, const std::vector<Horaire>& apres);

// The stored sessions of a semester that begin with one of these rows, and their move to its new hours. One that was as long as its row
// stays so.
int Compter_Decalees(const Base& base, int tranche, const std::vector<Decalage>& decalages);
void Decaler(Base& base, int tranche, const std::vector<Decalage>& decalages);

QString Heure_Ecrite(const QString& tapee);   // "8:30" becomes "08h30"; what is no time stays as it is
}
