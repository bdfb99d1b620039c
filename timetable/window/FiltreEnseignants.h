#pragma once

#include "platform/Base.h"

// Which teachers the timetable window offers. What is left empty restricts nothing.
struct FiltreEnseignants
{
    QString grade;            // key of `Grade`
    QString statut;           // "PERmanent", "CONtractuel", "VACataire"
    std::vector<int> types;   // gives, as first teacher, sessions of one of these types in the semester
    int tranche = 1;
    std::optional<QString> departement;   // its teachers
    bool neutres = false;                 // … and those who belong to none

    QStringList Chercher(const Base& base) const;   // names in alphabetical order
};
