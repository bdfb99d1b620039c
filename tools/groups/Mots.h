#pragma once

#include "common/sessions/Temps.h"

namespace Quindor
{
// The sheet speaks French or Arabic. "/French" on the command line wins over "/Arabic", and that over the setting.
Langue Choisir_Langue(const QString& reglage, const QString& ligne);

// The words that are drawn on it.
struct Mots
{
    std::array<QString, 6> jours;
    QString du, au;
    QString titre;                    // at the start
    QString enseignements, examens;   // once the user has chosen
    QString mention, legende;         // at the foot of the paper
    QString sans_classe;              // in place of the rows

    static const Mots& De(Langue langue);
};
}
