#include "common/look/Palette.h"
#include "common/run/Cles.h"
#include "controls/output/Toile.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Seances.h"
#include "tests/school/Epreuves.h"
#include "tools/groups/FenetreGroupes.h"

#include <QScrollBar>

namespace
{
// Nine classes GC; the saved semester is the second of the list, and has the number 5.
struct Essai : FenetreEssai<Quindor::FenetreGroupes>
{
    Essai()
    {
        Base& base = contexte.base;
        base.Ecrire("DELETE FROM `Tranche` WHERE `Ident`>1");
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (5, 'Printemps', '2027-02-01', '2027-05-29')");
        contexte.reglages.Ecrire(Cles::Tranche, 5);
        base.Ecrire("INSERT INTO `CatClasse` (`Nom`) VALUES ('GC'), ('GE')");
        for (int i = 1; i <= 9; ++i)
            base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES (?)", {QStringLiteral("GC%1").arg(i)});
        Poser(base, "GC1", "Samedi1", Seance_De("Analyse", "S1", "Haddad", "08:00", 180), 5);
        Poser(base, "GC2", "Lundi1", Seance_De("Sport", "S1", "Sassi", "08:00"), 5);
        Poser(base, "GC9", "Lundi1", Seance_De("Droit", "S1", "Mrad", "08:00"), 5);
        Poser_Examen(base, {.classe = "GC1", .place = "Lundi1", .matiere = "Chimie", .tranche = 5, .semaine = SemaineExamen::Examen2});
        QDir().mkpath(banc.Chemin("Styles"));
        Fichiers::Ecrire(Palette::Fichier("Pastels"), "0\t\t255\t255\t255\n1\t\t1\t1\t1\n2\t\t200\t250\t220\n");
        Ouvrir();
        fenetre->resize(1300, 600);   // too low for the whole week
        (void)QTest::qWaitFor([&] { return Prete(fenetre.get()); });
    }

    QStringList Textes() const
    {
        QStringList textes;
        for (const auto& [cadre, texte] : fenetre->Dessinees().boites)
            textes << texte;
        return textes;
    }
};
}

class TestQuindor : public QObject
{
    Q_OBJECT

private slots:
    void Montre_Et_Imprime_Ce_Qui_Est_Choisi()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("affiches", true);
        Essai e;
        e.Cliquer("XOpEns");
        QCOMPARE(e.Textes(), QStringList{"Sport / Sassi"});
        e.Cliquer("Command1");
        e.Cliquer("Command3");
        e.Cliquer("Command3");
        QCOMPARE(e.Textes(), QStringList{"Droit / Mrad"});
        e.Choisir("CbJour", "GE");
        QVERIFY(e.Textes().isEmpty());
        e.Choisir("CbJour", "GC");
        e.Cliquer("OpExam");
        e.Choisir("Combo10", "2ème Sem. d'Examens");
        e.Cliquer("Command1");

        QVERIFY(imprimerie.A_Pour_Titre(1, "Emplois du Temps des Groupes GC"));
        for (const char* texte : {"Enseignement de :", "Du : 01/FÉVRIER/2027", "Analyse / Haddad", "Samedi", "19:00"})
            QVERIFY2(imprimerie.Texte(1).contains(texte), texte);
        for (const char* texte : {"Examens de :", "Du : 07/JUIN/2027", "Au : 12/JUIN/2027", "Chimie"})
            QVERIFY2(imprimerie.Texte(2).contains(texte), texte);
    }

    void Colore_Un_Jour()
    {
        Essai e;
        auto* toile = e.Trouver<Toile>("Feuille");
        toile->verticalScrollBar()->setValue(toile->verticalScrollBar()->maximum());
        QCOMPARE(e.Textes(), QStringList{"Analyse"});
        const auto fond = [&] {
            const QRect boite = e.fenetre->Dessinees().boites.at(0).first;
            return toile->viewport()->grab().toImage().pixel(toile->Sur_Ecran({boite.x() + 200, boite.center().y()}));
        };
        QCOMPARE(fond(), qRgb(200, 250, 220));
        Choisir_Couleur(
            qRgb(255, 220, 180), [&] { Cliquer(toile->viewport(), toile->Sur_Ecran(e.fenetre->Dessinees().PJour[5].center())); });
        QCOMPARE(fond(), qRgb(255, 220, 180));
        e.Cliquer("Colorer");
        QCOMPARE(fond(), qRgb(225, 225, 225));
        e.fenetre->close();
        QCOMPARE(e.contexte.reglages.Lire(Cles::Palette), "");
    }
};

ESSAI(TestQuindor)
#include "test_quindor.moc"
