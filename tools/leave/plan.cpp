// The program of the leave plan.

#include "program/Programme.h"
#include "tools/leave/FenetreConges.h"

int main(int argc, char** argv)
{
    return Executer<Conges::FenetreConges>(argc, argv, {.seule = true, .icone = "semaine-actuelle"});
}
