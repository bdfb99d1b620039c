#pragma once

#include "common/sessions/Temps.h"

// One session on one date: what attendance is recorded for.
struct SeancePointee
{
    QString classe, matiere;
    Position position;
    QDate jour;
    Creneau horaire;
    int tranche = 1;

    SeancePointee De(const QString& autre) const   // the same for another class that attends it
    {
        SeancePointee sienne = *this;
        sienne.classe = autre;
        return sienne;
    }

    // As the tables of attendance hold them.
    QString Debut() const { return Texte_Minutes(horaire.debut); }
    QString Fin() const { return Texte_Minutes(horaire.fin()); }
};
