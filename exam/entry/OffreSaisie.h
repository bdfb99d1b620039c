#pragma once

#include "common/school/ChargeEnseignant.h"
#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// What the entry dialog offers for one cell. Exams that are not saved yet keep their people and room as stored ones do.
class OffreSaisie
{
public:
    // The boxes "Annuel" and "S. Communes".
    struct Options
    {
        bool annuel = false, commune = false;
    };

    struct Listes
    {
        QStringList matieres, enseignants, salles, classes;
        std::optional<int> Nb, NS;   // supervisors and rooms that no exam takes; not counted for a shared exam
    };

    // `place`: nothing for the floating cell. `RefEns`: teachers who refuse that row of the weekly timetable are left out.
    OffreSaisie(Contexte& contexte, const ExamensMontres& emploi, const std::optional<Position>& place, bool RefEns);

    // For an exam at these hours. A shared one may have any subject, and supervisors and rooms that are taken.
    Listes Remplir_Listes(const Options& options, const Creneau& horaire) const;
    QStringList Matieres_De(const QString& classe, const Options& options) const;
    QString Responsables_De(const QString& matiere, const QString& classe, const Options& options) const;
    QStringList Classes_Seance() const;   // those that have an exam at this place

    ChargeEnseignant::Depassement Charge_Depassee(const QString& enseignant) const;

private:
    Contexte& contexte;
    const ExamensMontres& emploi;
    const Position place;
    const bool RefEns;
};
}
