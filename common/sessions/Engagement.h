#pragma once

#include "common/sessions/Moment.h"
#include "common/sessions/Semestre.h"

// A session as something that takes a class, teachers and rooms for a time: a lesson, or a make-up session of one date.
struct Engagement
{
    QString classe;
    Position position;                // where the grid has it
    std::optional<Creneau> horaire;   // none stored: it meets what stands at its place
    Seine seine;
    int semaine = 0;   // of a date: 1 when it lies in a week A, 2 in a week B
    QDate date = {};

    bool Prend(Semestre::Qui qui, const QString& nom) const;   // this class, teacher or room
    // Whether both take one at the same moment. What several classes attend together is one thing, however many rows it has; and the
    // groups of a session sit where they are told.
    bool Gene(const Engagement& autre, Semestre::Qui qui, const QString& nom) const;
};
