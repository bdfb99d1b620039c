#pragma once

#include "common/school/Etablissement.h"
#include "common/school/Examens.h"
#include "common/sessions/Vue.h"

namespace Vodura
{
// What the boxes of the entry dialog hold, and the way between them and an exam.
struct Saisie
{
    static constexpr int duree_minimum = 60, duree_maximum = 24 * 60;

    QString classe, matiere, responsables;
    std::array<QString, 3> surveillants;
    std::array<QString, Examen::salles> salles;
    QString duree, debut;   // as typed
    bool commune = false;
    int type = 0;
    int minimum = duree_minimum;   // less in a cell whose exam, or whose session, is shorter

    // Of the exam that a cell holds, or of an empty cell. `rangee` are the cell's usual hours.
    static Saisie Charger_Seance(const Vue& vue, const Seine& seine, const Creneau& rangee);
    // The cell's exam with what this view lets the user change: in that of a teacher its supervisors and further rooms stay, in that of
    // a room all its rooms. Without a class it keeps its own.
    Seine Construire_Seine(const Vue& vue, const Seine& ancienne) const;

    std::optional<Creneau> Horaire() const;   // nothing while one of the two boxes holds none

    // A class, a supervisor or a room was chosen, beyond the one that the view shows, and no subject: none of it would be kept.
    bool Manque_De_Matiere(const Vue& vue) const;
    bool Duree_Valable() const;
    bool Debut_Valable() const;                              // a time of day, from which the exam ends on the same day
    static int Duree_Apres(const QString& duree, int pas);   // the arrows: ten minutes a step, from 0 to 480
};
}
