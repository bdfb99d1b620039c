// The program of the pedagogical distribution.

#include "program/Programme.h"
#include "tools/distribution/FrRepart.h"

int main(int argc, char** argv)
{
    return Executer<Distribution::FrRepart>(argc, argv, {.seule = true, .base = Demarrage::Fichier_Ou_Serveur, .icone = "affectations"});
}
