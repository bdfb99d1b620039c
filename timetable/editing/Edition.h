#pragma once

#include "common/sessions/AxeTemps.h"
#include "timetable/conflicts/Conflits.h"

// What became of a dropped session.
struct Depot
{
    enum Suite {
        Rien,       // refused
        Ramassee,   // it floats over the grid now; nothing has changed
        Conflit,    // refused, `message` says why
        Placee,
        A_Saisir,   // a make-up session was made: its entry dialog opens
    };

    Suite suite = Rien;
    QString message = {};
};

// The edits of the shown week. Each one changes the week and its pending writes; the database changes at Valider.
class Edition
{
public:
    Edition(Contexte& contexte, Conflits& conflits, const Vue& vue, const Grille& grille, Semaine& semaine)
        : contexte(contexte), conflits(conflits), vue(vue), grille(grille), semaine(semaine)
    {
    }

    // Drops the session of a cell, or the floating one, on a cell. `fusionner`: joined with the session there when it can be.
    Depot Deposer_Seance(const std::optional<Position>& source, const Position& cible, bool fusionner);

    // A cell that a dialog or a key has changed; `communes` are the other classes that share it.
    void Modifier(const Position& position, const Cellule& cellule, const QStringList& communes = {});
    // From now on only these other classes share the session of a cell. Further ones keep what they have stored.
    void Garder_Communes(const Position& position, const QStringList& communes);
    // Empties a cell. A session of several classes goes for all of them when `toutes` says so.
    void Effacer(const Position& position, bool toutes = false);
    // Its session starts with its row.
    void Aligner(const Position& position);

    // Stores the pending writes; Erreur when it could not, and everything stays as it was.
    void Valider();

    bool Changed() const { return !semaine.a_ecrire.empty(); }

private:
    void Ramasser(const Cellule& cellule);
    void Copier_Seance(Cellule& cible, const Cellule& source) const;
    Cellule Cellule_Vide(const Position& position) const;
    void Noter(const Verification& verification, const Position& position, const Cellule& cellule, const QStringList& communes = {});

    Contexte& contexte;
    Conflits& conflits;
    const Vue& vue;
    const Grille& grille;
    Semaine& semaine;
};
