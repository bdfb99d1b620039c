#pragma once

#include "exam/assignment/Quotas.h"
#include "exam/window/ExamensMontres.h"

namespace Vodura
{
// Subjects, supervisors and rooms for the shown week. Every act walks its places day by day, tells how many exams it has changed,
// and leaves them as pending writes: nothing is stored here, and the cells are still to be filled again.
class Placement
{
public:
    Placement(const Base& base, ExamensMontres& emploi) : base(base), emploi(emploi) {}

    // Subjects are for the class view alone. `annuel`: what the class is taught in any semester.
    QStringList Lister_Matieres(bool annuel) const;   // those that have no exam in this week yet
    // Takes the subjects from the head of the list, one for each free place.
    int Placer_Matieres(QStringList& matieres, bool annuel);
    // The exams go. Their hours, rooms and supervisors wait for the next subjects that are placed there, until Oublier.
    int Effacer_Matieres();
    void Oublier() { effaces.clear(); }

    // From `premier` on, each teacher takes the earliest exams without a first supervisor, as many as he owes and two a day at most.
    int Affecter_Surveillants(std::vector<Surveillant>& surveillants, size_t premier);

    // A room is taken by an exam whose first room it is.
    QStringList Filtrer_Salles_Libres(QStringList salles) const;   // those that are free all week
    int Affecter_Salle(const QString& salle);                      // to every exam without a room, where it is free

private:
    std::optional<Examen> Examen_De(const Position& place) const;
    // Hours, rooms and supervisors of an exam there that has lost its subject, cleared here or deleted from the subjects.
    Seine Reste(const Position& place) const;
    bool Place_Libre(const Position& place) const;
    bool Salle_Occupee(const QString& salle, const Position& place) const;
    void Affecter_Responsables(Seine& seine, bool annuel) const;

    const Base& base;
    ExamensMontres& emploi;
    std::map<Position, Seine> effaces;
};
}
