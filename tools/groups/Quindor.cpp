// The program of the sheets for the notice board.

#include "program/Programme.h"
#include "tools/groups/FenetreGroupes.h"

int main(int argc, char** argv)
{
    return Executer<Quindor::FenetreGroupes>(
        argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .domaines = Demarrage::tous, .icone = "classes"});
}
