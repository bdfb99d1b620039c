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
    bool Chk_Dido = false;          // the study-plan mode: free places receive proposals
    bool Chk_Propos = false;        // a teacher's stored proposals instead of his timetable; counts in his view only

    bool Montre_Propositions() const { return Chk_Propos && genre == Enseignant && !Mode_Rattrapage; }
    bool Enseignant_Modifiable() const { return (Chk_Dido || Chk_Propos) && genre == Enseignant && !Mode_Rattrapage; }

    bool operator==(const Vue&) const = default;
};
