#pragma once

#include "common/school/Pointages.h"
#include "common/sessions/Vue.h"
#include "timetable/views/Constats.h"

// Which part of a shown session a mark is about, and for whom it is recorded.

// The blocks of a session that a mark in a week A (1) or B (2) can be about: what the shown class, teacher or room has of it then. A
// teacher has one, as has a room unless several teachers have their groups in it.
std::vector<int> Blocs_Tenus(const Seine& seance, const Vue& vue, int semaine);
QStringList Enseignants_De(const Seine& seance, const std::vector<int>& blocs);   // each once

// As the column `Choix` of an absence tells them: a bit for one group, or all those of the week for the whole class.
int Choix_Absence(const std::vector<int>& blocs);

// The session as an absence row holds it: the part and its absent teachers, or all of them, the rest empty. The session itself stays as it
// is.
Seine Restreindre_Seance(const Seine& seance, const std::vector<int>& blocs, const QStringList& absents = {});

// The sessions of one cell as one, under their stored names. Each part is that of the class which has the shown teacher or room in it.
Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue);

// What the sessions of a cell have in weeks A (1) or B (2).
struct Tenue
{
    int semaine;
    std::vector<SeanceDeDate> seances;   // one a class
    Seine seine;                         // all of them as one
    std::vector<int> blocs;              // its parts that a mark can be about: none when nothing is held

    static Tenue De(std::vector<SeanceDeDate> seances, const Vue& vue, int semaine);
};
// The weeks that a click can mean, first that of its date (`semaine`). Marks that are there tell it: that in which more of `marques`
// were made. Otherwise only a class's timetable leaves it open, where the other week has another teacher or subject: colleagues swap them.
std::vector<Tenue> Semaines_Possibles(
    const std::vector<SeanceDeDate>& seances, const Vue& vue, int semaine, const Constats::Marques* marques = nullptr);

// What was clicked, under its stored names.
struct Cible : Tenue
{
    Position place;    // of the cell
    Cellule cellule;   // as it is shown
    SeancePointee ou;

    // It may join sessions of other hours, short ones that follow each other: each has marks of its own.
    std::vector<Cible> Separer(const Vue& vue) const;
};

// A teacher whom a click can be about, and what is noted about him.
struct Attendu
{
    QString nom;
    bool absent = false;   // from all of it
    bool present = false;
    bool non_tenue = false;   // the session of his group
    Pointages::Moments moments = {};
};
std::vector<Attendu> Attendus(const Cible& cible, const Vue& vue, const Semestre& semestre, const Pointages& pointages);

// The same moment with all that a teacher gives then, in weeks A (1) or B (2). His presence keeps it.
SeancePointee Seance_Donnee(const SeancePointee& ou, const Semestre& semestre, const QString& enseignant, int semaine);
// The presence, `Nom` and `Jour`, that he has at this very session in that week from before the timetable moved it, or that somebody has
// from before it got another teacher: a second one would be paid too.
std::optional<Ligne> Deja_Tenue(
    const Base& base, const Semestre& semestre, const SeancePointee& donnee, const QString& enseignant, const Semaine& semaine);
SalleVide Salle_Absente(const Seine& seance, const Vue& vue, int bloc);   // what a session that nobody held is recorded for
