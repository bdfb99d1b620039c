#pragma once

#include "timetable/conflicts/Conflits.h"

#include <QObject>

class Emploi2;
class GrilleSemaine;

// What the user does with the sessions of the grid: each act asks the room that knows the answer, and shows it.
class ActesSeances : public QObject
{
    Q_OBJECT

public:
    ActesSeances(Emploi2& fenetre, GrilleSemaine& grille, Conflits& conflits);

    bool Valider();   // stores the edits; false when they could not be stored
    void Annuler();

private:
    void Indiquer_Placements(const Position& place, bool memes_debuts);   // where the held session could go

    Emploi2& fenetre;
    GrilleSemaine& grille;
    Conflits& conflits;
};
