#pragma once

#include "common/sessions/Engagement.h"
#include "common/sessions/Semaine.h"

#include <QSet>

// The sessions of a semester as they will stand once the pending writes of the shown week are stored:
// what the planner has moved away no longer counts, what he has placed does.
class SeancesPrevues
{
public:
    struct Prise
    {
        QString classe;
        Position position;
        int numero;   // for Lire

        bool Stockee() const { return numero >= 0; }   // else it is pending
    };

    SeancesPrevues(std::shared_ptr<const Semestre> semestre, const Semaine& semaine);

    // Whose sessions are asked for; without it, everybody's.
    struct Qui
    {
        Semestre::Qui genre;
        QString nom;
    };

    static bool Nomme(const Seine& seine, const QString& classe, const Qui& qui);
    // Sessions of a day that meet a span, in whichever weeks.
    std::vector<Prise> Occupations(const std::optional<Qui>& qui, int jour, const Creneau& creneau) const;
    std::vector<Prise> De(const Qui& qui) const;
    // Sessions at a place of the week, whatever their time.
    std::vector<Prise> A_La_Place(const std::optional<Qui>& qui, const Position& position) const;

    Seine Lire(const Prise& prise) const;
    std::optional<Seine> Stockee(const QString& classe, const Position& position) const;   // pending writes aside
    const std::shared_ptr<const Semestre>& Stockees() const { return semestre; }

private:
    struct Ajoutee
    {
        Semestre::Seance seance;
        Seine seine;
    };

    template <typename F>
    std::vector<Prise> Choisir(const std::optional<Qui>& qui, F convient) const;

    std::shared_ptr<const Semestre> semestre;
    std::vector<Ajoutee> ajoutees;
    QSet<std::pair<QString, QString>> touchees;   // folded class, position code
};

// A session of one date: a make-up session or an absent one.
struct SeanceDeDate
{
    QString classe;
    Position position;
    Seine seine;
    bool Controlc = false;   // a make-up session that is a supervised test

    bool operator==(const SeanceDeDate&) const = default;
    bool Chevauche(int jour, const Creneau& creneau) const;
    // `semaine`: that of the date, 1 for a week A and 2 for a week B.
    Engagement Engager(int semaine) const { return {classe, position, seine.Horaire(), seine, semaine}; }
};

// Those of the shown week. Pending make-up sessions count like stored ones.
std::vector<SeanceDeDate> Rattrapages_Prevus(const Base& base, const Semaine& semaine);
std::vector<SeanceDeDate> Absences_De_La_Semaine(const Base& base, const Semaine& semaine);
