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
    ChargeEnseignant(const Annuaire& annuaire, TypesSeance types, std::vector<std::shared_ptr<const Semestre>> annee)
        : annuaire(annuaire), types(std::move(types)), annee(std::move(annee))
    {
    }

    // The year's average is looked at first, then the semester. A teacher without a record or grade is never over it.
    Depassement Depasse_Charge(const QString& enseignant, int tranche) const;

private:
    const Annuaire& annuaire;
    TypesSeance types;
    std::vector<std::shared_ptr<const Semestre>> annee;
};

// Whether a teacher has this group of a session, however his name was typed there.
bool Enseigne(const Seine& seine, int bloc, const QString& enseignant);

// The other warning of these dialogs: the teacher has a record, and it lacks his title, his grade or his status.
bool Fiche_Incomplete(const Annuaire& annuaire, const QString& enseignant);
QString Dire_Manques(const Textes& textes, const Annuaire& annuaire, const QString& enseignant);   // "" when it is complete
