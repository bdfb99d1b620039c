#include "controls/look/Apparence.h"
#include "tests/Gestes.h"
#include "tests/school/Annee.h"
#include "tests/school/Mesure.h"
#include "tests/school/Peinture.h"
#include "timetable/window/Emploi2.h"

namespace
{
// The attendance mode in the middle of a semester whose absences and presences are on file.
struct Surveillant
{
    explicit Surveillant(Chantier& chantier) : contexte(chantier.contexte)
    {
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        contexte.base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=1",
            {QDate::currentDate().addDays(-60), QDate::currentDate().addDays(60)});
        Vivre_Une_Annee(contexte.base);
    }

    void Ouvrir()
    {
        fenetre = std::make_unique<Emploi2>(contexte, true);
        const Peinture peinture(fenetre.get());
        fenetre->show();
        peinture.Attendre();
    }

    void Montrer(const QString& classe) const
    {
        Choisir(fenetre.get(), "Combo2", classe);
        QApplication::processEvents();   // paints
    }

    Contexte& contexte;
    std::unique_ptr<Emploi2> fenetre;
};

double Ouvrir(Chantier& chantier)
{
    Surveillant s(chantier);
    return chantier.Rapport([&] { s.Ouvrir(); }, [&] { s.fenetre.reset(); }, 5);
}

double Changer_Classe(Chantier& chantier)
{
    Surveillant s(chantier);
    s.Ouvrir();
    Cliquer(s.fenetre.get(), "Classe");
    int tour = 0;
    return chantier.Rapport([&] { s.Montrer(++tour % 2 ? "GL2 A" : "GL2 B"); });
}

// From the click on a session of one teacher to its painted mark.
double Noter_Absence(Chantier& chantier)
{
    Surveillant s(chantier);
    s.contexte.base.Ecrire("DELETE FROM `Présence` WHERE `Jour` > ?", {QDate::currentDate().addDays(-7)});   // nobody is both
    s.Ouvrir();
    Cliquer(s.fenetre.get(), "Classe");
    s.Montrer("GL2 A");
    const QList<Seance*> seances = s.fenetre->findChildren<Seance*>();
    const auto presente = std::ranges::find_if(seances, [](const Seance* seance) {
        const Seine& seine = seance->Montree().seine;
        return seance->isVisible() && !seine.Enseignant().isEmpty() && seine.Enseignant(0, 1).isEmpty() && seine.Enseignant(1).isEmpty()
            && seine.Forme().parties[0].semaine == 0 && seance->Etat().icone == Icone::Aucune;
    });
    if (presente == seances.end())
        qFatal("nobody can be absent");
    const auto noter = [&](const QPoint& point, bool absent) {
        Cliquer(*presente, point, Qt::ShiftModifier);
        QApplication::processEvents();   // paints
        if (((*presente)->Etat().icone == Icone::Absence) != absent)
            qFatal("the mark does not follow the click");
    };
    bool note = false;
    return chantier.Rapport(
        [&] {
            noter({70, 35}, note = true);
        },
        [&] {
            const Reponses oui(QMessageBox::Yes);
            if (note)
                noter(place_marque.center(), false);
        });
}

const Mesure lignes[] = {
    {"attendance", Ouvrir},
    {"attendance-class", Changer_Classe},
    {"attendance-absent", Noter_Absence},
};
}
