#include "tests/school/Mesure.h"
#include "tests/school/Poste.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/OffreSaisie.h"

namespace
{
// A planner before the week of one class.
struct Planificateur : Poste
{
    explicit Planificateur(const Chantier& chantier) : Poste(chantier.banc)
    {
        vues.Afficher_Emploi(vue, {}, grille, semaine);
        while (semaine[pressee].Vide())
            ++pressee.rangee;
    }

    const Vue vue{Vue::Classe, "GL2 A"};
    Position pressee{1, 1};   // its first session
};

double Indiquer(Chantier& chantier)
{
    Planificateur p(chantier);
    return chantier.Rapport([&] { p.conflits.Ouvrir(p.vue, p.semaine).Indiquer_Placements(p.semaine, p.pressee, true); });
}

double Offrir(Chantier& chantier)
{
    Planificateur p(chantier);
    OffreSaisie offre(p.contexte, p.conflits);
    DemandeSaisie demande;
    demande.vue = p.vue;
    demande.position = p.pressee;
    const Seine& seine = p.semaine[p.pressee].seine;
    return chantier.Rapport([&] {
        offre.Chercher(demande, p.semaine, SemaineCherchee::Toutes, false);
        offre.Chercher_Communes(demande, p.semaine, Saisie::Lire(seine, {480, 90}));
        offre.Charge().Depasse_Charge(seine.Enseignant(), 1);
    });
}

double Stocker(Chantier& chantier, int cellules)
{
    Planificateur p(chantier);
    Edition edition(p.contexte, p.conflits, p.vue, p.grille, p.semaine);
    int tour = 0;
    const auto changer = [&] {
        ++tour;
        for (int i = 0; i < cellules; ++i) {
            const Position place{i % 6 + 1, i / 6 + 1};
            Cellule cellule = p.semaine[place];
            cellule.Matiere = QStringLiteral("Analyse %1").arg(tour);
            cellule.seine.Set_Seine(1, cellule.Matiere);
            edition.Modifier(place, cellule);
        }
    };
    return chantier.Rapport([&] { edition.Valider(); }, changer);
}

const Mesure lignes[] = {
    {"hints", Indiquer},
    {"entry", Offrir},
    {"save-1", [](Chantier& c) { return Stocker(c, 1); }},
    {"save-60", [](Chantier& c) { return Stocker(c, 60); }},
};
}
