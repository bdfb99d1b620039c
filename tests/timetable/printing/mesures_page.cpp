#include "tests/school/Mesure.h"
#include "timetable/printing/TextesPage.h"
#include "timetable/printing/Tirage.h"

namespace
{
// The shown week of a class, from "Imprimer" to the whole PDF file.
QString Imprimer(Contexte& contexte, EmploiMontre& emploi)
{
    MiseEnPage mise;
    mise.seances.noms = &contexte.noms;
    mise.seances.types = emploi.vues.Types();
    return Tirage(contexte, emploi, true).Emettre(Imprimer_Emploi(contexte, Entete::Lire(contexte), emploi, mise), emploi.vue.nom);
}

const Mesure page("page", [](Chantier& c) {
    EmploiMontre emploi(c.contexte, false);
    emploi.Choisir_Tranche(0);
    emploi.vue.nom = "GL2 A";
    emploi.Afficher_Emploi({});
    return c.Rapport([&] { Imprimer(c.contexte, emploi); });
});
}
