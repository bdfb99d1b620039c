#pragma once

#include "common/school/Listes.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/Vue.h"

// For which cell the entry dialog is opened, and what the timetable window's panel says at that moment.
struct DemandeSaisie
{
    Vue vue = {};
    std::optional<Position> position = {};   // nothing: the floating cell
    Grille grille = {};
    bool Nouveau_Rattrapage = false;   // a session that becomes a make-up session where it stands
    QString Categorie_Courante = {};   // of the class shown last: subjects of its study plan
    Listes::Filtre filtre = {};        // its department
};
