#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"
#include "common/sessions/AxeTemps.h"
#include "common/sessions/TypesSeance.h"
#include "common/sessions/Vue.h"

namespace Vodura
{
// The session type that is stored with a subject, 0 for none; nothing for a subject without a record.
std::optional<int> Type_Matiere(const Base& base, const QString& matiere);

// What a class, a teacher or a room has among the exams of a week, as cells. A cell keeps the record of its first exam as it is stored;
// its three lines are for the eye only: joined, and in the language of the interface.
struct VueExamens
{
    const Contexte& contexte;
    const Vue& vue;
    const Grille& grille;
    const TypesSeance& types;

    // The exams of the view at each place, in the order of their classes; those whose subject was deleted come last.
    std::map<Position, std::vector<Examen>> Par_Place(const std::vector<Examen>& examens) const;

    // The cell of a row for the exams of one place; without any it has the hours of the row.
    Cellule Cellule_De(int rangee, const std::vector<Examen>& examens) const;

    // Replaces the cells and takes the marks off.
    void Afficher_Examens(const std::vector<Examen>& examens, Semaine& semaine) const;

private:
    bool Concerne(const Examen& examen) const;
    void Afficher_Examen_Classe(const Examen& examen, Cellule& cellule) const;
    void Afficher_Examen_Enseignant(const std::vector<Examen>& examens, Cellule& cellule) const;
    void Afficher_Examen_Salle(const std::vector<Examen>& examens, Cellule& cellule) const;
    QString Texte_Enseignants(const Examen& examen) const;
    QString Texte_Classes(const std::vector<Examen>& examens) const;
    QString Joindre(const QStringList& noms, Noms::Genre genre) const;
};
}
