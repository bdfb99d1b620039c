#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/Emploi2.h"

#include <QListWidget>

class TestBoutonsVerifier : public QObject
{
    Q_OBJECT

private slots:
    void verification_totale()
    {
        FenetreEssai<Emploi2> e;
        Ecole().Remplir(e.contexte.base);
        Appliquer_Apparence(*qApp, e.contexte.textes.langue);
        e.Ouvrir(false);
        e.Cliquer("Salle");   // the list holds no classes
        auto* panneau = e.fenetre->findChild<PanneauStatistiques*>();
        panneau->Ouvrir();
        e.Cliquer("KiFlaXP5");
        QCOMPARE(panneau->Lignes().last(), "Vérification Terminée : 0 conflit(s), 0 remarque(s) en tout");

        for (const char* classe : {"X", "Y"})
            Poser(e.contexte.base, classe, "Lundi6", Seance_De("Droit", "S 2", "Nouveau", "18:00"));
        e.Cliquer("Chk_Corection");
        e.Cliquer("KiFlaXP5");
        QCOMPARE(panneau->Lignes().filter("Conflit de"), QStringList("Attention Conflit de salle S 2 : X, Y à la Séance 6 de Lundi"));
        QCOMPARE(e.Compter("Enseignant", "Nom='Nouveau'"), 1);
        QVERIFY(e.Trouver<QLabel>("Label3")->text().startsWith("00:00:"));
    }

    void une_liste_raccourcie_ne_cache_aucun_conflit()
    {
        FenetreEssai<Emploi2> e;
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('X'), ('Y')");
        Poser(e.contexte.base, "Y", "Lundi1", Seance_De("Droit", "S1", "Ali", "08:00"));
        Poser(e.contexte.base, "Y", "Lundi2", Seance_De("Chimie", "S2", "Omar", "09:00"));
        Appliquer_Apparence(*qApp, e.contexte.textes.langue);
        e.Ouvrir(false);
        e.Cliquer("ImgEx");
        e.Trouver<QListWidget>("ListEx")->setCurrentRow(0);
        e.Cliquer("ImgRaz");
        QCOMPARE(e.Trouver<QComboBox>("Combo2")->count(), 1);
        auto* panneau = e.fenetre->findChild<PanneauStatistiques*>();
        panneau->Ouvrir();
        e.Cliquer("KiFlaXP5");
        QCOMPARE(panneau->Lignes().filter("Conflit de classe Y").size(), 1);
    }

    void verifier_ne_se_modifie_pas()
    {
        FenetreEssai<Emploi2> e;
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Ali')");
        for (const char* classe : {"X", "Y"})
            Poser(e.contexte.base, classe, "Lundi1", Seance_De("Droit", "S1", "Ali", "08:00"));
        Appliquer_Apparence(*qApp, e.contexte.textes.langue);
        e.Ouvrir(false);
        QVERIFY(!e.Trouver("VerifEns")->isEnabled());
        e.Cliquer("Enseignant");
        QVERIFY(!e.Trouver("VerifSalle")->isEnabled());
        const Cellule& lundi = e.Trouver<Seance>("Seance1(0)")->Montree();

        e.Cliquer("VerifEns");
        QCOMPARE(lundi.Matiere + ' ' + lundi.Salle, "2 Conflit !");
        Glisser(e.fenetre.get(), "Seance1(0)", "Seance2(0)");
        QVERIFY(!e.fenetre->Changed());
        e.Cliquer("VerifEns");
        QCOMPARE(lundi.Matiere, "Droit");
        QVERIFY(!e.Trouver<QAbstractButton>("VerifEns")->isChecked());
    }
};

ESSAI(TestBoutonsVerifier)
#include "test_boutons_verifier.moc"
