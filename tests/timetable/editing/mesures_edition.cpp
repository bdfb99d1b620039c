#include "controls/look/Apparence.h"
#include "tests/Gestes.h"
#include "tests/school/Mesure.h"
#include "tests/school/Peinture.h"
#include "tests/school/Poste.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/XSaisie.h"
#include "timetable/window/Emploi2.h"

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
    return chantier.Rapport([&] { p.conflits.Ouvrir(p.vue, p.semaine).Indiquer_Placements(p.semaine, p.pressee); });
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
        offre.Chercher(demande, p.semaine, 0, false);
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

// A session of the week, and a free place where it can stand.
std::pair<Position, Position> Deplacement_Permis(Contexte& contexte, const Vue& vue, const Semaine& semaine)
{
    std::vector<Position> prises, libres;
    for (int jour = 1; jour <= Semaine::jours; ++jour)
        for (Position place{jour, 1}; place.rangee <= semaine.Nb_Seances[size_t(jour - 1)]; ++place.rangee)
            if (semaine[place].Visible)
                (semaine[place].Vide() ? libres : prises).push_back(place);
    const Verification verification = Conflits(contexte).Ouvrir(vue, semaine);
    for (const Position& depart : prises) {
        const Icones icones = verification.Indiquer_Placements(semaine, depart);
        for (const Position& arrivee : libres)
            if (icones[size_t(arrivee.jour - 1)][size_t(arrivee.rangee - 1)] != Icone::Conflit
                && semaine[depart].Duree == semaine[arrivee].Duree)
                return {depart, arrivee};
    }
    qFatal("no session can move");
}

// From the click on "Valider" to the painted week, after one session was dragged to a free place.
double Valider(Chantier& chantier)
{
    Appliquer_Apparence(*qApp, Langue::Francais);
    const Vue vue{Vue::Classe, "GL2 A"};
    Emploi2 fenetre(chantier.contexte, false);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    fenetre.Choisir(Vue::Classe, vue.nom);

    const auto bouton = [&] { return Sur_Fenetre(Trouver(&fenetre, "Valider"), {8, 8}); };
    const auto glisser = [&] {
        const auto nom = [](const Position& place) { return QStringLiteral("Seance%1(%2)").arg(place.jour).arg(place.rangee - 1); };
        const auto [depart, arrivee] = Deplacement_Permis(chantier.contexte, vue, fenetre.Montre().semaine);
        Glisser(&fenetre, nom(depart), nom(arrivee));
        if (!fenetre.Changed())
            qFatal("no session was moved");
        QTest::mousePress(fenetre.windowHandle(), Qt::LeftButton, {}, bouton());
        QTest::qWait(20);
    };
    const auto valider = [&] {
        QTest::mouseRelease(fenetre.windowHandle(), Qt::LeftButton, {}, bouton());
        QApplication::processEvents();   // paints
        if (fenetre.Changed())
            qFatal("nothing was stored");
    };
    return chantier.Rapport(valider, glisser);
}

// From the request to the painted dialog of a session.
double Ouvrir_Saisie(Chantier& chantier)
{
    Appliquer_Apparence(*qApp, Langue::Francais);
    Planificateur p(chantier);
    OffreSaisie offre(p.contexte, p.conflits);
    DemandeSaisie demande;
    demande.vue = p.vue;
    demande.position = p.pressee;
    std::unique_ptr<XSaisie> dialogue;
    const auto ouvrir = [&] {
        dialogue = std::make_unique<XSaisie>(p.contexte, offre, demande, p.semaine);
        const Peinture peinture(dialogue.get());
        dialogue->show();
        peinture.Attendre();
    };
    return chantier.Rapport(ouvrir, [&] {
        dialogue.reset();
        QTest::qWait(20);
    });
}

const Mesure lignes[] = {
    {"hints", Indiquer},
    {"entry", Offrir},
    {"dialog", Ouvrir_Saisie},
    {"valider", Valider},
    {"save-1", [](Chantier& c) { return Stocker(c, 1); }},
    {"save-60", [](Chantier& c) { return Stocker(c, 60); }},
};
}
