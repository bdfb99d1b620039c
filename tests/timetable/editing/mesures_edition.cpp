#include "controls/look/Apparence.h"
#include "tests/Gestes.h"
#include "tests/school/Mesure.h"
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

// Runs the program until a widget has been painted.
class Peinture : public QObject
{
public:
    explicit Peinture(QWidget* controle) { controle->installEventFilter(this); }
    void Attendre() const
    {
        while (!peint)
            QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }

private:
    bool eventFilter(QObject*, QEvent* evenement) override
    {
        peint |= evenement->type() == QEvent::Paint;
        return false;
    }
    bool peint = false;
};

// From the click on "Valider" to the painted week, after one session was dragged to a free place or back.
double Valider(Chantier& chantier)
{
    Appliquer_Apparence(*qApp, Langue::Francais);
    const Planificateur p(chantier);
    Emploi2 fenetre(chantier.contexte, false);
    fenetre.show();
    (void)QTest::qWaitForWindowActive(&fenetre);
    fenetre.Choisir_Classe(p.vue.nom);

    const auto nom = [](const Position& place) { return QStringLiteral("Seance%1(%2)").arg(place.jour).arg(place.rangee - 1); };
    Position depart = p.pressee;
    const auto glisser = [&] {
        const Semaine& semaine = fenetre.Montre().semaine;
        const Icones icones = Conflits(chantier.contexte).Ouvrir(p.vue, semaine).Indiquer_Placements(semaine, depart, true);
        for (int i = 0; i < 30 && !fenetre.Changed(); ++i) {
            const Position place{i / 5 + 1, i % 5 + 1};
            if (semaine[place].Vide() && semaine[place].Visible && icones[size_t(i / 5)][size_t(i % 5)] != Icone::Conflit)
                Glisser(&fenetre, nom(std::exchange(depart, place)), nom(place));
        }
        if (!fenetre.Changed())
            qFatal("no session was moved");
        QTest::qWait(20);
    };
    const auto valider = [&] {
        Cliquer(&fenetre, "Valider");
        fenetre.repaint();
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
