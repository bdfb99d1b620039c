#pragma once

#include "platform/Classeur.h"
#include "platform/Document.h"
#include "timetable/loads/Charges.h"

// A teacher's load as a document and as a workbook, filled into the templates CHARGE_PED and CHARGE-pedagogique.
// Both tell the first two semesters and the year, which `enseignant` must hold; the sessions listed are those of `tranche`.
Document Generer_Charge_Word(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche);
// FicheIncomplete when his record has no grade, or in a faculty no department.
struct FicheIncomplete : Erreur
{
    using Erreur::Erreur;
};
Classeur Generer_Charge_Excel(const Contexte& contexte, const ChargesEnseignant& enseignant, int tranche, bool avec_resume);
