#include "timetable/reports/PeriodeNotes.h"

#include "controls/windows/Intervalle.h"

PeriodeNotes PeriodeNotes::Periode_Notes(
    Etendue etendue, const QDate& semaine, const Calendrier::Tranche& tranche, int annee, const QDate& aujourdhui)
{
    const QDate fin_semaine = semaine.addDays(Semaine::jours - 1), fin_annee(annee + 1, 7, 15);
    switch (etendue) {
    case Une_Semaine: break;
    case Un_Mois: {
        const QDate jour = semaine <= aujourdhui && aujourdhui <= fin_semaine ? aujourdhui : semaine;
        return {Debut_Mois(jour), Fin_Mois(jour)};
    }
    case Un_Semestre: return {tranche.Debut, tranche.Fin};
    case Une_Annee: return {QDate(annee, 9, 1), fin_annee};
    case Tout_Temps: return {QDate(2000, 9, 1), std::max({QDate(2020, 7, 15), fin_annee, tranche.Fin, fin_semaine})};
    }
    return {semaine, fin_semaine};
}

QString PeriodeNotes::Montrer(const QDate& date, Langue langue)
{
    return date.toString("dd ") + Calendrier::Date_Longue(date, langue).section(' ', 1);
}
