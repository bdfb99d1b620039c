// Copies tables between database files and compacts them.

#include "platform/Traduction.h"
#include "program/Programme.h"
#include "tools/duplicator/FenetreCopie.h"

int main(int argc, char** argv)
{
    return Executer(argc, argv, {.base = Demarrage::Sans_Base, .icone = "dupliquer"}, [](Contexte& contexte, const LigneCommande&) {
        // It shows and replaces every table: marks, passwords, accounts, the weekly sessions.
        if (contexte.Connexion_Exigee && !contexte.utilisateur.Est_Administrateur())
            throw Erreur(Traduit("Sur un réseau, seul l'administrateur copie des tables : elles portent aussi les données privées."));
        return std::make_unique<Veriruruv::FenetreCopie>(contexte);
    });
}
