// The program of the sheets for the notice board.

#include "program/Programme.h"
#include "tools/groups/PlClasse.h"

int main(int argc, char** argv)
{
    return Executer<Quindor::PlClasse>(
        argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .domaines = Demarrage::tous, .icone = "classes"});
}
