// The program of the study plans. With "Enseignant=" on its line it shows only the specialities, of the teacher who is named there.

#include "platform/Programmes.h"
#include "program/Programme.h"
#include "tools/studies/FenetreEtudes.h"
#include "tools/studies/FrmSpecialite.h"

namespace
{
// Each window exists once, but neither bars the other: the timetable asks for a teacher while the plans are open.
std::unique_ptr<QWidget> Premiere_Fenetre(Contexte& contexte, const LigneCommande& ligne)
{
    if (const std::optional<QString> enseignant = ligne.Apres("Enseignant=")) {
        auto fenetre = std::make_unique<Etudes::FrmSpecialite>(contexte, *enseignant);
        Programmes::Fermer_Fenetre(fenetre->objectName());   // that of an earlier teacher, which stores as it goes
        return fenetre;
    }
    return Programmes::Seule_Instance() ? std::make_unique<Etudes::FenetreEtudes>(contexte) : nullptr;
}
}

int main(int argc, char** argv)
{
    return Executer(argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .icone = "dido-etude"}, Premiere_Fenetre);
}
