#pragma once

#include <QString>

// The workbook that goes with an exported text.
namespace Import
{
// One cell for each field between tabs. Numbers become numbers; "007" and "=A1" stay the texts that they are. Throws Erreur.
void Texte_Vers_Classeur(const QString& texte, const QString& classeur);
}
