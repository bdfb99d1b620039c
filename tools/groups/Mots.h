#pragma once

#include "common/sessions/Temps.h"

namespace Quindor
{
// The words that are drawn on it.
struct Mots
{
    std::array<QString, 7> jours;   // Monday first
    QString du, au;
    QString titre;                        // at the start
    QString enseignements, examens;       // once the user has chosen
    QString legende;                      // at the foot of the paper
    QString responsables, surveillants;   // … of exams
    QString en_avance;                    // a red box
    QString sans_classe;                  // in place of the rows

    static const Mots& De(Langue langue);
};
}
