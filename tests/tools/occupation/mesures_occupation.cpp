#include "tests/school/Mesure.h"
#include "tools/occupation/FenetreOccupation.h"

#include <QAbstractButton>
#include <QTest>

namespace
{
// "Page Suivante": rooms that were not shown before.
const Mesure ligne("occupation", [](Chantier& chantier) {
    Zedara::FenetreOccupation fenetre(chantier.contexte);
    fenetre.resize(1366, 740);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    const auto tourner = [&] {
        fenetre.findChild<QAbstractButton*>("Command3")->click();
        fenetre.repaint();
    };
    return chantier.Rapport(tourner, {}, 10);
});
}
