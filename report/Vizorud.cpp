// The report program.

#include "program/Programme.h"
#include "report/chooser/Choix.h"

int main(int argc, char** argv)
{
    return Executer<Rapports::Choix>(argc, argv,
        {.base = Demarrage::Fichier_Ou_Serveur,
            .connexion = Demarrage::Toujours,
            .domaines = {Utilisateur::Normal, Utilisateur::Etendu},
            .icone = "rapports"});
}
