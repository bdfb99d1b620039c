#include "tests/Gestes.h"
#include "tests/school/Annee.h"
#include "tests/school/Mesure.h"
#include "timetable/window/Emploi2.h"

namespace
{
// The absences and make-up sessions of all classes over a year, from "Générer" to the painted list.
const Mesure notes("notes", [](Chantier& c) {
    Vivre_Une_Annee(c.contexte.base);
    Emploi2 fenetre(c.contexte, true);
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    Controle<QComboBox>(&fenetre, "CbNotes")->setCurrentText("Tout Temps");
    Controle<QAbstractButton>(&fenetre, "Chk_TCL")->setChecked(true);
    return c.Rapport([&] {
        Controle<QAbstractButton>(&fenetre, "KiFlaXP10")->click();
        fenetre.repaint();
    });
});
}
