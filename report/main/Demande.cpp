#include "report/main/Demande.h"

namespace Rapports
{
std::vector<Destinataire> Entrees(const Contexte& contexte, const Demande& demande)
{
    const Fiche& fiche = Fiche_De(demande.code);
    if (fiche.Par_Enseignant())
        return Remplir_Enseignants(contexte, fiche.statut, demande.generales.departement);
    std::vector<Destinataire> classes;
    if (fiche.liste != Liste::Sans_Liste)
        for (const QString& classe : Remplir_Classes(contexte, demande.generales.departement))
            classes.push_back({classe, {}});
    return classes;
}
}
