#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

class TestPanneauAffectation : public QObject
{
    Q_OBJECT

private slots:
    void completer_les_propositions()
    {
        FenetreEssai<Emploi2> e;
        Ecole().A_Planifier().Remplir(e.contexte.base);
        e.contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Salle`=''");
        Appliquer_Apparence(*qApp, e.contexte.textes.langue);
        e.Ouvrir(false);
        QVERIFY(!e.Trouver("Frame12")->isVisible());
        e.Cliquer("Chk_Dido");
        QVERIFY(e.Trouver<QComboBox>("CbGrade")->findText("Assistant") > 0);

        // The exams leave neither proposals nor commands.
        e.Cliquer("Chk_Exam");
        QVERIFY(e.fenetre->Montre().semaine.a_ecrire.empty());
        QVERIFY(!e.Trouver("KiFlaXP13")->isEnabled());
        e.Cliquer("Chk_Exam");

        for (const char* bouton : {"Chk_Spec", "KiFlaXP14", "KiFlaXP22", "KiFlaXP13"})
            e.Cliquer(bouton);
        QVERIFY(e.fenetre->Changed());
        QCOMPARE(e.Compter("Emplois"), 0);
        e.Cliquer("Valider");
        QVERIFY(e.Compter("Emplois") > 5);
        // The second group has its own sessions.
        QCOMPARE(e.Compter("Emplois", "coalesce(Salle, XSalle, '')='' OR coalesce(Enseignant1, XEnseignant1, '')=''"), 0);
    }
};

ESSAI(TestPanneauAffectation)
#include "test_panneau_affectation.moc"
