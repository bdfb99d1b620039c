#pragma once

#include "common/school/Calendrier.h"
#include "platform/Reglages.h"

// How the study office computes loads: a choice of the timetable file, the same at every station.
struct CalculCharges
{
    int Methode = 1;           // of the overtime: a HeuresSup::Methode
    bool En_Heures = true;     // else in standard sessions
    bool Difference = false;   // a session of every other week counts in full

    // The settings of the station tell what an older file doesn't.
    static CalculCharges Lire(const Base& base, const Reglages& reglages);
    bool operator==(const CalculCharges&) const = default;
};

// Those semesters of a year's mean that have no session at all yet. Until they do, whoever gives his hours seems to owe some. None where
// they are less than an eighth of the year: a week of holidays or exams that is a period of its own stays empty.
std::vector<Calendrier::Tranche> Semestres_Vides(const Base& base);
QString Dire_Annee_Incomplete(const std::vector<Calendrier::Tranche>& vides, Langue langue);   // "" where none is empty
