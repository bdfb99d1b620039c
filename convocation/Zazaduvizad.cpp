// The letter program: it fills a template with the lines that another program hands over.

#include "convocation/main/Convo.h"
#include "convocation/main/SansFenetre.h"
#include "program/Programme.h"

int main(int argc, char** argv)
{
    using namespace Convocation;
    bool reussi = true;
    const Fabrique fabrique = [&](Contexte& contexte, const LigneCommande& ligne) -> std::unique_ptr<QWidget> {
        Remise remise = Remise::Recevoir(ligne);
        if (remise.modele.isEmpty() && contexte.textes.Mode_Arabe())
            remise.modele = "convocation_ar.rtf";
        if (remise.imprimer) {
            reussi = Tirer_Sans_Fenetre(contexte, remise, ligne.Contient(Remise::retour));
            return nullptr;
        }
        return std::make_unique<Convo>(contexte, remise);
    };
    const auto imprime = [](const LigneCommande& ligne) { return Remise::Lire(ligne, {}).imprimer; };   // a name may hold the word
    const int code = Executer(argc, argv, {.domaines = Demarrage::tous, .icone = "courrier", .sans_temoin = imprime}, fabrique);
    return reussi ? code : 1;
}
