#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"
#include "common/school/Repertoire.h"

#include <set>

namespace Vodura
{
// One exam week of all classes: its rows as they were read, and the writes that wait for "Valider".
// Edits name rows, by class and position. Cells are filled from the outcome and never read back: nothing is stored because it is shown.
class Brouillon
{
public:
    // Turns to a week. What was pending is dropped; the rows are read unless they are at hand and nobody has written since.
    void Ouvrir(const Base& base, int tranche, SemaineExamen semaine);
    // Takes in what others have stored; pending writes stay. A later edit counts as made in sight of these rows: show them.
    void Relire(const Base& base);
    void Abandonner();   // the pending writes

    int Tranche() const { return tranche; }
    SemaineExamen Semn() const { return semaine; }

    // The week as it will be once it is saved.
    const std::vector<Examen>& Examens() const;
    std::vector<Examen> Examens(const Position& position) const;
    std::optional<Examen> Trouver(const QString& classe, const Position& position) const;   // of several, the first

    // Gives an exam to its class at its position, in place of the one that is there. An Erreur without class or subject.
    // `propose`: the program has placed it, and it wears the plan mark until it is saved.
    void Poser(const Examen& examen, bool propose = false);
    // These two take an exam as Examens gave it. It keeps its class, its position and its mark.
    void Modifier(const Examen& examen, const Seine& seine);
    void Oter(const Examen& examen);

    struct Change
    {
        Examen avant, apres;
    };
    std::vector<Change> Changes() const;   // the exams that "Valider" will store, each with what its row holds now

    // What waits replaces or clears the week of a class: the save keeps the timetable before it.
    void En_Bloc() { en_bloc = true; }

    bool En_Attente() const { return !a_ecrire.empty(); }
    int Nombre_En_Attente() const;   // places that "Valider" will change, each once for all classes
    bool En_Attente(const QString& classe, const Position& position) const { return a_ecrire.contains({classe, position}); }
    void Proposer(const QString& classe, const Position& position) { proposes.insert({classe, position}); }
    bool Est_Propose(const QString& classe, const Position& position) const { return proposes.contains({classe, position}); }

    // The name was listed and is no longer, as of the last reading or of the save that is under way.
    bool Disparu(Semestre::Qui qui, const QString& nom) const { return repertoire.Disparu(qui, nom); }

    // Stores the pending writes, and does what `aussi` does, in one transaction. Where another station has changed one of their
    // places since it was read, or a value is refused, an Erreur tells where, nothing is stored and all stays pending.
    void Enregistrer(Contexte& contexte, const std::function<void()>& aussi = {});
    // Stores these exams now, together and under the same check; one without a subject removes that of its class. The other writes go
    // on waiting. False when there was nothing to remove.
    bool Enregistrer_Aussitot(Contexte& contexte, const std::vector<Examen>& examens, const std::function<void()>& aussi = {});

private:
    struct Place
    {
        QString classe;
        Position position;

        bool operator<(const Place& autre) const;   // classes as the database compares them
    };

    // A class has one exam at a position, but a file may hold more. `apres[i]` becomes of the row `avant[i]`; an empty Seine is no row.
    struct Ecriture
    {
        std::vector<Seine> avant, apres;
    };
    using Ecritures = std::map<Place, Ecriture>;

    Ecriture Ecriture_De(const Place& place) const;
    void Retenir(const Place& place, const Ecriture& ecriture);
    QString Nom_Disparu(const Base& base, const std::vector<Seine>& lignes) const;
    void Ecrire(Contexte& contexte, const Ecritures& ecritures, const std::function<void()>& aussi);

    int tranche = 0;
    SemaineExamen semaine = SemaineExamen::Examen1;
    std::shared_ptr<std::vector<Examen>> lus = std::make_shared<std::vector<Examen>>();   // shared with copies, until one saves
    Empreinte marque;
    Repertoire repertoire;
    Ecritures a_ecrire;
    std::set<Place> proposes;
    bool en_bloc = false;
    mutable std::shared_ptr<const std::vector<Examen>> prevus;
};
}
