#pragma once

#include "common/school/Annuaire.h"
#include "common/sessions/TypesSeance.h"

inline constexpr double part_retenue = 0.15;   // of a fee, withheld as tax; the template of the fee memo has it too

// What a teacher gives in a week, by type of session; 0 is that of sessions without a type.
using HeuresType = std::array<double, TypesSeance::nombre + 1>;

inline Repartition operator+(const Repartition& a, const Repartition& b)
{
    return {a.C + b.C, a.TD + b.TD, a.TP + b.TP};
}
inline Repartition operator*(const Repartition& heures, double fois)
{
    return {heures.C * fois, heures.TD * fois, heures.TP * fois};
}
inline Repartition operator/(const Repartition& heures, double parts)
{
    return {heures.C / parts, heures.TD / parts, heures.TP / parts};
}

// What a session counts for, in units of `unite` minutes (hours when that is not told): by halves from 1 to 4, beyond that exactly.
double Heures_Methode(int minutes, int unite);

// How a grade weighs teaching: types of session become hours of lecture, tutorial and practical, and these become units of
// its due load. The warning of the entry dialog and the loads that are paid both go through it.
class Bareme
{
public:
    Bareme() = default;   // without a grade nothing weighs
    Bareme(const FicheGrade& grade, const TypesSeance& types);

    Repartition Conversion(int type) const;   // of one hour of a type, before the type's coefficient
    Repartition Equivalent(int type) const;   // … and after it
    Repartition Equivalent(const HeuresType& heures) const;
    Repartition En_Unites(const Repartition& heures) const;   // of the due load

    Repartition facteurs;   // units of the due load in an hour; 1 where that load has no kind of its own

private:
    std::array<Repartition, TypesSeance::nombre + 1> conversions;
    HeuresType coefficients{};
};
