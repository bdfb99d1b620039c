// Copies tables between database files and compacts them.

#include "program/Programme.h"
#include "tools/duplicator/Form1.h"

int main(int argc, char** argv)
{
    return Executer<Veriruruv::Form1>(argc, argv, {.base = Demarrage::Sans_Base, .icone = "dupliquer"});
}
