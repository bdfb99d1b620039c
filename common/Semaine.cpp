#include "common/Semaine.h"

#include <algorithm>

namespace
{
template <typename T>
auto& Place(T& grille, const Semaine& semaine, const Position& p)
{
    if (!semaine.Contient(p))
        throw Erreur(QStringLiteral("Hors de la grille : %1").arg(p.Code()));
    return grille[size_t(semaine.Colonne(p.jour))][size_t(p.rangee - 1)];
}
}

Cellule& Semaine::operator[](const Position& p)
{
    return Place(cellules, *this, p);
}

const Cellule& Semaine::operator[](const Position& p) const
{
    return Place(cellules, *this, p);
}

Icone& Semaine::Marque(const Position& p)
{
    return Place(icones, *this, p);
}

Icone Semaine::Marque(const Position& p) const
{
    return Place(icones, *this, p);
}

int Semaine::Nb_Lignes() const
{
    return *std::max_element(Nb_Seances.begin(), Nb_Seances.end());
}
