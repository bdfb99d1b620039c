#pragma once

#include "common/sessions/Position.h"
#include "common/sessions/Vue.h"

#include <QStringList>

#include <vector>

// For which cell the entry dialog is opened, and what the timetable window's panel says at that moment.
struct DemandeSaisie
{
    Vue vue;
    std::optional<Position> position;   // nothing: the floating cell
    std::vector<Creneau> lignes;        // hours of the grid's rows
    bool Nouveau_Rattrapage = false;    // a session that becomes a make-up session where it stands

    bool Chk_Propos = false;              // proposals are shown and entered
    bool Chk_Dido = false;                // subjects come from the study plan
    QString Categorie_Courante;           // of the class shown last
    std::optional<QString> departement;   // only what belongs to this department …
    bool Chk_Neutre = false;              // … or to none

    Creneau Rangee() const
    {
        const size_t rangee = position ? size_t(position->rangee - 1) : 0;
        return rangee < lignes.size() ? lignes[rangee] : Creneau{480, 90};
    }
};
