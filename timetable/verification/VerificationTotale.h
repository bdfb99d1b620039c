#pragma once

#include "common/run/Contexte.h"

// What the total verification is to look at. Session rows are checked in every semester, against the whole tables.
struct DemandeVerification
{
    int tranche = 1;                // whose double bookings are looked for
    QStringList classes = {};       // whose categories and sessions are checked
    QStringList salles = {};        // in the order of the report
    QStringList enseignants = {};   // the same
    bool Normaliser = false;        // teachers' titles are put right
    bool Chk_Corection = false;     // teachers that only sessions name get a record
};

// The report, one finding a line.
struct RapportVerification
{
    QStringList lignes;
    int Nb_Conflits = 0;
    bool complet = true;   // false when a part could not be done; a line says why
};

// Checks the stored timetable.
RapportVerification Verification_Totale(Contexte& contexte, const DemandeVerification& demande);
