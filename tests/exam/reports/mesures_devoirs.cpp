#include "exam/window/Examen2.h"
#include "tests/Gestes.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Mesure.h"

namespace
{
// The exam duties of all teachers, from "Charge des Enseignants" to the painted list and the written file.
const Mesure devoirs("exam-duties", [](Chantier& c) {
    Examiner_Ecole(c.contexte.base);
    Vodura::Examen2 fenetre(c.contexte);
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    Controle<QAbstractButton>(&fenetre, "Statis")->click();
    return c.Rapport([&] {
        Controle<QAbstractButton>(&fenetre, "KiFlaXP6")->click();
        fenetre.repaint();
    });
});
}
