// Makes and removes the semester "Ramadan".

#include "program/Programme.h"
#include "tools/ramadan/FrRam.h"

int main(int argc, char** argv)
{
    return Executer<Ramadan::FrRam>(argc, argv, {.icone = "semaine-actuelle"});
}
