#include "tests/school/Mesure.h"
#include "tools/groups/FenetreGroupes.h"

#include <QAbstractButton>
#include <QTest>

namespace
{
// "Page suivante": eight other classes, with all that their boxes can tell.
const Mesure ligne("sheet", [](Chantier& chantier) {
    chantier.contexte.base.Ecrire("UPDATE `CatClasse` SET `Nom`='GL' WHERE `Nom`='GL1'");   // nine years of five classes
    Quindor::FenetreGroupes fenetre(chantier.contexte);
    fenetre.resize(1366, 740);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    const auto cliquer = [&](const QString& nom) {
        fenetre.findChild<QAbstractButton*>(nom)->click();
        fenetre.repaint();
    };
    cliquer("XOpEns");
    cliquer("XOplSal");
    constexpr int pages_pleines = 5;
    int page = 1;
    const auto revenir = [&] {
        if (page == pages_pleines)
            for (; page > 1; --page)
                cliquer("Command2");
        ++page;
    };
    return chantier.Rapport([&] { cliquer("Command3"); }, revenir);
});
}
