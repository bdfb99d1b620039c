#include "common/school/PeriodeMontree.h"

#include "platform/Nombres.h"

PeriodeMontree PeriodeMontree::Lire(const Base& base, const Calendrier::Tranche& tranche, std::optional<SemaineExamen> semaine)
{
    if (!semaine)
        return {tranche, {}, tranche.Debut, tranche.Fin};
    const QDate premier = Examens::Charger_Dates_Examen(base, tranche)[*semaine];
    return {tranche, semaine, premier, premier.addDays(5)};
}

Creneau PeriodeMontree::Horaire(const Seine& seine, const Position& position)
{
    const int debut = Minutes(seine[Seine::Debut]).value_or((7 + position.rangee) * 60), duree = Nombres::Entier(seine[Seine::Duree]);
    return {debut, std::min(duree > 0 ? duree : 90, Creneau::minuit - debut)};
}

const std::vector<Examen>& ExamensLus::De(const Base& base, const PeriodeMontree& periode)
{
    const std::pair voulue{periode.tranche.Ident, periode.Semn};
    if (std::exchange(semaine, voulue) != voulue)
        examens.Oublier();
    return examens.Lire(base, {"EXAMEN"}, [&] { return Examens::Lire(base, periode.tranche.Ident, periode.Semn.value()); });
}
