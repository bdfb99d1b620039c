#pragma once

#include "common/school/OccupationExamens.h"
#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// Who is taken on the days of the shown week. Unsaved edits count as stored.
class Occupation : public OccupationExamens
{
public:
    Occupation(const Contexte& contexte, const ExamensMontres& emploi)
        : OccupationExamens(
            contexte, {emploi.vue.tranche, emploi.Semn(), emploi.dates[emploi.Semn()], emploi.grille, emploi.semaine.Jour(Semaine::jours)}),
          brouillon(emploi.brouillon)
    {
        brouillon.Relire(contexte.base);
        Retenir(brouillon.Examens());
    }

private:
    Brouillon brouillon;   // the shown week, as other stations have left it by now
};
}
