#pragma once

#include "common/run/Contexte.h"
#include "common/school/Anomalies.h"
#include "common/school/Calendrier.h"
#include "common/school/Disponibilites.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/JourTenu.h"
#include "common/school/PlansEtudes.h"
#include "common/sessions/Vue.h"
#include "common/school/Repertoire.h"
#include "timetable/conflicts/SeancesPrevues.h"
#include "timetable/entry/TablesSaisie.h"

// The minutes of a cell's session, which the cell may show otherwise.
int Duree_Stockee(const Cellule& cellule);

// Sessions that are in nobody's way: those of one class, and a moved session itself at the place that it leaves.
struct Exemptes
{
    QString classe;
    QStringList communes = {};   // classes that move along
    std::optional<Position> origine = {};

    bool Contient(const QString& autre, const Position& position) const;
};

// The row of one class of a common session. After a merge the classes share a part only, and their rows differ.
struct SeanceDeClasse
{
    QString classe;
    Seine seine;
};

// A question: could this session stand there?
struct Placement
{
    Seine seine;
    Position position;                            // target cell
    Creneau creneau;                              // the time tested
    QStringList classes = {};                     // that hold the session at its old place: Lister_Classes_Seance
    std::optional<Position> origine = {};         // its old place
    std::vector<SeanceDeClasse> compagnes = {};   // the rows that move along: their teachers and rooms count too
    QStringList nouvelles = {};                   // classes that join the session there
    QStringList partantes = {};                   // classes that leave it
    std::optional<Engagement> avant = {};         // what stands there now: whom it meets already is no new conflict
    bool saisie = false;                          // entered by hand: with the wishes off, on a pedagogical day too
};

// The answer, in words: a sentence for the last conflict of each kind.
struct Conflit
{
    QString Message_Conflit;          // a teacher is busy, refuses, or has a pedagogical day
    QString Message_Conflit_Classe;   // a room or a class is taken

    explicit operator bool() const { return !Message_Conflit.isEmpty() || !Message_Conflit_Classe.isEmpty(); }
    QString Texte() const;   // as it is shown
};

using Icones = std::array<std::array<Icone, Semaine::rangees>, Semaine::jours>;

// Placement checks for one act of the user, all on one snapshot of the stored and the pending sessions.
class Verification
{
public:
    // The question for a dragged cell, or the floating one, but for the target and its time.
    Placement Preparer_Deplacement(const std::optional<Position>& origine, const Cellule& cellule) const;
    // The question for a cell that was `avant` and is entered as `apres`, for these other classes too.
    Placement Preparer_Saisie(const Position& position, const Cellule& avant, const Cellule& apres, const QStringList& communes,
        const QStringList& partantes = {}) const;

    Conflit Verifier_Placement(const Placement& placement) const;

    // Single tests; "" when there is no conflict. The teacher or room is one of the placed session.
    QString Verifier_Enseignant(const QString& enseignant, const Placement& placement) const;
    QString Verifier_Refus(const QString& enseignant, const Position& position) const;
    QString Verifier_Salle(const QString& salle, const Placement& placement) const;
    QString Verifier_Classe(const QString& classe, const Position& position, const Creneau& creneau) const;
    // The class whose session has this teacher or room while the placed one would; "" when there is none.
    QString Prise_Par(Semestre::Qui qui, const QString& nom, const Placement& placement) const;
    QString Enseignant_En_Cours(const QString& enseignant, const QString& classe) const;   // the words of that conflict

    // Classes that hold the session of a cell with the same subject and room, in order. Without a room it must be the same wholly.
    QStringList Lister_Classes_Seance(const Position& position, const Cellule& cellule) const;
    // The other classes that a common session takes along when it moves: who attends a part of it, or a part of theirs.
    std::vector<SeanceDeClasse> Compagnes(const Position& position, const Cellule& cellule) const;
    // The other classes that hold this session at a place, or a part of it, with a room or without, in order.
    QStringList Tenantes(const Position& position, const Seine& seine) const;
    // The weekly session of a class at a place, pending or stored.
    std::optional<Seine> Presente(const QString& classe, const Position& position) const;
    // What a class has at a place: in the attendance mode on that date, a make-up session or its lesson.
    std::optional<Engagement> Tenue(const QString& classe, const Position& position) const;
    // What is stored at a place that no edit has touched yet.
    std::optional<Seine> Stockee(const Ecriture::Cle& cle) const;

    // The marks of the grid while the session at `origine` is held down: where it would be in conflict, and where its
    // first teacher wishes or has a proposal. Other cells keep their mark.
    Icones Indiquer_Placements(const Semaine& semaine, const Position& origine) const;

    // What takes place at a time of a day: lessons in whichever weeks or, in the attendance mode, what the shown week has, exams too.
    std::vector<Engagement> Occupations(const std::optional<SeancesPrevues::Qui>& qui, int jour, const Creneau& creneau) const;

    const SeancesPrevues& Seances() const { return seances; }
    const Disponibilites& Enseignants() const { return *disponibilites; }
    const std::vector<SeanceDeDate>& Rattrapages() const { return rattrapages; }
    bool Datee() const { return vue.Mode_Rattrapage; }
    int Alternance(int jour) const { return jours[size_t(jour)].semaine; }   // in the attendance mode: 1 week A, 2 week B; else 0

private:
    friend class Conflits;
    Verification(const Vue& vue, const Contexte& contexte, SeancesPrevues seances, std::shared_ptr<const Disponibilites> disponibilites)
        : vue(vue), noms(contexte.noms), seances(std::move(seances)), disponibilites(std::move(disponibilites))
    {
    }

    Engagement Lecon(const SeancesPrevues::Prise& prise) const;   // in the attendance mode on its date: a missed one frees its room
    Exemptes Exempter(const Placement& placement) const;
    QString Verifier_Classes(const Placement& placement) const;
    QString Verifier_Enseignant_Montre(const Placement& placement) const;
    bool Classe_Libre(const QString& classe, const Placement& placement, const Exemptes& exemptes) const;
    QString Classe_Prise(const QString& classe) const;

    Vue vue;
    const Noms& noms;
    SeancesPrevues seances;
    std::vector<SeanceDeDate> rattrapages;
    std::vector<Engagement> datees;   // exams of the shown week; for an automatic run, the make-up sessions to come
    std::array<JourTenu, 8> jours;    // in the attendance mode, those of the shown week: 1 Monday to 7
    std::shared_ptr<const Disponibilites> disponibilites;
    bool refus_comptent = true;
};

// Who or what is busy: the conflict checks of one timetable window. It keeps the tables that they need.
class Conflits
{
public:
    explicit Conflits(Contexte& contexte) : contexte(contexte) {}

    bool RefEns = true;      // box "Souhaits des Enseignants": refusals count
    Repertoire repertoire;   // kept up by each act and each redraw

    // `semaine` tells the pending writes and, in the attendance mode, the dates. `seul`: make-up sessions to come count, too. A program
    // that plans lessons by itself keeps them away from these, which a user may decide to overlook.
    Verification Ouvrir(const Vue& vue, const Semaine& semaine, bool seul = false);
    const SeancesDatees& Datees(int tranche);
    std::shared_ptr<const TablesSaisie> Tables();
    std::shared_ptr<const PlansEtudes> Plans();
    int Periode_Du_Plan(int tranche);   // whose lines of the study plans hold then
    std::shared_ptr<const Disponibilites> Enseignants(int tranche)
    {
        return disponibilites.Lire(contexte.base, tranche, Horaires::Jour_Absent(contexte.etablissement.Premier_Jour));
    }

private:
    Contexte& contexte;
    DisponibilitesFraiches disponibilites;
    Fraiche<std::shared_ptr<const TablesSaisie>> tables;
    Fraiche<std::shared_ptr<const PlansEtudes>> plans;
    Fraiche<std::vector<Calendrier::Tranche>> tranches;
    std::map<int, Fraiche<SeancesDatees>> datees;   // by semester: an automatic run asks again for each class
};
