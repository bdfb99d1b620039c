#pragma once

#include "report/loads/Absences.h"

// How much of their planned hours teachers have really given, by class and subject.
namespace Rapports
{
struct Realisation
{
    Rangees rangees;            // `chargeu3`, with two columns for each semester that lies wholly in the period
    QStringList Entetes_Taux;   // the headings of those: "S1 Prévu", "S1 Réalisé"
    QString Note_Rapport;       // why there are no rows
};

// The planned hours are those of the stored week, to the minute: rounding and weights belong to pay. Nothing when it was stopped.
std::optional<Realisation> Calculer_Taux_Realisation(
    const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi = {});
}
