#pragma once

#include "common/look/Couleurs.h"
#include "report/viewer/Disposition.h"

#include <QRgb>

// Rapports2.ini in the program folder: the colours of all reports, and the headings that the administrator gave to each.
// A missing file, section or key gives what the program has itself. Writing keeps the rest of the file, and throws Erreur.
namespace Rapports
{
struct Teintes
{
    QRgb entetes = Couleurs::Marine, alternee = 0xffE0E0E0, titres = Couleurs::Doux_Papier, separateurs = 0xff00C0C0;

    bool operator==(const Teintes&) const = default;
};

Teintes Lire_Teintes();
void Ecrire_Teintes(const Teintes& teintes);

// The report's own layout, with what the file changes in it.
Disposition Lire_Disposition(const Contexte& contexte, const Rapport& rapport);
void Ecrire_Disposition(const Contexte& contexte, const Rapport& rapport, const Disposition& disposition);
void Oublier_Disposition(const Contexte& contexte, const Rapport& rapport);
}
