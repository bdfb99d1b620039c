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

const Mesure lignes[] = {
    {"attendance", Ouvrir},
    {"attendance-class", Changer_Classe},
};
}
