#include "controls/look/Apparence.h"
#include "controls/week/GrilleSemaine.h"
#include "exam/editing/Occupation.h"
#include "exam/entry/XSaisie2.h"
#include "exam/window/Examen2.h"
#include "tests/Gestes.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Mesure.h"
#include "tests/school/Peinture.h"

using namespace Vodura;

namespace
{
// The exam window on one class, with all 250 examined.
struct Secretariat
{
    explicit Secretariat(Chantier& chantier) : contexte(chantier.contexte)
    {
        Appliquer_Apparence(*qApp, Langue::Francais);
        Examiner_Ecole(contexte.base);
        fenetre = std::make_unique<Examen2>(contexte);
        fenetre->show();
        (void)QTest::qWaitForWindowActive(fenetre.get());
        fenetre->Choisir(Vue::Classe, "GL2 A");
    }

    const ExamensMontres& Emploi() const { return fenetre->Bureau().emploi; }
    Seance* Case(const Position& place) const { return &fenetre->Bureau().grille.Seance_De(place); }

    // The costliest to open: each supervisor's load is counted.
    Position A_Deux_Surveillants() const
    {
        for (const Position& place : Emploi().Places())
            if (!Emploi().semaine[place].seine.Enseignant(0, 1).isEmpty())
                return place;
        qFatal("no exam has two supervisors");
    }

    void Glisser_Un_Examen() const
    {
        const ExamensMontres& emploi = Emploi();
        const auto libre = [&](const Position& depart, const Position& arrivee) {
            Examen examen{arrivee, emploi.semaine[depart].seine};
            examen.seine.Poser_Debut(emploi.grille.Rangee(arrivee.rangee).debut);
            Occupation occupation(contexte, emploi);
            occupation.Oter(emploi.vue.nom, depart);
            return occupation.Conflits(examen).isEmpty() && occupation.Empechements(examen).isEmpty();   // or there is a question
        };
        for (const Position& depart : emploi.Places())
            for (const Position& arrivee : emploi.Places())
                if (!emploi.semaine[depart].Vide() && emploi.semaine[arrivee].Vide() && libre(depart, arrivee))
                    return Glisser(Case(depart), {60, Case(depart)->height() / 2}, Case(arrivee));
        qFatal("no exam can move");
    }

    Contexte& contexte;
    std::unique_ptr<Examen2> fenetre;
};

// From the request to the painted dialog of an exam, the week shown afresh behind it.
double Ouvrir_Saisie(Chantier& chantier)
{
    const Secretariat s(chantier);
    Pupitre& pupitre = s.fenetre->Bureau();
    Edition edition(s.contexte, pupitre.emploi);
    const Position place = s.A_Deux_Surveillants();
    std::unique_ptr<XSaisie2> dialogue;
    const auto ouvrir = [&] {
        emit pupitre.Montrer_Semaine();
        dialogue = std::make_unique<XSaisie2>(s.contexte, pupitre.emploi, edition, place, true, s.fenetre.get());
        const Peinture peinture(dialogue.get());
        dialogue->show();
        peinture.Attendre();
    };
    return chantier.Rapport(ouvrir, [&] {
        dialogue.reset();
        QTest::qWait(20);
    });
}

// From the click on "Valider" to the painted week, after one exam was dragged to a free place.
double Valider(Chantier& chantier)
{
    const Secretariat s(chantier);
    QWindow* ecran = s.fenetre->windowHandle();
    const auto bouton = [&] { return Sur_Fenetre(Trouver(s.fenetre.get(), "Valider"), {8, 8}); };
    const auto glisser = [&] {
        s.Glisser_Un_Examen();
        QTest::mousePress(ecran, Qt::LeftButton, {}, bouton());
        QTest::qWait(20);
    };
    const auto valider = [&] {
        QTest::mouseRelease(ecran, Qt::LeftButton, {}, bouton());
        QApplication::processEvents();   // paints
        if (s.fenetre->Bureau().Changed())
            qFatal("nothing was stored");
    };
    return chantier.Rapport(valider, glisser);
}

const Mesure lignes[] = {
    {"exam-dialog", Ouvrir_Saisie},
    {"exam-save", Valider},
};
}
