#include "tests/school/Mesure.h"
#include "tools/duplicator/Copies.h"

#include <QTemporaryDir>

namespace
{
const Mesure ligne("table-copy", [](Chantier& chantier) {
    const QTemporaryDir dossier;
    const QString source = chantier.contexte.base.Chemin(), destination = dossier.filePath("Copie.mdb");
    Veriruruv::Compacter(source, destination);
    return chantier.Rapport([&] { Veriruruv::Transferer(source, destination, "Emplois"); }, [] {}, 3);
});
}
