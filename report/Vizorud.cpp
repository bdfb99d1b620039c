// The report program.

#include "program/Programme.h"

int main(int argc, char** argv)
{
    return Executer(argc, argv,
        {.base = Demarrage::Fichier_Ou_Serveur,
            .connexion = Demarrage::Sauf_Billet,
            .domaines = {Utilisateur::Normal, Utilisateur::Etendu},
            .skin = true,
            .icone = "rapports"},
        [](Contexte&, const LigneCommande&) { return nullptr; });
}
