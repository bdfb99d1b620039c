#pragma once

#include "common/school/Examens.h"

// The shown exams as the text of CopieSemaine.
namespace Vodura::CopieExamens
{
QString Ecrire(const std::vector<Examen>& cellules, SemaineExamen semaine);

// One exam for each place, empty ones included, then the further ones of joined cells.
// Nothing unless it is a copy of exams.
std::optional<std::vector<Examen>> Lire(const QString& copie);
}
