#pragma once

#include "platform/Reglages.h"

// Makes a workbook of a text with tabs between the columns; gives the path of what was written. Throws Erreur.
// `texte` is a path, or the name of a file in the program folder. `classeur` ends in ".xls"; the setting Office2007 makes it ".xlsx".
// An older workbook stays until the new one is whole.
QString Texte_Vers_Excel(const QString& texte, const QString& classeur, const Reglages& reglages);

// The workbook that goes with an exported text: its name with the ending that the setting Office2007 asks for, and never the same file.
QString Classeur_Voisin(const QString& texte, const Reglages& reglages);
