#pragma once

#include "tests/Banc.h"
#include "timetable/editing/Edition.h"
#include "timetable/proposals/Propositions.h"

// A workstation in the study-plan mode, on the hours of its file.
struct PostePlan
{
    explicit PostePlan(Contexte& contexte) : contexte(contexte)
    {
        emploi.Choisir_Tranche(0);
        emploi.vue.Chk_Dido = true;
    }

    PlanDido Montrer(Vue::Genre genre, const QString& nom)
    {
        emploi.vue.genre = genre;
        emploi.vue.nom = nom;
        emploi.Afficher_Emploi({});
        return Propositions::Concerne(emploi) ? propositions.Proposer(emploi) : PlanDido();
    }

    Contexte& contexte;
    EmploiMontre emploi{contexte, false};
    Conflits conflits{contexte};
    Propositions propositions{contexte, conflits};
    Edition edition{contexte, conflits, emploi.vue, emploi.grille, emploi.semaine};
};
