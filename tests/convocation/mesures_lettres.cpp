#include "convocation/main/Modele.h"
#include "convocation/main/Tirage.h"
#include "tests/convocation/Courriers.h"
#include "tests/school/Mesure.h"

namespace
{
// From the template's file to the PDF's, with 200 lines of seven columns.
const Mesure ligne("letter", [](Chantier& chantier) {
    Courriers::Installer();
    Remise remise = Courriers::Convocation("Haddad", 200);
    remise.en_fichier = true;
    const Contexte& contexte = chantier.contexte;
    return chantier.Rapport(
        [&] { Convocation::Imprimer_Document(contexte, remise, Convocation::Faire_Lettre(contexte, remise).lettre); }, {}, 5);
});
}
