#pragma once

#include "common/sessions/Seine.h"

#include <QHash>

#include <memory>

// All sessions of one semester, read once and indexed: who, where and what is busy when, without touching the database.
// It answers with rows, because callers filter differently. One act of the user works on one snapshot.
class Semestre
{
public:
    enum Qui { Classe, Enseignant, Salle, Matiere };

    struct Seance
    {
        QString classe;
        Position position;
        std::optional<Creneau> horaire;   // nothing when the row tells no start
    };

    Semestre(const Base& base, int tranche);

    int Tranche() const { return tranche; }
    const std::vector<Seance>& Seances() const { return seances; }   // in stored order
    const Seance& operator[](int ligne) const { return seances[size_t(ligne)]; }
    Seine Lire(int ligne) const { return ColonnesSeance::Lire(lignes[ligne]); }

    // Rows that name a class, a teacher (in any of 18 columns), a room or a subject (in any of 6), in stored order.
    const std::vector<int>& De(Qui qui, const QString& nom) const;

    // Those of a day that meet a span. `strictement` lets through what starts at the same minute.
    std::vector<int> Occupations(Qui qui, const QString& nom, int jour, const Creneau& creneau, bool strictement = false) const;

    // The row of a class at a position, -1 when there is none. The first one counts.
    int Trouver(const QString& classe, const Position& position) const;

private:
    int tranche;
    Lignes lignes;
    std::vector<Seance> seances;
    std::array<QHash<QString, std::vector<int>>, 4> index;   // by folded name
};

// The semesters in use, each read again only after somebody has written sessions.
class Semestres
{
public:
    std::shared_ptr<const Semestre> Lire(const Base& base, int tranche);
    void Oublier() { fraiches.clear(); }

private:
    std::map<int, Fraiche<std::shared_ptr<const Semestre>>> fraiches;
};
