#pragma once

#include "timetable/conflicts/Conflits.h"
#include "timetable/proposals/PlanDido.h"

// Each free place of the shown week, in order, is offered to the lines of the plan, and takes the first that fits.
class Proposition
{
public:
    struct Choix
    {
        bool RefEns = true;   // a teacher is proposed only where he wishes to teach
        bool scolaire = false;
        Grille grille = {};
        QStringList amphis = {};   // large enough for the whole category: a common lecture goes where one of them is free, and gets it
    };
    // Puts a proposed session into its place of the week, where the rules then see it. In a teacher's week another class may join the
    // session that stands there.
    using Poser = std::function<void(const Position&, const Seine&)>;

    Proposition(const Verification& verification, const Vue& vue, const Semaine& semaine, PlanDido& plan, const Choix& choix,
        const TablesSaisie& tables)
        : verification(verification), vue(vue), semaine(semaine), plan(plan), choix(choix), tables(tables)
    {
    }

    void Proposer(const Poser& poser);

private:
    void Parcourir(std::array<int, Semaine::jours>& restes, bool sans_trou, const Poser& poser);
    bool Rejoindre(const Poser& poser);
    bool A_Sa_Place(const QString& classe, const SeancesPrevues& prevues, const SeancesPrevues::Prise& commune) const;
    std::optional<Seine> Chercher(const Position& position, int& Reste_Jour, const Poser& poser);
    std::optional<Seine> Essayer(const Position& position, const LigneDido& ligne) const;
    std::optional<Placement> Chercher_Amphi(const Position& depuis, const LigneDido& ligne) const;
    std::optional<Seine> Proposer_Classe(const Position& position, const Creneau& creneau, const LigneDido& ligne) const;
    std::optional<Seine> Proposer_Enseignant(const Position& position, const Creneau& creneau, const LigneDido& ligne) const;
    QString Choisir_Enseignant_Dido(const Position& position, const Creneau& creneau, const LigneDido& ligne) const;

    const Verification& verification;
    const Vue& vue;
    const Semaine& semaine;
    PlanDido& plan;
    const Choix choix;
    const TablesSaisie& tables;
};
