// The grade program.

#include "program/Programme.h"
#include "tools/grades/Frm_SN.h"

int main(int argc, char** argv)
{
    return Executer<Notes::Frm_SN>(argc, argv,
        {.base = Demarrage::Fichier_Ou_Serveur,
            .connexion = Demarrage::Toujours,
            .domaines = {Utilisateur::Normal, Utilisateur::Etendu},
            .icone = "etudiants"});
}
