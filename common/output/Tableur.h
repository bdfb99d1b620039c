#pragma once

#include "common/run/Cles.h"

// Makes a workbook of a text with tabs between the columns; gives the path of what was written. Throws Erreur.
// `texte` is a path, or the name of a file in the program folder. `classeur` ends in ".xls"; the setting Office2007 makes it ".xlsx".
// An older workbook stays until the new one is whole.
QString Texte_Vers_Excel(const QString& texte, const QString& classeur, const Reglages& reglages);
