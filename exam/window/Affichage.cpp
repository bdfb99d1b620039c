#include "exam/window/Affichage.h"

#include "exam/main/Cles.h"

#include <algorithm>

namespace Vodura
{
namespace
{
// Boxes are stored as 0 and 1; "True" and "False" are understood too.
struct Boite
{
    Cle<int> cle;
    bool Affichage::*valeur;
};

constexpr Boite gardees[] = {
    {Cles::Montrer_Heure, &Affichage::Heure},
    {Cles::Commun_Visible, &Affichage::Commune},
    {Cles::Grille_Visible, &Affichage::Grille_Visible},
    {Cles::Imprimante_NB, &Affichage::Noir_Blanc},
};

bool Cochee(const Reglages& reglages, const Cle<int>& cle)
{
    return reglages.Lire(Cle<bool>{cle.nom, cle.defaut != 0});
}
}

std::optional<double> Lire_Zoom(const QString& texte)
{
    bool nombre = false;
    const double zoom = texte.trimmed().replace(',', '.').toDouble(&nombre);
    if (!nombre || !(zoom > 0))
        return {};
    return std::clamp(zoom, Affichage::zoom_minimum, Affichage::zoom_maximum);
}

Affichage Affichage::Lire(const Reglages& reglages)
{
    Affichage affichage;
    for (const auto& [cle, valeur] : gardees)
        affichage.*valeur = Cochee(reglages, cle);
    affichage.Espace_Fixe = Cochee(reglages, Cles::Mode);
    affichage.Tranche = reglages.Lire(Cles::Tranche);
    affichage.Zoom = Lire_Zoom(reglages.Lire(ClesExamens::Zoom)).value_or(1);
    return affichage;
}

void Affichage::Ecrire(Reglages& reglages, const Affichage& lu) const
{
    for (const auto& [cle, valeur] : gardees)
        if (this->*valeur != lu.*valeur)
            reglages.Ecrire(cle, int(this->*valeur));
    if (Tranche != lu.Tranche)
        reglages.Ecrire(Cles::Tranche, Tranche);
}
}
