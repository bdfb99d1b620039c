#pragma once

#include "common/run/Contexte.h"
#include "common/school/Disponibilites.h"
#include "common/sessions/Vue.h"
#include "timetable/conflicts/SeancesPrevues.h"

// Sessions that are in nobody's way: those of one class, and a moved session itself at the place that it leaves.
struct Exemptes
{
    QString classe;
    QStringList communes = {};   // classes that move along
    std::optional<Position> origine = {};

    bool Contient(const SeancesPrevues::Prise& prise) const;
};

// A question: could this session stand there?
struct Placement
{
    Seine seine;
    Position position;                      // target cell
    Creneau creneau;                        // the time tested
    QStringList classes = {};               // that hold the session at its old place: Lister_Classes_Seance
    std::optional<Position> origine = {};   // its old place
    bool Dido = false;                      // proposed by the study plan
    bool inclusif = false;                  // another session of the shown class counts also when it starts at the same minute
};

// The answer, in words. Each text tells the last conflict of its kind.
struct Conflit
{
    QString Message_Conflit;          // a teacher is busy, refuses, or has a pedagogical day
    QString Message_Conflit_Classe;   // a room or a class is taken

    explicit operator bool() const { return !Message_Conflit.isEmpty() || !Message_Conflit_Classe.isEmpty(); }
    QString Texte() const { return Message_Conflit + '\n' + Message_Conflit_Classe; }   // as it is shown
};

using Icones = std::array<std::array<Icone, Semaine::rangees>, Semaine::jours>;

// Placement checks for one act of the user, all on one snapshot of the stored and the pending sessions.
class Verification
{
public:
    Conflit Verifier_Placement(const Placement& placement) const;

    // Single tests; "" when there is no conflict.
    QString Verifier_Enseignant(
        const QString& enseignant, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const;
    QString Verifier_Refus(const QString& enseignant, const Position& position) const;
    QString Verifier_Salle(const QString& salle, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const;
    QString Verifier_Classe(const QString& classe, const Position& position, const Creneau& creneau) const;

    // Classes that hold the session of a cell with the same subject and room, in order. None without a room.
    QStringList Lister_Classes_Seance(const Position& position, const Cellule& cellule) const;
    // What is stored at a place that no edit has touched yet.
    std::optional<Seine> Stockee(const Ecriture::Cle& cle) const;

    // The marks of the grid while the session at `origine` is held down: where it would be in conflict, and where its
    // first teacher wishes or has a proposal. Other cells keep their mark.
    Icones Indiquer_Placements(const Semaine& semaine, const Position& origine, bool inclusif) const;

    const SeancesPrevues& Seances() const { return seances; }
    const Disponibilites& Enseignants() const { return *disponibilites; }
    const std::vector<SeanceDeDate>& Rattrapages() const { return rattrapages; }

private:
    friend class Conflits;
    Verification(const Vue& vue, const Textes& textes, SeancesPrevues seances, std::shared_ptr<const Disponibilites> disponibilites)
        : vue(vue), textes(textes), seances(std::move(seances)), disponibilites(std::move(disponibilites))
    {
    }

    QString Verifier_Classes(const Placement& placement, const Exemptes& exemptes) const;
    QString Classe_Prise(const QString& classe) const;
    QString Enseignant_Pris(const QString& raison) const;

    Vue vue;
    const Textes& textes;
    SeancesPrevues seances;
    std::vector<SeanceDeDate> rattrapages;
    std::shared_ptr<const Disponibilites> disponibilites;
    bool refus_comptent = true;
};

// Who or what is busy: the conflict checks of one timetable window. It keeps the tables that they need.
class Conflits
{
public:
    explicit Conflits(Contexte& contexte) : contexte(contexte) {}

    bool RefEns = true;   // box "Souhaits des Enseignants": refusals count

    // `semaine` tells the pending writes and, in the attendance mode, the dates.
    Verification Ouvrir(const Vue& vue, const Semaine& semaine);
    std::shared_ptr<const Disponibilites> Enseignants(int tranche) { return disponibilites.Lire(contexte.base, tranche); }

private:
    Contexte& contexte;
    DisponibilitesFraiches disponibilites;
};
