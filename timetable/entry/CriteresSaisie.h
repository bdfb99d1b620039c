#pragma once

#include "platform/Reglages.h"

// What the user narrows the lists of the entry dialog to. Each group counts only while it is switched on; an empty text
// sets no condition. Kept from one use to the next.
struct CriteresSaisie
{
    bool Selection_Enseignant = false;
    QString Ens_Dep, Ens_Grd, Ens_Natu;

    bool Selection_Matiere = false;
    QString Mat_Dep, Mat_Cla, Mat_Per, Mat_Pan;   // "Cla" is a category
    bool Mat_Dido = false;                        // from the study plan

    bool Selection_Salle = false;
    QString Salle_Cap, Salle_Nat, Salle_Zone;   // at least so many places

    static CriteresSaisie Lire(const Reglages& reglages);
    void Ecrire(Reglages& reglages) const;
};
