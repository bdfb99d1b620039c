#pragma once

#include "common/run/Cles.h"
#include "platform/Nombres.h"

#include <cmath>

// The settings that only the report program reads. The chooser stores those that were changed when it closes.
namespace Cles
{
inline constexpr Cle<int> Ecriture_Condense{u"Ecriture_Condense", 1};
inline constexpr Cle<int> Ecriture_DoubleH{u"Ecriture_DoubleH", 1};
}

namespace Rapports
{
// Taux_G or Taux_PM. Emptied, it is the rate that the suite begins with: a rate of 0 bars whoever was absent once.
inline double Lire_Taux(const Reglages& reglages, const Cles::Texte& cle)
{
    const QString taux = reglages.Lire(cle);
    return Nombres::Valeur(taux.trimmed().isEmpty() ? QString::fromUtf16(cle.defaut) : taux);
}

// The chooser shows a rate like 33.333 % with two decimals.
inline bool Meme_Taux(double montre, double taux)
{
    return std::abs(montre - taux) < 0.01;
}
}
