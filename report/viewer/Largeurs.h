#pragma once

#include <vector>

namespace Rapports
{
// What a column asks for, in twips.
struct Besoin
{
    double textes = 0;    // to show its longest text whole
    double minimum = 0;   // on two lines
    double format = 0;    // by the blanks of its heading
};

// Widths that add up to `total`. With room for all they keep the proportions of the format; with less, its blanks give way first, then
// the widest texts take two lines.
std::vector<int> Repartir(const std::vector<Besoin>& besoins, int total);
}
