#pragma once

#include "common/school/Horaires.h"

#include <map>

// The semester "Ramadan": a copy of another one's sessions with other starts, lengths and hours.
namespace Ramadan
{
struct Periode
{
    QDate debut, fin;
};
std::optional<Periode> Chercher(const Base& base);

// The semester to copy at first: the current one, or the first when that is gone, as Ramadan itself is after its removal.
int Source_Proposee(const Base& base, int courante);

// Each value once, in the order in which the semester's sessions were stored.
QStringList Charger_Durees(const Base& base, int tranche);
QStringList Charger_Debuts(const Base& base, int tranche);
// Those of its rows. What it lacks comes from the first semester.
std::vector<Horaire> Charger_Horaires_Defaut(const Base& base, int tranche);

struct Demande
{
    Periode periode;
    int source = 1;
    std::map<int, int> durees = {};           // old and new minutes; what is not told is copied as it is
    std::map<QString, QString> debuts = {};   // "08:30"
    std::vector<Horaire> horaires = {};
};

// Only so many semesters have hours of their own; later ones are shown with those of the first.
inline constexpr int tranches_a_horaires = 6;

// All or nothing. Gives the number of the new semester. Throws Erreur.
int Construire(Base& base, const Demande& demande);
int Compter_Seances(const Base& base);   // of Ramadan
// With its sessions, after a safety copy of the file. Its hours stay.
void Detruire(Base& base);
}
