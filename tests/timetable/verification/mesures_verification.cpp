#include "controls/look/Apparence.h"
#include "tests/school/Mesure.h"
#include "timetable/window/Emploi2.h"

#include <QAbstractButton>
#include <QApplication>
#include <QTest>

namespace
{
// From the click to the painted report. The window has shown a class, so it has read the semester.
const Mesure ligne("verification", [](Chantier& chantier) {
    Appliquer_Apparence(*qApp, chantier.contexte.textes.langue);
    Emploi2 fenetre(chantier.contexte, false);
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    auto* bouton = fenetre.findChild<QAbstractButton*>("KiFlaXP5");
    return chantier.Rapport([&] {
        bouton->click();
        fenetre.repaint();
    });
});
}
