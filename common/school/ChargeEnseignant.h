#pragma once

#include "common/run/Contexte.h"
#include "common/school/Bareme.h"
#include "common/school/CalculCharges.h"
#include "common/sessions/Semestre.h"
#include "common/sessions/TypesSeance.h"

// Whether a teacher's weekly load exceeds what the grade owes, from the stored sessions: the warning of the entry dialogs. It counts
// them as the office has chosen to; work beside the timetable and fees belong to timetable/loads.
class ChargeEnseignant
{
public:
    enum Depassement { Aucun, Semestriel, Annuel };

    ChargeEnseignant(Contexte& contexte, TypesSeance types);

    // The year's average is looked at first, then the semester. A teacher without a record or grade is never over it.
    Depassement Depasse_Charge(const QString& enseignant, int tranche) const;

private:
    HeuresType Compter(const Semestre& semestre, const QString& enseignant) const;

    const Annuaire& annuaire;
    const TypesSeance types;
    const CalculCharges calcul;
    const int unite;                                                         // minutes that count for one
    std::vector<std::pair<std::shared_ptr<const Semestre>, double>> annee;   // every semester of it, with its part: Calendrier::Semestres
};

// The other warning of these dialogs: the teacher has a record, and it lacks his title, his grade or his status.
bool Fiche_Incomplete(const Annuaire& annuaire, const QString& enseignant);
QString Dire_Manques(const Contexte& contexte, const QString& enseignant);   // "" when it is complete
