#pragma once

#include "common/sessions/Seine.h"

#include <QHash>
#include <QMap>

#include <memory>

struct Vue;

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

    // Where a class has a row, or had one.
    struct Place
    {
        int tranche;
        QString classe;
        Position position;
    };

    Semestre(const Base& base, int tranche);

    int Tranche() const { return tranche; }
    int Tranche_Du(int jour) const { return du_jour.value(jour, tranche); }   // another one on some days of a dated week
    const std::vector<Seance>& Seances() const { return seances; }            // in stored order
    const Seance& operator[](int ligne) const { return seances[size_t(ligne)]; }
    Seine Lire(int ligne) const { return ColonnesSeance::Lire(lignes[size_t(ligne)]); }

    // Rows that name a class, a teacher (in any of 18 columns), a room or a subject (in any of 6), in stored order.
    const std::vector<int>& De(Qui qui, const QString& nom) const;
    // Every spelling that the rows have used, folded.
    QStringList Noms(Qui qui) const { return index[qui].keys(); }

    // Those of a day that meet a span.
    std::vector<int> Occupations(Qui qui, const QString& nom, int jour, const Creneau& creneau) const;

    // The row of a class at a position, -1 when there is none. The first one counts.
    int Trouver(const QString& classe, const Position& position) const;

private:
    friend class Semestres;

    // What one save left at the places that it wrote.
    using Retouches = std::vector<std::pair<Place, Lignes>>;
    Retouches Relire(const Base& base, const std::vector<Place>& places) const;
    void Reporter(const Retouches& retouches);

    void Ajouter(const Ligne& ligne);
    void Remplacer(int rang, const Ligne& ligne);
    void Retirer(const std::vector<int>& rangs);

    int tranche;
    QMap<int, int> du_jour;
    std::vector<Ligne> lignes;
    std::vector<Seance> seances;
    std::array<QHash<QString, std::vector<int>>, 4> index;   // by folded name
};

// The semesters in use, each read again only after somebody has written sessions behind their back.
class Semestres
{
public:
    std::shared_ptr<const Semestre> Lire(const Base& base, int tranche);
    // What a view shows: in a dated week each day has the sessions of its own semester.
    std::shared_ptr<const Semestre> Lire(const Base& base, const Vue& vue);
    // Runs `ecrire` as one transaction. It changes `Emplois` at these places only, and the semesters follow without being read again.
    void Ecrire(Base& base, const std::vector<Semestre::Place>& places, const std::function<void()>& ecrire);
    void Oublier() { lus.clear(); }

private:
    struct Lu
    {
        std::shared_ptr<Semestre> semestre;
        Empreinte marque;
        std::vector<Semestre::Retouches> a_reporter = {};   // our own saves since it was last asked for
    };
    std::map<int, Lu> lus;
};
