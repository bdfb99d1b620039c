#pragma once

#include "common/sessions/Semestre.h"

// A word behind a written PDF, which no reader shows: by it a program of the suite knows what the file was made of. Times of files would
// not tell: the clocks of two stations differ, and a timetable is stored for other reasons too.
namespace Filigrane
{
void Noter(const QString& fichier, const QString& mot);   // one word, in ASCII. Only behind a PDF, and not an empty one
QString Lire(const QString& fichier);                     // "" when there is none

// Before the word of a letter into which its user has written.
inline const QString Retouchee = QStringLiteral("Retouchee/");

// Of a teacher's printed week. It changes with each of his sessions, and tells the number of the semester: "Emploi/1/5f2a…".
QString De_L_Emploi(const Semestre& semestre, const QString& enseignant);
}
