#pragma once

#include "common/school/Disponibilites.h"

// The exam sessions that a teacher refuses to supervise: one row of `Refus_Ex` a semester, which holds for its four weeks.
namespace Vodura::RefusExamens
{
using Changements = std::map<Position, bool>;   // true: refused

// `jour_absent` is the day that the week lacks.
Masques Lire(const Base& base, const QString& enseignant, int tranche, int jour_absent);
QHash<QString, Masques> Lire_Tous(const Base& base, int tranche, int jour_absent);   // by folded name
Masques Appliquer(Masques masques, const Changements& changements);

// Changes these sessions only: those that another station has marked meanwhile, and those that the shown week lacks, stay.
// The teacher has a row afterwards, also when he refuses nothing.
void Ecrire_Refus(Base& base, const QString& enseignant, int tranche, int jour_absent, const Changements& changements);
}
