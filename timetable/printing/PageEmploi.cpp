#include "timetable/printing/PageEmploi.h"

Page Imprimer_Emploi(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge)
{
    MiseEnPage de_la_vue = mise;
    de_la_vue.seances.vue = emploi.vue;
    const TextesPage textes = Lire_Textes_Page(contexte, entete, emploi, mise, charge);
    return Imprimer_Emploi(textes, emploi.grille, emploi.semaine, de_la_vue, &emploi.vues.libelles);
}
