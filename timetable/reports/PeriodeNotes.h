#pragma once

#include "common/school/Calendrier.h"

// The days that a report on absences covers. Both ends belong to it.
struct PeriodeNotes
{
    enum Etendue { Une_Semaine, Un_Mois, Un_Semestre, Une_Annee, Tout_Temps };

    // `semaine` is the first day of the shown week, `annee` the first year of the school year. The month is today's while the shown week
    // has today, else that in which it begins.
    static PeriodeNotes Periode_Notes(Etendue etendue, const QDate& semaine, const Calendrier::Tranche& tranche, int annee,
        const QDate& aujourdhui = QDate::currentDate());

    static QString Montrer(const QDate& date, Langue langue);   // "01 novembre 2008"

    QDate premier, dernier;
};
