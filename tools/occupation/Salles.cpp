#include "tools/occupation/Salles.h"

namespace Zedara
{
std::vector<Salle> Lire_Salles(const Base& base)
{
    std::vector<Salle> salles;
    for (const Ligne& ligne : base.Lire("SELECT * FROM `Salle` WHERE `Nom`<>'' ORDER BY `Nom`"))
        salles.push_back({
            .nom = ligne.Texte("Nom"),
            .places = ligne.Nulle("Places") ? std::nullopt : std::optional(ligne.Entier("Places")),
            .zone = ligne.Entier("Zone"),
            .departement = ligne.Texte("Département").trimmed(),
        });
    return salles;
}

bool FiltreSalles::Retient(const Salle& salle) const
{
    const bool du_departement = departement && (salle.departement.isEmpty() ? neutres : Base::Egaux(salle.departement, *departement));
    return du_departement || (zone == 0 ? !departement : salle.zone == zone);
}

void Pagination::Poser_Nombre(int salles)
{
    Nombre_Salles = salles;
    Tourner(0);
}

void Pagination::Poser_Lignes(int lignes)
{
    const int premiere = page * Par_Page();
    Total_L_P = std::clamp(lignes, 0, plus_de_lignes);
    page = Page_De(premiere);
}
}
