#include "controls/look/Apparence.h"
#include "tests/school/Mesure.h"
#include "tools/distribution/FrmSpec.h"

#include <QApplication>
#include <QPixmap>

namespace
{
// From the making of the window to its painted grid of 600 teachers by 100 subjects.
const Mesure ligne("specialities", [](Chantier& chantier) {
    Base& base = chantier.contexte.base;
    std::vector<QVariantList> matieres;
    for (size_t n = Distribution::Lire_Intitules(base, "Matière").size(); n < 100; ++n)
        matieres.push_back({"Matière " + QString::number(n)});
    base.Ecrire_Tout("INSERT INTO `Matière` (`Nom`) VALUES (?)", matieres);

    Appliquer_Apparence(*qApp, chantier.contexte.textes.langue);
    return chantier.Rapport([&] {
        Distribution::FrmSpec fenetre(chantier.contexte);
        fenetre.resize(1366, 768);
        fenetre.grab();
    });
});
}
