// Imports lists of teachers, students, rooms and plans.

#include "program/Programme.h"
#include "tools/import/Importation.h"

int main(int argc, char** argv)
{
    // The record editor closes as it starts us: minimised, nothing would be left to see.
    return Executer<Import::Importation>(argc, argv, {.base = Demarrage::Fichier_Ou_Serveur, .icone = "importer", .reductible = false});
}
