#pragma once

#include "common/school/Bareme.h"

// The kinds of teaching, numbered as a grade's `Vers` names them.
enum class GenreHeures { Aucun, C, TD, TP };

// What a teacher gives beyond his due load, and the kinds of hours that it is paid as.
struct HeuresSup
{
    double Total = 0;     // the load, in units of the due load
    double Due = 0;       // nothing for who is paid by the hour
    double Heures = 0;    // beyond the due load; below 0 a shortfall
    Repartition genres;   // the hours that are paid, or else the shortfall

    // The ways of sharing the overtime between the kinds, as the setting Methode numbers them.
    enum Methode {
        Genre_Du_Grade = 1,     // all of it in the kind of the due load
        Genre_Principal,        // all of it in the kind that is taught most
        Au_Prorata,             // each kind its share
        Par_Deduction,          // the due load is taken from its own kind, then from one other after the other
        Genre_Le_Plus_Lourd,    // all of it in the kind that weighs most in the due load's units
        Par_Deduction_Groupee   // the due load is taken from its own kind, with which the lighter ones are counted
    };

    // `effectuee`: weekly hours of each kind. A `vacataire` is paid for every one of them, whatever the method.
    static HeuresSup Evaluer(const Repartition& effectuee, const FicheGrade& grade, const Bareme& bareme, bool vacataire, int methode);
};

// The kind with the most hours; of equal ones the later.
GenreHeures Indice_Maximum(const Repartition& heures);

// Halves go to the even neighbour.
double Arrondir_Decimales(double valeur, int decimales = 3);
Repartition Arrondir_Decimales(const Repartition& heures, int decimales = 3);
