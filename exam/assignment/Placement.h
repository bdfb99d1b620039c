#pragma once

#include "common/school/BilanPlacement.h"
#include "exam/assignment/Quotas.h"
#include "exam/editing/Occupation.h"

namespace Vodura
{
// Subjects, supervisors and rooms for the shown week. Every act walks its places day by day and leaves what it changes as pending
// writes: nothing is stored here, and the cells are still to be filled again. Nobody and nothing is brought into two exams at once.
class Placement
{
public:
    Placement(const Contexte& contexte, ExamensMontres& emploi) : contexte(contexte), base(contexte.base), emploi(emploi) {}

    // Subjects are for the class view alone. `annuel`: what the class is taught in any semester.
    // Those that have no exam yet, in both weeks that count together; in a second sitting, in this one.
    QStringList Lister_Matieres(bool annuel, bool seconde_session = false) const;
    // One for each free place, none on a holiday. Those that are not placed stay in the list. The remarks name who is called twice.
    BilanPlacement Placer_Matieres(QStringList& matieres, bool annuel);
    // The exams go. Their hours, rooms and supervisors wait for the next subjects that are placed there, until Oublier.
    int Effacer_Matieres();
    void Oublier() { effaces.clear(); }

    // From `premier` on, each teacher takes the earliest exams without a first supervisor, as many as he owes and two a day at most, but
    // none in a session that he refuses.
    BilanPlacement Affecter_Surveillants(std::vector<Surveillant>& surveillants, size_t premier);

    QStringList Filtrer_Salles_Libres(QStringList salles) const;   // those that are free all week
    BilanPlacement Affecter_Salle(const QString& salle);           // to every exam without a room, where it is free

private:
    std::optional<Examen> Examen_De(const Position& place) const;
    // Hours, rooms and supervisors of an exam there that has lost its subject, cleared here or deleted from the subjects.
    Seine Reste(const Position& place) const;
    QString Dire(const Examen& examen) const;
    static void Liberer(Examen& examen, const Occupation& occupation);                 // from supervisors and rooms that it can't have
    void Changer(const Examen& examen, const std::function<void(Examen&)>& changer);   // and those that other classes sit with it

    const Contexte& contexte;
    const Base& base;
    ExamensMontres& emploi;
    std::map<Position, Seine> effaces;
};
}
