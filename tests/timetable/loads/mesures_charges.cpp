#include "platform/Fichiers.h"
#include "tests/school/Mesure.h"
#include "timetable/loads/ListeCharges.h"

namespace
{
// Every teacher, both semesters and the year: listed, stored and written to the text file, with no session read before.
const Mesure ligne("loads", [](Chantier& c) {
    QStringList noms;
    for (const Ligne& enseignant : c.contexte.base.Lire("SELECT `Nom` FROM `Enseignant`"))
        noms << enseignant.Texte("Nom");
    const auto lister = [&] {
        Charges charges(c.contexte);
        const ListeCharges::Liste liste = ListeCharges::Lister_Charges(c.contexte, charges, noms, Charge::Annee, ListeCharges::Remplacer);
        Fichiers::Ecrire_Texte(Fichiers::Chemin(ListeCharges::Fichier), liste.exportee);
    };
    return c.Rapport(
        lister, [&] { c.contexte.semestres.Oublier(); }, 7);
});
}
