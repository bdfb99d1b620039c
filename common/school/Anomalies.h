#pragma once

#include "common/run/Textes.h"
#include "common/sessions/Semestre.h"

// What a verification of the stored timetable finds, as values: each program words them. A look-up that fails is an Erreur,
// never "nothing found".

// A session row that names what the tables do not hold, or that names nothing.
struct Anomalie
{
    enum Genre { Enseignant_Inconnu, Matiere_Inconnue, Salle_Inconnue, Sans_Enseignant, Sans_Matiere, Sans_Salle };

    Genre genre;
    QString nom;   // the unknown name; of several in one row, the last
    QString classe;
    QString code;   // of the place, as stored: "Lundi3"
    int tranche = 0;

    QString Texte(const Textes& textes, const QString& place) const;   // each program words the place itself
};

// The rows of one teacher or room at one place of the week.
struct Decompte
{
    QStringList classes;        // of the rows that count: up to the first that starts at another time
    bool memes_debuts = true;   // all rows count
    bool commune = false;       // one of those that count is a common session
    bool alternance = false;    // one of all has a week A and a week B

    static Decompte De(const Semestre& semestre, const std::vector<int>& lignes);
    bool Conflit() const { return memes_debuts && !commune && classes.size() > 1; }
};

// A teacher or a room that several classes have at one place.
struct DoubleEmploi
{
    QString nom;
    Position position;
    QStringList classes;
};

namespace Anomalies
{
// The rows of every semester, in stored order: first all unknown names, then all that is missing. Only sessions of the whole
// class, of two groups and of two weeks are looked at.
std::vector<Anomalie> Verifier_Seances(const Base& base);

// Those of these classes whose category is empty or not in the table of categories.
QStringList Verifier_Categories(const Base& base, const QStringList& classes);

// Both tell their findings name after name, then row after row, then day after day. `jours` are the six days of the week in their order.

// Sessions that overlap in time and in their weeks, whatever their rows. The rows of one common session are no conflict.
std::vector<DoubleEmploi> Chercher_Chevauchements(
    const Semestre& semestre, Semestre::Qui qui, const QStringList& noms, const std::array<int, 6>& jours);

// The exam program's rule: several rows at one place, none of them common, in rows 1 to 6. The last day is looked at up to the row
// that follows its `seances_dernier_jour`.
std::vector<DoubleEmploi> Chercher_Doubles(
    const Semestre& semestre, Semestre::Qui qui, const QStringList& noms, const std::array<int, 6>& jours, int seances_dernier_jour);
}
