// The style designer. Its whole command line is the name of the style to open.

#include "program/Programme.h"
#include "tools/designer/FenetreStyle.h"

int main(int argc, char** argv)
{
    return Executer<Createur::FenetreStyle>(argc, argv, {.seule = true, .base = Demarrage::Sans_Base, .icone = "modifier"});
}
