// The program of the sheets for the notice board.

#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "program/Programme.h"
#include "tools/groups/Mots.h"
#include "tools/groups/PlClasse.h"

#include <QApplication>

int main(int argc, char** argv)
{
    const Demarrage demarrage{.base = Demarrage::Fichier_Ou_Serveur, .domaines = Demarrage::tous, .skin = true, .icone = "classes"};
    return Executer(argc, argv, demarrage, [](Contexte& contexte, const LigneCommande& ligne) {
        contexte.textes.langue = Quindor::Choisir_Langue(contexte.reglages.Lire(Cles::Langue), ligne.Texte());
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        return std::make_unique<Quindor::PlClasse>(contexte);
    });
}
