#pragma once

#include "common/school/Examens.h"

namespace Vodura
{
// How many exams of a week a teacher supervises: a quota for each grade, which follows from its due hours.

int Calculer_Nbr_Surveillances(double heures, double coefficient);

// A coefficient as it is typed, with a decimal point or comma. Nothing for what is no number from 0 to 100.
std::optional<double> Lire_Coefficient(const QString& texte);

// Gives the first 18 grades their quota, all or none; one without due hours keeps its own. Tells how many were given one.
int Appliquer_Coefficient(Base& base, double coefficient);

struct Surveillant
{
    QString nom;
    int compte = 0;   // supervisions given, less the quota: below 0, so many are still owed

    bool operator==(const Surveillant&) const = default;
};

// Every teacher, by name, with the supervisions that he has among these exams.
std::vector<Surveillant> Compter_Surveillances(const Base& base, const std::vector<Examen>& examens);

void Filtrer_Enseignants_Libres(std::vector<Surveillant>& surveillants);   // keeps those who still owe some
}
