#include "tests/school/Mesure.h"
#include "tools/groups/PlClasse.h"

#include <QAbstractButton>
#include <QTest>

namespace
{
// "Page suivante": eight classes that were not shown before, with all that their boxes can tell.
const Mesure ligne("sheet", [](Chantier& chantier) {
    chantier.contexte.base.Ecrire("UPDATE `CatClasse` SET `Nom`='GL' WHERE `Nom`='GL1'");   // nine years of five classes
    Quindor::PlClasse fenetre(chantier.contexte);
    fenetre.resize(1366, 740);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    const auto cliquer = [&](const QString& nom) {
        fenetre.findChild<QAbstractButton*>(nom)->click();
        fenetre.repaint();
    };
    cliquer("XOpEns");
    cliquer("XOplSal");
    return chantier.Rapport([&] { cliquer("Command3"); }, {}, 4);
});
}
