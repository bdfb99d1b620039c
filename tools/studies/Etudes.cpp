// The program of the study plans. With "Enseignant=" on its line it shows only the specialities, of the teacher who is named there.

#include "program/Programme.h"
#include "tools/studies/FrEtud.h"
#include "tools/studies/FrmSpecialite.h"

int main(int argc, char** argv)
{
    const auto fabrique = [](Contexte& contexte, const LigneCommande& ligne) -> std::unique_ptr<QWidget> {
        if (const std::optional<QString> enseignant = ligne.Apres("Enseignant="))
            return std::make_unique<Etudes::FrmSpecialite>(contexte, *enseignant);
        return std::make_unique<Etudes::FrEtud>(contexte);
    };
    return Executer(argc, argv, {.seule = true, .base = Demarrage::Fichier_Ou_Serveur, .icone = "dido-etude"}, fabrique);
}
