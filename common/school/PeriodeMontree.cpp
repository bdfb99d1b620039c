#include "common/school/PeriodeMontree.h"

#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "platform/Nombres.h"

#include <algorithm>

PeriodeMontree PeriodeMontree::Lire(const Contexte& contexte, const Calendrier::Tranche& tranche, std::optional<SemaineExamen> semaine)
{
    const Base& base = contexte.base;
    const int premier_jour = contexte.etablissement.Premier_Jour;
    if (!semaine)
        return {tranche, {}, tranche.Debut, tranche.Fin, Horaires::Premiere_Colonne(premier_jour)};
    const QDate premier = Examens::Charger_Dates_Examen(base, tranche)[*semaine];
    Semaine jours;
    jours.Premier = Examens::Premiere_Colonne(base, tranche.Ident, *semaine, premier_jour);
    Calendrier::Afficher_Dates(base, premier, jours);
    return {tranche, semaine, premier, std::ranges::max(jours.dates), jours.Premier};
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
    return examens.Lire(base, {"EXAMEN"}, [&] {
        std::vector<Examen> lus = Examens::Lire(base, periode.tranche.Ident, periode.Semn.value());
        std::erase_if(lus, [](const Examen& examen) { return examen.seine.Vide(); });   // nobody sits one whose subject was deleted
        return lus;
    });
}
