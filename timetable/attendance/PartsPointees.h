#pragma once

#include "common/school/Pointages.h"
#include "common/sessions/Vue.h"
#include "timetable/attendance/PartAbsente.h"
#include "timetable/views/Constats.h"

// Which part of a shown session a mark is about, and for whom it is recorded.

// What has to be asked before a mark is made, because the session has several parts.
struct QuestionsPart
{
    bool semaine = false, groupe = false;

    static QuestionsPart Absence(const Seine& seance);
    static QuestionsPart Presence(const Seine& seance);
};

// What a teacher or a room has of a session, first of all in that week (1 A, 2 B). Nothing in the week of a class, nor where several
// teachers have their groups in one room: the user tells which.
std::optional<PartAbsente> Part_Concernee(const Seine& seance, const Vue& vue, int semaine);

// Answers to these questions. What is not asked is the first half of the week cycle, and its main part.
PartAbsente Part_Choisie(int semaine, int groupe);   // week 1 or 2; group 1 to 3, 0 the whole class, -1 not asked

// The session as an absence row holds it: the part and its absent teachers, the rest empty. The session itself stays as it is.
Seine Restreindre_Seance(const Seine& seance, const PartAbsente& part, const std::optional<PartAbsente::Enseignants>& absents = {});

// The sessions of one cell as one, under their stored names. Each part is that of the class which has the shown teacher or room in it.
Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue);

// The classes that one absence mark stands for: those of what is shown, and those that were absent with them from a common session.
QStringList Classes_Absentes(const std::vector<SeanceDeDate>& absences, const Vue& vue, const Position& place);

// Whom and what a presence or a session that nobody held is recorded for.
QString Matiere_Choisie(const Seine& seance, const PartAbsente& part);
QString Personne_Presente(const Seine& seance, const Vue& vue, const PartAbsente& part);
// The same moment with all that a teacher gives then, first of all in that week (1 A, 2 B). His presence keeps it.
SeancePointee Seance_Donnee(const SeancePointee& ou, const Semestre& semestre, const QString& enseignant, int semaine);
// The presence, `Nom` and `Jour`, that he has at this very session in that week from before the timetable moved it, or that somebody has
// from before it got another teacher: a second one would be paid too.
std::optional<Ligne> Deja_Tenue(
    const Base& base, const Semestre& semestre, const SeancePointee& donnee, const QString& enseignant, const Semaine& semaine);
SalleVide Salle_Absente(const Seine& seance, const Vue& vue, const PartAbsente& part);
