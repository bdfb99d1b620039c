#pragma once

#include "controls/week/GrilleSemaine.h"
#include "timetable/styles/StyleFenetre.h"
#include "timetable/window/Affichage.h"
#include "timetable/window/EmploiMontre.h"

// How a grid is drawn for a view: the user's preferences, the hours and the screen taken together.
Disposition Disposer_Vue(Contexte& contexte, const Affichage& affichage, const StyleFenetre& style, EmploiMontre& emploi, const Vue& vue,
    const QSize& ecran, int cadre, bool agrandie);

// What the preferences say of the filling of a week.
OptionsVue Options_Vue(const Contexte& contexte, const Affichage& affichage);
