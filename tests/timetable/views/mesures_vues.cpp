#include "controls/week/GrilleSemaine.h"
#include "tests/school/Mesure.h"
#include "tests/school/Poste.h"

#include <QTest>

namespace
{
double Montrer(Chantier& chantier, const Vue& vue)
{
    Poste poste(chantier.banc);
    return chantier.Rapport([&] { poste.vues.Afficher_Emploi(vue, {}, poste.grille, poste.semaine); });
}

// Weeks of two classes take turns on the screen. In milliseconds.
double Peindre(Chantier& chantier)
{
    Poste poste(chantier.banc);
    std::array<Semaine, 2> semaines{poste.semaine, poste.semaine};
    for (const auto& [rang, nom] : {std::pair{0, "GL2 A"}, {1, "GL2 B"}})
        poste.vues.Afficher_Emploi({Vue::Classe, nom}, {}, poste.grille, semaines[size_t(rang)]);
    AffichageSeance affichage;
    affichage.noms = &poste.contexte.noms;
    affichage.types = poste.vues.Types();
    GrilleSemaine fenetre;
    const Mesures mesures = Mesures::Adapter_Ecran({1366, 768}, 198);
    fenetre.Disposer({Plan(poste.grille, mesures, false), mesures, {}, affichage, {}});
    fenetre.resize(fenetre.Taille());
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    size_t montree = 0;
    return Chantier::Chrono([&] {
        fenetre.Montrer(semaines[montree++ % 2], true);
        fenetre.repaint();
    });
}

const Mesure lignes[] = {
    {"class",
        [](Chantier& c) {
            return Montrer(c, {Vue::Classe, "GL2 A"});
        }},
    {"teacher",
        [](Chantier& c) {
            return Montrer(c, {Vue::Enseignant, "Haddad"});
        }},
    {"room",
        [](Chantier& c) {
            return Montrer(c, {Vue::Salle, "S 2"});
        }},
    {"paint", Peindre},
};
}
