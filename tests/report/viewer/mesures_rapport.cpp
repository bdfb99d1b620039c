#include "report/chooser/Repartiteur.h"
#include "report/viewer/FrmData.h"
#include "tests/report/viewer/AnneeVecue.h"
#include "tests/school/Mesure.h"

namespace
{
// The slowest of the reports that the viewer shows, over the whole school and its whole year: from the request to the painted page.
const Mesure ligne("report", [](Chantier& c) {
    using namespace Rapports;
    c.contexte.base.Transaction([&] { Vivre_Une_Annee(c.contexte.base); });
    Preparer_Rapports(c.contexte);
    double pire = 0;
    for (const Code code : Catalogue(c.contexte)) {
        if (Fiche_De(code).Est_Classeur())
            continue;
        Demande demande = Demande_Annuelle(c.contexte, code);
        demande.Condense = false;
        demande.matieres.lesquelles = ChoixMatieres::Enseignees;
        demande.enseignants.lesquels = ChoixEnseignants::De_Classe;
        const auto montrer = [&] { FrmData(c.contexte, *Construire_Rapport(c.contexte, demande)).grab(); };
        const auto oublier = [&] {
            c.contexte.Ouvrir_Base("MonBrox"), c.contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
        };
        pire = std::max(pire, c.Rapport(montrer, oublier, 5));
    }
    return pire;
});
}
