// The exam program.

#include "exam/main/TablesExamens.h"
#include "exam/window/Examen2.h"
#include "program/Programme.h"

int main(int argc, char** argv)
{
    const Demarrage demarrage{.seule = true, .domaines = Demarrage::tous, .grand_ecran = true, .icone = "examens"};
    return Executer(argc, argv, demarrage, [](Contexte& contexte, const LigneCommande&) {
        Vodura::Mettre_A_Jour_Examen(contexte.base);
        return std::make_unique<Vodura::Examen2>(contexte);
    });
}
