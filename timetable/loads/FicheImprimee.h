#pragma once

#include "common/run/Contexte.h"
#include "common/school/Titres.h"

// What the documents tell of a teacher besides his loads. An invalid value stands for NULL: the template keeps its own text there.
struct FicheImprimee
{
    Titres titres;   // as over his week
    QVariant Departement, Grade, Cin, Tel, Email, Banque, Agence, RIB;
    std::array<QVariant, 3> taux;   // his own, for an hour of lecture, tutorial and practical

    static FicheImprimee Lire(const Contexte& contexte, const QString& enseignant);   // an Erreur when he has no record
};
