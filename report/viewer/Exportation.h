#pragma once

#include "report/viewer/GrilleRapport.h"

// All rows of a report with its shown columns, as a text with tabs and as a workbook. An older file stays until the new one is
// whole; a failure throws Erreur.
namespace Rapports
{
void Exporter_Texte(const GrilleRapport& grille, const QString& chemin);
// False when it was stopped; nothing is written then.
bool Exporter_Classeur(const GrilleRapport& grille, const QString& chemin, const Suivi& suivi = {});
}
