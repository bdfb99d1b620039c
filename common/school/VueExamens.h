#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"
#include "common/sessions/Vue.h"

// What a class, a teacher, a room or a subject has among the exams of a week, as cells. A cell keeps the record of its first exam as it is
// stored; its three lines are for the eye only: joined, and in the language of the interface.
struct VueExamens
{
    const Contexte& contexte;
    const Vue& vue;
    const Grille& grille;

    // The exams of the view at each place, in the order of their classes; those whose subject was deleted come last.
    std::map<Position, std::vector<Examen>> Par_Place(const std::vector<Examen>& examens) const;

    // The cell of a row for the exams of one place; without any it has the hours of the row.
    Cellule Cellule_De(int rangee, const std::vector<Examen>& examens) const;

    // Replaces the cells and takes the marks off.
    void Afficher_Examens(const std::vector<Examen>& examens, Semaine& semaine) const;

private:
    QString Nommer(const QString& nom, Noms::Genre genre) const;
};
