#pragma once

#include "common/school/Examens.h"

// Exams for tests.

// The functions below call it.

// Examines every class of a filled school in the first exam week of each semester: up to `par_classe` of the subjects that it is
// taught, each with its teacher as responsible, one or two supervisors and mostly one room. Every fifth class shares its first exam
// with the next one. A third as many tests stand in the first control week, and every seventh teacher refuses a session at which
// he is free. Nobody and nothing is in two places of a week at once, and the same school always gets the same exams.
void Examiner_Ecole(Base& base, int par_classe = 10);

// One exam, written as a clerk would tell it: Poser_Examen(base, {"GL1 A", "Lundi2", "Analyse", {"S 2"}, {"Haddad", "Mrad"}}).
struct ExamenEssai
{
    QString classe, place, matiere;
    QStringList salles = {}, surveillants = {}, responsables = {};
    QString debut = {};   // "": the usual start of its row
    int duree = 90;
    bool commune = false;
    int tranche = 1;
    SemaineExamen semaine = SemaineExamen::Examen1;
};
void Poser_Examen(Base& base, const ExamenEssai& examen);
