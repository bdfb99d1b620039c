#pragma once

#include "common/school/Examens.h"

// The shown exams as the text of the clipboard and of Seine.tmp: cell after cell, a line for each slot from 0 to `dernier`.
namespace Vodura::CopieExamens
{
inline constexpr QLatin1String fichier("Seine.tmp"), fin_de_ligne("\r\n");

QString Ecrire(const std::vector<Examen>& cellules, SemaineExamen semaine, int dernier);

// Of the file, which ends in one more empty line. Nothing unless it is a copy of exams that was taken from a grid with these places.
std::optional<std::vector<Examen>> Lire(const QString& copie, const std::vector<Position>& places, int dernier);
}
