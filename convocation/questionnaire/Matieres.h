#pragma once

#include "platform/Base.h"

namespace Convocation
{
inline constexpr int questions_par_matiere = 4;   // a hand-off lists the subjects once for each

QStringList Lister_Classes(const Base& base);   // in stored order
// What a class is taught in all groups and weeks: each subject once, in the order in which the main program lists them.
QStringList Lister_Matieres_Classe(Base& base, const QString& classe, int tranche);
// The subjects that the lines of a hand-off name.
QStringList Lire_Matieres(const QStringList& lignes);
}
