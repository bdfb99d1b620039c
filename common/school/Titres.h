#pragma once

#include "common/run/Contexte.h"
#include "common/school/Libelles.h"
#include "common/sessions/Vue.h"

// What stands over a timetable.
struct Titres
{
    QString Annonce;        // before the title, when it is not the weekly timetable that is shown
    bool Examens = false;   // it is the exams
    QString Titre;          // the class, the teacher with title and first name, the room
    QString Detail;         // grade, status, department and subject of a teacher: also on his fee memo and statement
    QString Effectif;       // students and capacity of a class, seats of a room
    QString Email;          // of a teacher

    static Titres Lire(const Contexte& contexte, const Libelles& libelles, const Vue& vue);
};
