#pragma once

#include "platform/Base.h"
#include "timetable/attendance/SeancePointee.h"

// The roll call of one session: every student of the class, who is absent, and who is excused.
struct Appel
{
    struct Eleve
    {
        QString ident, nom, prenom;   // `CIN_Passeport` is the identifier
        bool absent = false, excuse = false;
        bool connu = false;   // the absence was recorded before

        QString Texte() const;   // "05418827 : Trabelsi Nabil"
    };

    SeancePointee seance;
    std::vector<Eleve> eleves;   // by name

    static Appel Lire(const Base& base, const SeancePointee& seance);

    // Writes the whole sheet or nothing. `corriger`: may take absences back and excuse them; others only add.
    void Enregistrer(Base& base, bool corriger) const;
};
