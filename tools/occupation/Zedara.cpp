// The program that shows the occupation of the rooms.

#include "program/Programme.h"
#include "tools/occupation/PlClasse.h"

int main(int argc, char** argv)
{
    return Executer<Zedara::PlClasse>(argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .domaines = Demarrage::tous, .icone = "salles"});
}
