#include "tests/school/Mesure.h"
#include "tools/grades/Frm_SN.h"

namespace
{
// Every student has a mark in twelve subjects of both periods.
void Noter_L_Ecole(Base& base)
{
    base.Transaction([&] {
        for (int n = 0; n < 24; ++n)
            base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `Id_Coeff`, `EX`, `Moy`) "
                        "SELECT ?, `Ident`, ?, 5, `Ident` % 21, `Ident` % 21 FROM `Etudiant`",
                {1 + n % 2, "Matière " + QString::number(n / 2)});
    });
}

// Both windows opened and painted, on the first class.
const Mesure ligne("grades", [](Chantier& chantier) {
    Noter_L_Ecole(chantier.contexte.base);
    Fichiers::Ecrire(chantier.banc.Chemin("Appreciations.txt"), "Bien\n");
    const Notes::Aspect aspect;
    return chantier.Rapport([&] {
        Notes::Frm_SN saisie(chantier.contexte);
        saisie.grab();
        Notes::Frm_Bul(chantier.contexte, aspect, saisie, [] { return true; }).grab();
    });
});
}
