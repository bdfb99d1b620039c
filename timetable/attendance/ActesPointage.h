#pragma once

#include "common/run/Contexte.h"
#include "timetable/attendance/Pointages.h"

#include <QWidget>

// The marks that the user makes on a session of the attendance mode: asks which part of it is meant, then records it.
class ActesPointage
{
public:
    ActesPointage(Contexte& contexte, QWidget* fenetre) : contexte(contexte), fenetre(fenetre) {}

    // Each one turns its mark over. `absente`: the session bears the mark of an absence.
    void Absence(const SeancePointee& ou, const Cellule& cellule, bool absente);
    // Nobody is absent from a make-up session that no longer takes place.
    void Oublier_Absence(const SeancePointee& ou, const Cellule& cellule);
    // What the roll is called for: the subject of one part, when the session has several.
    QString Matiere_Appelee(const Seine& seance) const;
    void Presence(const SeancePointee& ou, const Cellule& cellule, const Vue& vue);
    void Absence_Globale(const SeancePointee& ou, const Cellule& cellule, const Vue& vue);

private:
    Pointages Ecrire() { return {contexte.base, contexte.utilisateur.Niveau()}; }
    PartAbsente Demander_Part(const Seine& seance) const;
    int Demander_Semaine() const;                                          // 1 or 2
    int Demander_Groupe(const Seine& seance, bool classe_entiere) const;   // 0 the whole class, −1 no answer

    Contexte& contexte;
    QWidget* fenetre;
};
