#pragma once

#include "platform/Base.h"

namespace Zedara
{
struct Salle
{
    QString nom;
    std::optional<int> places;   // nothing when its record does not tell
    int zone = 0;
    QString departement = {};
};

std::vector<Salle> Lire_Salles(const Base& base);   // by name

// Which rooms are listed. With a zone and a department: those of the one and those of the other.
struct FiltreSalles
{
    int zone = 0;   // 0: no matter
    std::optional<QString> departement = {};
    bool neutres = false;   // rooms of no department count as the department's

    bool Retient(const Salle& salle) const;
    bool operator==(const FiltreSalles&) const = default;
};

// The list of rooms, a page at a time.
struct Pagination
{
    static constexpr int plus_de_lignes = 29;

    int Nombre_Salles = 0;
    int Total_L_P = 19;   // number of the last row of a page, from 0
    int page = 0;

    int Par_Page() const { return Total_L_P + 1; }
    int Pages() const { return std::max(1, (Nombre_Salles + Total_L_P) / Par_Page()); }
    int Page_De(int salle) const { return salle / Par_Page(); }

    void Tourner(int pages) { page = std::clamp(page + pages, 0, Pages() - 1); }
    void Poser_Nombre(int salles);   // the page stays while there is one of its number
    void Poser_Lignes(int lignes);   // the first room that was shown stays in sight
};
}
