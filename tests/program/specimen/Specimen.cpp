// The smallest program of the suite: a window, a login, captions in three languages and a skin.

#include "program/Programme.h"
#include "tests/program/specimen/FenetreSpecimen.h"

int main(int argc, char** argv)
{
    return Executer<FenetreSpecimen>(
        argc, argv, {.seule = true, .connexion = Demarrage::Toujours, .domaines = {Utilisateur::Normal, Utilisateur::Etendu}});
}
