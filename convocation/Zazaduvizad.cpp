// The letter program: it fills a template with the lines that another program hands over.

#include "convocation/main/Convo.h"
#include "convocation/main/SansFenetre.h"
#include "program/Programme.h"

#include <cstdio>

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
        auto lettre = std::make_unique<Convo>(contexte, remise);
        if (ligne.Contient(Remise::retour))
            lettre->Partie = [](const QString& ou) { std::printf("%s\n", qUtf8Printable(ou)); };
        return lettre;
    };
    const auto imprime = [](const LigneCommande& ligne) { return Remise::Lire(ligne, {}).imprimer; };   // a name may hold the word
    const int code = Executer(argc, argv, {.domaines = Demarrage::tous, .icone = "courrier", .sans_temoin = imprime}, fabrique);
    return reussi ? code : 1;
}
