#pragma once

#include "common/run/Contexte.h"
#include "timetable/reports/PeriodeNotes.h"

// The two summaries of a week, row by row: how many teachers were there, and how many students were not.
// Of the `Semaine` they take the days, their dates and the number of rows; the period only stands in their title.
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

    double Taux_Abs() const;    // the teachers who were there, per cent
    double Taux_Sean() const;   // the sessions that were held, per cent
};

// The sessions of week B are planned in an even week only.
std::vector<Taux> Compter_Presences(const Base& base, const Semestre& semestre, const Semaine& semaine, bool semaine_paire);
QStringList Rapport_Presences(const Textes& textes, const PeriodeNotes& periode, const std::vector<Taux>& taux);
// Into `Taux_Abs_Ens`, in place of earlier figures of these days.
void Enregistrer_Taux(Base& base, const std::vector<Taux>& taux);

// For each category of classes: its name, its students, and a line for each row with the absences of the six days.
QStringList Bilan_Absences_Etudiants(const Contexte& contexte, const PeriodeNotes& periode, int tranche, const Semaine& semaine);
}
