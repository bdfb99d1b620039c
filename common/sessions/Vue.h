#pragma once

#include <QString>

// What the timetable window shows: a class, a teacher, a room or a subject, in one semester.
struct Vue
{
    enum Genre { Classe, Enseignant, Salle, Matiere };

    Genre genre = Classe;
    QString nom;                    // as stored, not as displayed
    int tranche = 1;                // semester number
    bool Mode_Rattrapage = false;   // the attendance mode: dated weeks, absences and make-up sessions

    bool operator==(const Vue&) const = default;
};
