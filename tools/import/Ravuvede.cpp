// Imports lists of teachers, students, rooms and plans.

#include "program/Programme.h"
#include "tools/import/Importation.h"

int main(int argc, char** argv)
{
    return Executer<Import::Importation>(argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .icone = "importer"});
}
