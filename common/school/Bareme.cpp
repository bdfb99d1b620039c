#include "common/school/Bareme.h"

#include <cmath>

namespace
{
size_t Rang(int type)
{
    return type < 0 || type > TypesSeance::nombre ? 0 : size_t(type);
}
}

Bareme::Bareme(const FicheGrade& grade, const TypesSeance& types)
    : facteurs(grade.Vers == "0" ? Repartition{1, 1, 1} : Repartition::Lire_Avec_Tiers(grade.Conversion))
{
    for (int type = 1; type <= TypesSeance::nombre; ++type) {
        conversions[Rang(type)] = Repartition::Lire_Avec_Tiers(grade.Types[Rang(type)]);
        coefficients[Rang(type)] = types[type].coefficient;
    }
}

Repartition Bareme::Conversion(int type) const
{
    return conversions[Rang(type)];
}

Repartition Bareme::Equivalent(int type) const
{
    return Conversion(type) * coefficients[Rang(type)];
}

Repartition Bareme::Equivalent(const HeuresType& heures) const
{
    Repartition somme;
    for (int type = 1; type <= TypesSeance::nombre; ++type)
        somme = somme + Equivalent(type) * heures[Rang(type)];
    return somme;
}

Repartition Bareme::En_Unites(const Repartition& heures) const
{
    return {heures.C * facteurs.C, heures.TD * facteurs.TD, heures.TP * facteurs.TP};
}

double Heures_Methode(int minutes, int unite)
{
    const double heures = double(minutes) / (unite <= 0 ? 60 : unite);
    return heures >= 4.25 ? heures : std::max(1.0, std::floor(heures * 2 + 0.5) / 2);
}
