#pragma once

#include "common/run/Contexte.h"
#include "common/school/Pointages.h"
#include "common/sessions/Semestre.h"
#include "timetable/reports/PeriodeNotes.h"

// The two summaries of a week, row by row: how many teachers were there, and how many students were not.
// Of the `Semaine` they take the days, their dates and the number of rows.
namespace Bilans
{
inline constexpr int lignes_de_tete = 4;

// One row of one day, over all classes. What is held in one room counts once.
struct Taux
{
    QDate jour;
    Position place;
    int Nb_Ens = 0, Ens_Abs = 0;
    int Nb_Sean = 0, Sean_Ass = 0;   // sessions that were planned, and held

    double Taux_Abs() const;    // the teachers who were there, per cent; 100 where nobody was due
    double Taux_Sean() const;   // the sessions that were held, per cent
};

QString Titre(const Textes& textes, bool presences, const Semaine& semaine);
// `alternances`: which sessions each day has, those of week A (1) or B (2). `non_tenues` tell of sessions, not of their teachers.
std::vector<Taux> Compter_Presences(const Base& base, const Semestre& semestre, const Semaine& semaine,
    const std::array<int, 8>& alternances, const std::vector<SeanceNonTenue>& non_tenues = {});
QStringList Rapport_Presences(const Textes& textes, const Semaine& semaine, const std::vector<Taux>& taux);
// Into `Taux_Abs_Ens`, in place of earlier figures of these days.
void Enregistrer_Taux(Base& base, const std::vector<Taux>& taux);

// For each category of classes: its name, its students, and a line for each row with the absences of the six days.
// A class that did not come counts with all its students.
QStringList Bilan_Absences_Etudiants(const Contexte& contexte, const Semaine& semaine);
}
