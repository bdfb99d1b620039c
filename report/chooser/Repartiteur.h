#pragma once

#include "report/main/Rapport.h"
#include "report/plans/Classeurs.h"

// From a request to its report. Every road passes here, so the rights are checked here. Refusals and failures throw Erreur.
namespace Rapports
{
// Any report but the two of workbooks. Nothing when it was stopped.
std::optional<Rapport> Construire_Rapport(const Contexte& contexte, const Demande& demande, const Suivi& suivi = {});

// "Notes de Classe" and "Feuille de Présence".
Tirage Tirer_Classeurs(const Contexte& contexte, const Demande& demande, const Suivi& suivi = {});
}
