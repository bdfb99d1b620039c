// The style designer. Its whole command line is the name of the style to open.

#include "program/Programme.h"
#include "tools/designer/Form1.h"

int main(int argc, char** argv)
{
    return Executer<Createur::Form1>(argc, argv, {.seule = true, .base = Demarrage::Sans_Base, .icone = "modifier"});
}
