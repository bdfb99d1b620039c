#include "exam/main/TablesExamens.h"
#include "exam/window/Examen2.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Mesure.h"

#include <QTest>

namespace
{
// From the choice of another class to the painted window.
const Mesure ligne("exam-week", [](Chantier& chantier) {
    Examiner_Ecole(chantier.contexte.base);
    Vodura::Mettre_A_Jour_Examen(chantier.contexte.base);
    Vodura::Examen2 fenetre(chantier.contexte);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    const Lignes classes = chantier.contexte.base.Lire("SELECT `Nom` FROM `Classe`");
    int rang = 0;
    return chantier.Rapport([&] {
        fenetre.Choisir_Nom(classes[++rang].Texte(0));
        fenetre.repaint();
    });
});
}
