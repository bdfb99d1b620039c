#pragma once

#include "common/school/BilanPlacement.h"
#include "timetable/editing/Edition.h"

// Who may be given a session.
struct CriteresEnseignants
{
    bool Chk_Spec = true;   // only those to whom the subject is assigned for the class
    QString grade = {};     // long title; "" for any
};

// Completes and moves the sessions of the shown week, day after day and from the top; the first candidate that fits is taken.
// Like every edit it changes the cells and the pending writes, not the database.
class Affecteur
{
public:
    Affecteur(Contexte& contexte, Conflits& conflits, const Vue& vue, const Grille& grille, Semaine& semaine)
        : contexte(contexte), conflits(conflits), vue(vue), semaine(semaine), edition(contexte, conflits, vue, grille, semaine)
    {
    }

    // A first teacher for each session of a class that has none. Such a session counts as proposed from then on.
    BilanPlacement Affecter_Enseignants(const CriteresEnseignants& criteres = {});
    // A room for each proposed session that has none, of this zone unless that is 0. A room is given once a day.
    // `garder_amphis`: while common lectures wait for halls, rooms for twice the shown class come last for its own lessons, and
    // before them those that the plan names, like laboratories.
    BilanPlacement Affecter_Salles(int zone = 0, bool garder_amphis = false);
    // Each session goes to the first place that its first teacher wishes, and the session there takes its place.
    // Gives how many have moved.
    int Satisfaire_Souhaits();

private:
    using Salles = std::vector<const TablesSaisie::Salle*>;

    // A session that lacks something, and the other classes that have just the same one there: they get it too.
    struct Demande
    {
        Position position;
        Cellule cellule;
        QString classe;
        QStringList communes;

        // The question about a teacher or a room that the session would have in its first part.
        Placement Avec(const QString& enseignant, const QString& salle) const;
    };

    std::vector<Position> Places() const;   // in use, in the order of the grid
    Demande Demander(const Verification& verification, const Position& position) const;
    void Poser(const Demande& demande);
    QString Dire(const Demande& demande) const;

    QStringList Charger_Enseignants_Matiere(const Verification& verification, const QString& matiere, bool Chk_Spec);
    QString Choisir_Enseignant(const Verification& verification, const Demande& demande, const CriteresEnseignants& criteres);
    QString Choisir_Salle(const Verification& verification, const Demande& demande, const TablesSaisie& lues, Salles& candidates) const;
    bool Echanger_Seances(const Position& cible, const Position& source);

    Contexte& contexte;
    Conflits& conflits;
    const Vue& vue;
    Semaine& semaine;
    Edition edition;
};
