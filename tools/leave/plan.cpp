// The program of the leave plan.

#include "program/Programme.h"
#include "tools/leave/Form1.h"

int main(int argc, char** argv)
{
    return Executer<Conges::Form1>(argc, argv, {.seule = true, .icone = "semaine-actuelle"});
}
