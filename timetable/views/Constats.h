#pragma once

#include "common/school/SeancePointee.h"
#include "common/sessions/Vue.h"
#include "timetable/conflicts/SeancesPrevues.h"

// What happened on the dates of the shown week.
struct Constats
{
    std::vector<SeanceDeDate> absences, rattrapages;   // these by class
    struct Marque
    {
        QVariant ident;
        Repere seance;
    };
    using Marques = QMultiHash<std::pair<QString, QString>, Marque>;
    Marques presences;           // by folded teacher and position code
    Marques absences_globales;   // by folded room, by folded first teacher, and position code

    static Constats Lire(const Base& base, const Semaine& semaine);

    // Whether another session has the place of this lesson on its date, and nothing was noted about it before.
    bool Est_Remplacee(const Semestre& semestre, int rang) const;
    // The sessions that a cell stands for, as they are stored or wait to be. Outside the class view a cell joins and translates
    // names, and may stand beside its place: nothing is ever recorded from what it shows.
    std::vector<SeanceDeDate> Seances_De(const Semestre& semestre, const Vue& vue, const Semaine& semaine, const Position& place) const;
    // SeancePointee::rangees of these sessions.
    QHash<QString, std::vector<Repere>> Rangees(const Semestre& semestre, const std::vector<SeanceDeDate>& seances) const;
    // Whether another station has changed, since the week was shown, what a class has at this place.
    bool Perimee(const Semestre& semestre, const Vue& vue, const Semaine& semaine, const Position& place) const;
    // Whether one of these marks was made here, at a session that the shown teacher no longer has.
    bool A_Change(const Marques& marques, const Semestre& semestre, const Vue& vue, const Position& place) const;

    // Sets the marks of absences, presences and sessions that were not held, and takes the others away. The sessions stay.
    // `alternances`: by day, as Calendrier gives them.
    void Marquer(const Semestre& semestre, const Vue& vue, Semaine& semaine, const std::array<int, 8>& alternances = {}) const;
};

// Whether a session belongs to what is shown.
bool Concerne(const Vue& vue, const SeanceDeDate& seance);
Seine Montree(Seine seine, const Vue& vue);   // what is shown of it: of a teacher or a room just their groups
// Whether the mark of its cell stands for an absence, and not for one from the session that a make-up has replaced there.
bool Est_Montree(const Vue& vue, const Semaine& semaine, const SeanceDeDate& absence);
