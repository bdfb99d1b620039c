#pragma once

#include "common/school/Annuaire.h"
#include "common/sessions/Semestre.h"
#include "common/sessions/TypesSeance.h"

// Whether a teacher's weekly hours exceed what the grade owes, from the stored sessions: the warning of the entry dialogs.
// It counts sessions, not their lengths; what is paid is counted in timetable/loads.
class ChargeEnseignant
{
public:
    enum Depassement { Aucun, Semestriel, Annuel };

    // `annee` holds every semester of the school year.
    ChargeEnseignant(const Annuaire& annuaire, TypesSeance types, std::vector<std::shared_ptr<const Semestre>> annee);
    // For a program that holds no semester: the file is asked for the sessions of each teacher. The year has `tranches` semesters.
    ChargeEnseignant(const Annuaire& annuaire, TypesSeance types, const Base& base, int tranches);

    // The year's average is looked at first, then the semester. A teacher without a record or grade is never over it.
    Depassement Depasse_Charge(const QString& enseignant, int tranche) const;

private:
    const Annuaire& annuaire;
    TypesSeance types;
    int tranches;
    std::function<std::multimap<int, Seine>(const QString& enseignant)> Seances_De;   // by semester
};
