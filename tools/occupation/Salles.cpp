#include "tools/occupation/Salles.h"

namespace Zedara
{
std::vector<Salle> Lire_Salles(const Base& base)
{
    std::vector<Salle> salles;
    const Lignes lignes = base.Lire("SELECT * FROM `Salle` WHERE `Nom`<>'' ORDER BY `Nom`");
    const bool zones = lignes.Contient("Zone"), departements = lignes.Contient("Département");   // an older file lacks them
    for (const Ligne& ligne : lignes)
        salles.push_back({
            .nom = ligne.Texte("Nom"),
            .places = ligne.Nulle("Places") ? std::nullopt : std::optional(ligne.Entier("Places")),
            .zone = zones ? ligne.Entier("Zone") : 0,
            .departement = departements ? ligne.Texte("Département").trimmed() : QString(),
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
