#include "controls/look/Apparence.h"
#include "tests/school/Mesure.h"
#include "tools/studies/FenetreEtudes.h"

#include <QApplication>
#include <QCheckBox>
#include <QTest>

namespace
{
// From the click on "Afficher Tout" to the painted grid of 5,000 lines.
const Mesure ligne("plans", [](Chantier& chantier) {
    Base& base = chantier.contexte.base;
    const std::vector<LigneEtude> modeles = LigneEtude::Lire(base);
    std::vector<LigneEtude> lignes;
    for (size_t n = modeles.size(); n < 5000; ++n)
        lignes.emplace_back(modeles[n % modeles.size()]).Module = "Module " + QString::number(n * 37 % 400);
    Ajouter_Lignes(base, lignes);

    Appliquer_Apparence(*qApp, chantier.contexte.textes.langue);
    Etudes::FenetreEtudes fenetre(chantier.contexte);
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    auto* tout = fenetre.findChild<QCheckBox*>("Check1");
    const auto cocher = [&](bool coche) {
        if (tout->isChecked() != coche)
            tout->click();
        fenetre.repaint();
    };
    return chantier.Rapport([&] { cocher(true); }, [&] { cocher(false); });
});
}
