#pragma once

#include "common/run/Textes.h"
#include "common/sessions/Semaine.h"

// The weeks of a semester: dates of the shown week, holidays, the semester that holds a date.
namespace Calendrier
{
// A semester as table `Tranche` tells it.
struct Tranche
{
    int Ident = 0;
    QString Nom, Nom_Ar;
    QDate Debut, Fin;

    // First and last day do not count.
    bool Contient(const QDate& date) const { return Debut < date && date < Fin; }
};

std::vector<Tranche> Tranches(const Base& base);

// First day of the first shown week. A semester that starts on a Sunday shows the week that follows, when weeks start on Monday.
QDate Premiere_Semaine(const QDate& debut, int premier_jour);

// Place of the semester that holds the date: the shown one when it does, else the first, else -1.
int Ajuster_Periode(const std::vector<Tranche>& tranches, int courante, const QDate& date);

// Number of a week within its semester, from 1. Weeks count from Sunday to Sunday, over the new year too.
int Numero_Semaine(const QDate& semaine, const QDate& debut);

// Dates and holidays of the six days from `lundi` on.
void Afficher_Dates(const Base& base, const QDate& premier, Semaine& semaine);

// "14 septembre 2026" and "14 septembre"; months are French, in Arabic Arabic.
QString Date_Longue(const QDate& date, Langue langue);
QString Date_Jour(const QDate& date, Langue langue);

// The large word that lies over a holiday.
QString Mot_Conge(Langue langue);
}
