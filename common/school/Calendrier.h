#pragma once

#include "common/run/Textes.h"
#include "common/sessions/Semaine.h"

#include <map>

// The weeks of a semester: dates of the shown week, holidays, the semester that holds a date.
namespace Calendrier
{
// A semester as table `Tranche` tells it.
struct Tranche
{
    int Ident = 0;
    QString Nom, Nom_Ar;
    QDate Debut, Fin;
    int Semestre = 0;   // number of that of which it is a part, when one was cut

    QString Nom_Montre(Langue langue) const;
    // The last day does not count: the next semester may begin on it.
    bool Contient(const QDate& date) const { return Debut <= date && date < Fin; }
    bool operator==(const Tranche&) const = default;
    bool Est_Ramadan() const;   // it lies within a semester, and is none: no mean counts it
};

std::vector<Tranche> Tranches(const Base& base);
QString Nom_Tranche(const Base& base, int numero, Langue langue);   // as it is shown; the number when there is none

// Number of the one period that a date belongs to, 0 for none: the innermost that holds it, both ends included. Ramadan takes its days
// out of the semester around it. A day that no period holds belongs to the one that ends in its week, or else begins in it; the school's
// first day tells where weeks begin. Of semesters that overlap, a chosen one keeps its days.
int Periode_De(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour, int choisie = 0);
// Number of the one to work in on a day: a semester runs until the next begins, as its exams follow it. Before the year the first; 1
// without any.
int Periode_Courante(const std::vector<Tranche>& tranches, const QDate& jour, int premier_jour, int choisie);
// Whether what is told of a semester takes in this date: its own days, and those that Ramadan took out of it.
bool Compte_Dans(const std::vector<Tranche>& tranches, int semestre, const QDate& date, int premier_jour);
// Number of the semester that Ramadan lies in; any other period's own.
int Semestre_Autour(const std::vector<Tranche>& tranches, int numero);
// Number of the semester of which the school tells that a period is a part; any other period's own.
int Semestre_Entier(const std::vector<Tranche>& tranches, int numero);
// Ramadan and the parts of a cut semester are one with it.
bool Meme_Semestre(const std::vector<Tranche>& tranches, int a, int b);
// Two periods, the first of which goes on when the second has begun: the end of a part was forgotten, or a Master has semesters beside a
// Licence's, which no figure allows for. Whole ones may share a few weeks: exams, or hours of their own.
std::optional<std::pair<Tranche, Tranche>> Parties_Melees(const std::vector<Tranche>& tranches);
// Number of the semester whose study plan a period follows. Ramadan has that of the semester around it, a part of a cut one has that one's;
// where the year is stored as single weeks, its first half has plan 1 and its second half plan 2.
int Semestre_Du_Plan(const std::vector<Tranche>& tranches, int numero);
// The periods of which a yearly figure is the mean, by number, each with its part of a semester: 1, or its share of the days of one that
// was cut: `Semestre` tells it, and the dates often do. Periods that follow from one day to the next are one semester where these then last
// equally long, give or take a tenth; elsewhere neighbours that together last no longer than the longest period, or a tenth more.
std::map<int, double> Semestres(const std::vector<Tranche>& tranches);
// How many times the school's typed weeks make a year: as often as it has terms, else twice. Of these weeks a term lasts half at least, and
// three quarters lie between its first day and the next one's; no two overlap. So exams, single weeks, a Master's semesters beside a
// Licence's and mostly the parts of a semester that was cut without a word are none.
int Periodes_De_L_Annee(const std::vector<Tranche>& tranches, int semaines);

// First day of the first shown week. A semester that starts on the day that the grid does not show begins with the next week.
QDate Premiere_Semaine(const QDate& debut, int premier_jour);

// Place of the semester of the week that begins on `semaine`: Ramadan in its weeks, the shown one when it has this week, else the first
// that has, else -1.
int Ajuster_Periode(const std::vector<Tranche>& tranches, int courante, const QDate& semaine, int premier_jour);

// Number of the week that holds a date in its semester: 1 for the first shown week, and on over the new year, through Ramadan and where the
// school has cut it. 0 outside every semester.
int Numero_Semaine(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour);
int Alternance(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour);   // 1 week A, 2 week B; 0 outside
// The same for each day of a dated week, 1 Monday to 7: a semester may begin in it, with its week A.
std::array<int, 8> Alternances(const std::vector<Tranche>& tranches, const Semaine& semaine, int premier_jour);

// The date of a day (1 Monday to 7) in the week that begins on `premier`: one that begins on a Wednesday has its Monday after its Saturday.
QDate Date_Du_Jour(const QDate& premier, int jour);

// Dates and holidays of the week that begins on `premier`. Each column takes the date of its own day.
void Afficher_Dates(const Base& base, const QDate& premier, Semaine& semaine);

// "14 septembre 2026" and "14 septembre".
QString Date_Longue(const QDate& date, Langue langue);
QString Date_Jour(const QDate& date, Langue langue);

// The large word that lies over a holiday.
QString Mot_Conge(Langue langue);
}
