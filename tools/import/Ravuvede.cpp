// Imports lists of teachers, students, rooms and plans.

#include "program/Programme.h"
#include "tools/import/Importation.h"

int main(int argc, char** argv)
{
    return Executer<Import::Importation>(argc, argv,
        {.base = Demarrage::Fichier_Ou_Serveur,
            // An import can give any teacher a new password: open to all, it would undo the logins of the other programs.
            .connexion = Demarrage::En_Reseau,
            .domaines = {Utilisateur::Etendu},
            .icone = "importer"});
}
