// The program that shows the occupation of the rooms.

#include "program/Programme.h"
#include "tools/occupation/FenetreOccupation.h"

int main(int argc, char** argv)
{
    return Executer<Zedara::FenetreOccupation>(
        argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .domaines = Demarrage::tous, .icone = "salles"});
}
