#include "common/school/Bareme.h"

namespace
{
size_t Rang(int type)
{
    return type < 0 || type > TypesSeance::nombre ? 0 : size_t(type);
}
}

Bareme::Bareme(const FicheGrade& grade, const TypesSeance& types, Repartition (*lire)(const QString&))
    : facteurs(lire(grade.Conversion)), convertit(grade.Vers != "0")
{
    for (int type = 1; type <= TypesSeance::nombre; ++type) {
        conversions[Rang(type)] = lire(grade.Types[Rang(type)]);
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
    return convertit ? Repartition{heures.C * facteurs.C, heures.TD * facteurs.TD, heures.TP * facteurs.TP} : heures;
}
