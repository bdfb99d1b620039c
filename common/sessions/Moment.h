#pragma once

#include "common/sessions/Position.h"

#include <QDate>

// When something takes place. What shares a person, a room or a class clashes when its moments meet: time decides, never the row of a grid.
struct Moment
{
    int jour = 0;   // 1 Monday to 7
    Creneau horaire;
    int semaine = 0;   // 0 every week, 1 week A, 2 week B
    QDate date = {};   // of an exam or a make-up session; none: each such week of the semester

    bool Rencontre(const Moment& autre) const
    {
        const bool meme_jour = date.isValid() && autre.date.isValid() ? date == autre.date : jour == autre.jour;
        const bool meme_semaine = !semaine || !autre.semaine || semaine == autre.semaine;
        return meme_jour && meme_semaine && horaire.Chevauche(autre.horaire);
    }
};

// Whether the part in a block of a session is held in weeks A (1), in weeks B (2), in either (0). A merged session has two weeks like any
// other: the one that was dropped is its week B.
inline bool Se_Tient(const FormeSemaine& forme, int bloc, int semaine)
{
    return semaine == 0 || forme.parties[0].semaine == 0 || (bloc < 3) == (semaine == 1);
}

// Odd weeks of a semester are weeks A, even ones weeks B. One outside every semester, number 0, counts as a week A.
inline int Alternance_De(int numero_semaine)
{
    return numero_semaine != 0 && numero_semaine % 2 == 0 ? 2 : 1;
}
