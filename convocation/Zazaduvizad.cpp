// The letter program: it fills a template with the lines that another program hands over.

#include "convocation/main/Convo.h"
#include "convocation/main/SansFenetre.h"
#include "program/Programme.h"

int main(int argc, char** argv)
{
    using namespace Convocation;
    bool reussi = true;
    const Fabrique fabrique = [&](Contexte& contexte, const LigneCommande& ligne) -> std::unique_ptr<QWidget> {
        const Remise remise = Remise::Recevoir(ligne);
        if (remise.imprimer) {
            reussi = Tirer_Sans_Fenetre(contexte, remise);
            return nullptr;
        }
        Ouvrir_Emplois(contexte);
        return std::make_unique<Convo>(contexte, remise);
    };
    // The timetable is opened above, so that a run without a window does not wait at the message about a missing one.
    const int code = Executer(argc, argv, {.base = Demarrage::Sans_Base, .icone = "courrier", .sans_temoin = "Print"}, fabrique);
    return reussi ? code : 1;
}
