#pragma once

#include "common/school/Disponibilites.h"
#include "common/school/JourTenu.h"
#include "common/school/Repertoire.h"
#include "common/sessions/Engagement.h"

#include <QSet>

// What a verification of the stored timetable finds, as values: each program words them. A look-up that fails is an Erreur,
// never "nothing found".

// A session row that names what the tables do not hold, or that names nothing.
struct Anomalie
{
    enum Genre {
        Enseignant_Inconnu,
        Matiere_Inconnue,
        Salle_Inconnue,
        Sans_Enseignant,
        Sans_Matiere,
        Sans_Salle,
        Sans_Type,               // its teacher gets no hours for it
        Enseignant_De_Groupes,   // several groups of the session have him in one week …
        Salle_De_Groupes,        // … or are there
        Groupe_Oublie,           // one of its groups is free, and has nowhere what the others have here
        Salle_Trop_Petite,       // for all who attend it together
        Place_Refusee,
        Journee_Pedagogique
    };

    Genre genre;
    QString nom;           // the unknown one
    QStringList classes;   // several of a common session
    QString code;          // of the place, as stored: "Lundi3"
    int tranche = 0;

    QString Classes(const Contexte& contexte) const;
    QString Texte(const Contexte& contexte, const QString& place) const;   // each program words the place itself
};

// What takes place on single dates of a semester.
struct SeancesDatees
{
    std::vector<Engagement> rattrapages;
    std::map<QDate, JourTenu> jours;   // those that have a make-up session or a record of absence

    static SeancesDatees Lire(const Base& base, int tranche, int premier_jour);
    // The make-up sessions of some days alone, of whichever semester.
    static std::vector<Engagement> Rattrapages(const Base& base, const QDate& premier, const QDate& dernier, int premier_jour);
    // Those that are still to come.
    std::vector<Engagement> A_Venir() const;
    // Whether a lesson takes somebody, or a room, that the make-up session has at that moment of its date.
    bool Gene(const Engagement& lecon, const Engagement& rattrapage, Semestre::Qui qui, const QString& nom) const;
};

// Sessions that take one class, teacher or room at one moment.
struct Chevauchement
{
    QString nom;
    Position position;   // the earliest row of that day
    QDate date;          // of a make-up session among them; none for lessons
    std::vector<Engagement> seances;

    QStringList Decrire(const Contexte& contexte, Semestre::Qui qui) const;   // by their classes; those of one class by subject and start
};

namespace Anomalies
{
// The sessions of every semester: first all unknown names, then all that is missing.
std::vector<Anomalie> Verifier_Seances(Contexte& contexte);

// Those of these classes whose category is empty or not in the table of categories.
QStringList Verifier_Categories(const Base& base, const QStringList& classes);

// A teacher or a room that several groups of one session have: it may be meant.
std::vector<Anomalie> Verifier_Groupes(const Semestre& semestre);

// Teachers who have a session where they refuse one, or on the day that they keep free.
std::vector<Anomalie> Verifier_Refus(const Semestre& semestre, const Disponibilites& disponibilites);

// These names, and those that sessions of the semester use though no record has them.
QStringList Avec_Inconnus(const Base& base, const Semestre& semestre, Semestre::Qui qui, QStringList noms);

// Lessons and make-up sessions that clash, wherever the grid has them: name after name, then row after row, then day after day.
// Only the six days that the grid shows, in its order.
std::vector<Chevauchement> Chercher_Chevauchements(
    const Semestre& semestre, const SeancesDatees& datees, Semestre::Qui qui, const QStringList& noms, int premier_jour);
}
