// Prints what the operations of the day cost on a large school, as ratios to one SELECT of a semester's sessions:
// the operation's name, a blank, its ratio. `paint` is in milliseconds.

#include "controls/week/GrilleSemaine.h"
#include "tests/Banc.h"
#include "tests/school/Ecole.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/OffreSaisie.h"
#include "timetable/views/Vues.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QTest>

#include <algorithm>
#include <cstdio>

namespace
{
// The best of several runs: what the machine does besides only ever adds time.
double Chrono(
    const std::function<void()>& travail, const std::function<void()>& avant = [] {}, int fois = 15)
{
    double meilleur = 1e9;
    for (int i = 0; i < fois; ++i) {
        avant();
        QElapsedTimer montre;
        montre.start();
        travail();
        meilleur = std::min(meilleur, double(montre.nsecsElapsed()) / 1e6);
    }
    return meilleur;
}
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Banc banc;
    Base base("DSN=MonBrox");
    Ecole::Grande().Remplir(base);

    const double etalon = Chrono([&] {
        const Lignes lignes = base.Lire("SELECT " + ColonnesSeance::Liste() + " FROM `Emplois` WHERE `Tranche`=1 ORDER BY rowid");
        for (const Ligne& ligne : lignes)
            for (int c = 0; c < 43; ++c)
                ligne.Texte(c);
    });
    const auto dire = [&](
                          const char* nom, const std::function<void()>& travail, const std::function<void()>& avant = [] {}) {
        std::printf("%s %.3f\n", nom, Chrono(travail, avant) / etalon);
    };

    dire("index", [&] { Semestre(base, 1); });

    Contexte contexte;
    banc.Ouvrir(contexte);
    Vues vues(contexte);
    Grille grille;
    grille.lignes = {{480, 90}, {585, 90}, {690, 90}, {810, 90}, {915, 90}};
    Semaine semaine;
    semaine.Nb_Seances = {5, 5, 5, 5, 5, 3};
    for (const auto& [nom, vue] :
        {std::pair{"class", Vue{Vue::Classe, "GL2 A"}}, {"teacher", Vue{Vue::Enseignant, "Haddad"}}, {"room", Vue{Vue::Salle, "S 2"}}})
        dire(nom, [&, &vue = vue] { vues.Afficher_Emploi(vue, {}, grille, semaine); });

    // Weeks of two classes take turns on the screen.
    std::array<Semaine, 2> semaines{semaine, semaine};
    for (const auto& [rang, nom] : {std::pair{0, "GL2 A"}, {1, "GL2 B"}})
        vues.Afficher_Emploi({Vue::Classe, nom}, {}, grille, semaines[size_t(rang)]);
    AffichageSeance affichage;
    affichage.noms = &contexte.noms;
    affichage.types = vues.Types();
    GrilleSemaine fenetre;
    const Mesures mesures = Mesures::Adapter_Ecran({1366, 768}, 198);
    fenetre.Disposer({Plan(grille, mesures, false), mesures, {}, affichage, {}});
    fenetre.resize(fenetre.Taille());
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    size_t montree = 0;
    std::printf("paint %.2f\n", Chrono([&] {
        fenetre.Montrer(semaines[montree++ % 2], true);
        fenetre.repaint();
    }));

    // The planner changes cells of one class and stores them.
    Conflits conflits(contexte);
    const Vue vue{Vue::Classe, "GL2 A"};
    vues.Afficher_Emploi(vue, {}, grille, semaine);
    Position pressee{1, 1};
    while (semaine[pressee].Vide())
        ++pressee.rangee;
    dire("hints", [&] { conflits.Ouvrir(vue, semaine).Indiquer_Placements(semaine, pressee, true); });

    OffreSaisie offre(contexte, conflits);
    DemandeSaisie demande;
    demande.vue = vue;
    demande.position = pressee;
    dire("entry", [&] {
        offre.Chercher(demande, semaine, SemaineCherchee::Toutes, false);
        offre.Chercher_Communes(demande, semaine, Saisie::Lire(semaine[pressee].seine, {480, 90}));
        offre.Charge().Depasse_Charge(semaine[pressee].seine.Enseignant(), 1);
    });

    Edition edition(contexte, conflits, vue, grille, semaine);
    int tour = 0;
    for (const auto& [nom, nombre] : {std::pair{"save-1", 1}, {"save-60", 60}}) {
        const auto changer = [&, nombre = nombre] {
            ++tour;
            for (int i = 0; i < nombre; ++i) {
                const Position place{i % 6 + 1, i / 6 + 1};
                Cellule cellule = semaine[place];
                cellule.Matiere = QStringLiteral("Analyse %1").arg(tour);
                cellule.seine.Set_Seine(1, cellule.Matiere);
                edition.Modifier(place, cellule);
            }
        };
        dire(
            nom, [&] { edition.Valider(); }, changer);
    }
}
