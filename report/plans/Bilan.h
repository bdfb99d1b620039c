#pragma once

#include "report/lists/Options.h"
#include "report/lists/Rangees.h"

// The sessions that each student of a class has missed, by subject, and who has missed too many.
namespace Rapports
{
struct ChoixBilan
{
    QString classe = {};
    std::optional<Periode> periode = {};   // of the absences; without one, the chosen semester
    int Nbr_Semaines2 = 14;
    double Taux_PM2 = 20;         // while it differs from the setting Taux_PM: a number of sessions that bars from a subject
    bool Noms_Matieres = false;   // "Normal": remarks name the subject, not its column
};

struct Bilan
{
    Rangees rangees;              // `TabBilan2`; its figures are hours or sessions, as the setting MethodeH says
    QStringList Matieres_Bilan;   // of the columns M0, M1 …
    QString Note_Rapport;         // their legend
};

Bilan Bilan_Etudiants(const Contexte& contexte, const Generales& generales, const ChoixBilan& choix);
}
