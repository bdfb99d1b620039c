// The program of the pedagogical days.

#include "program/Programme.h"
#include "tools/pedagogy/FenetreJournees.h"

int main(int argc, char** argv)
{
    return Executer<Pedagogie::FenetreJournees>(argc, argv, {.seule = true, .base = Demarrage::Fichier_Ou_Serveur, .icone = "matieres"});
}
