#include "report/viewer/Largeurs.h"

#include <algorithm>
#include <cmath>

namespace Rapports
{
std::vector<int> Repartir(const std::vector<Besoin>& besoins, int total)
{
    double textes = 0, minimum = 0, format = 0;
    for (const Besoin& besoin : besoins) {
        textes += besoin.textes;
        minimum += besoin.minimum;
        format += besoin.format;
    }
    // One scale is searched for: that of the format where the texts fit, else the width that no column may pass.
    const bool serre = textes > total, sur_deux = minimum <= total;
    const auto largeur = [&](const Besoin& besoin, double echelle) {
        const double part = format > 0 ? besoin.format / format : 1.0 / double(besoins.size());
        return serre ? std::clamp(echelle, sur_deux ? besoin.minimum : 0, besoin.textes) : std::max(besoin.textes, part * echelle);
    };
    double bas = 0, haut = total;
    while (haut - bas > 0.1) {
        const double milieu = (bas + haut) / 2;
        double somme = 0;
        for (const Besoin& besoin : besoins)
            somme += largeur(besoin, milieu);
        (somme > total ? haut : bas) = milieu;
    }

    std::vector<int> largeurs;
    double fin = 0;
    int debut = 0;
    for (const Besoin& besoin : besoins) {
        fin += largeur(besoin, bas);
        largeurs.push_back((&besoin == &besoins.back() ? total : int(std::lround(fin))) - debut);
        debut += largeurs.back();
    }
    return largeurs;
}
}
