#pragma once

#include "common/sessions/Seine.h"

// The cells of a grid as a text, one line for each slot, and the file Seine.tmp in which it waits to be pasted.
// The timetable and the exam program share that file. Each has its own rules on what travels, and on what it takes.
namespace CopieSemaine
{
QString Ecrire(const std::vector<Seine>& cellules);

// Nothing unless the text holds just `nombre` cells, all of a type that exists.
std::optional<std::vector<Seine>> Lire(const QString& copie, size_t nombre);

void Garder(const QString& copie);   // into the file. Throws Erreur
QString Reprendre();                 // what was kept last, "" when there is no file. Throws Erreur
}
