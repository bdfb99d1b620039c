#pragma once

#include "platform/Base.h"
#include "common/school/SeancePointee.h"

// The roll call of one session: every student of the class, who is absent, and who is excused.
struct Appel
{
    struct Eleve
    {
        QString ident, nom, prenom;   // `CIN_Passeport` is the identifier
        bool absent = false, excuse = false;
        bool connu = false, excuse_connue = false;   // what was recorded when the sheet was read
        int fiche = 0;                               // his record, which keeps its number. 0 for who has left the class

        bool operator==(const Eleve&) const = default;
    };

    SeancePointee seance;
    std::vector<Eleve> eleves;   // by name, then those who were absent and have left the class since
    int effectif = 0;            // of the class, when its roll was first called
    bool entiere = false;        // one record tells that the whole class has not come

    // "05418827 : Trabelsi Nabil". Without their numbers, namesakes are told apart by the end of theirs.
    QString Texte(const Eleve& eleve, bool avec_numero) const;

    static Appel Lire(const Base& base, const SeancePointee& seance);

    // Writes what was changed on the sheet, all of it or nothing: what another station has entered meanwhile stays.
    // `corriger`: may take absences back and excuse them; others only add.
    void Enregistrer_Absences(Base& base, bool corriger) const;
};
