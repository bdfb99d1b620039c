#pragma once

#include <QString>

#include <array>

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
    int Semn = 0;                   // the exams of week 1 to 4 are shown in place of the sessions; 0: they are not
    bool OpResp = false;            // … with the teachers who answer for them, else with those who invigilate
    std::array<int, 8> du_jour{};   // dated weeks: the semester of each day, 1 Monday to 7; 0 for the shown one

    int Tranche_Du(int jour) const { return du_jour[size_t(jour)] ? du_jour[size_t(jour)] : tranche; }

    bool Mode_Examen() const { return Semn != 0; }
    QString Dossier_Role() const { return OpResp ? QStringLiteral("/Responsables") : QString(); }   // of a printed exam week
    bool Montre_Propositions() const { return Chk_Propos && genre == Enseignant && !Mode_Rattrapage && !Mode_Examen(); }
    bool Enseignant_Modifiable() const { return (Chk_Dido || Chk_Propos) && genre == Enseignant && !Mode_Rattrapage && !Mode_Examen(); }

    bool operator==(const Vue&) const = default;
};
