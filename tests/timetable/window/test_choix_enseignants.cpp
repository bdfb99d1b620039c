#include "common/run/Cles.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "timetable/window/Frm_Img_Ens.h"
#include "timetable/window/Frm_Selection.h"

#include <QCheckBox>

class TestChoixEnseignants : public QObject
{
    Q_OBJECT

    Banc banc;
    Contexte contexte;

private slots:
    void initTestCase() { banc.Ouvrir(contexte); }

    void Image_D_Un_Enseignant()
    {
        {
            Frm_Img_Ens fenetre(contexte.reglages);
            fenetre.Montrer("Trabelsi", QPixmap(10, 10));
            QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
            fenetre.move(200, 100);
            QTRY_COMPARE(fenetre.pos(), QPoint(200, 100));
            fenetre.close();
        }
        QCOMPARE(contexte.reglages.Lire(Cles::xFen), 3000);
        QCOMPARE(contexte.reglages.Lire(Cles::yFen), 1500);
        Frm_Img_Ens rouverte(contexte.reglages);
        rouverte.Montrer("Trabelsi", QPixmap(10, 10));
        QTRY_COMPARE(rouverte.pos(), QPoint(200, 100));
    }

    void Filtre()
    {
        Base& base = contexte.base;
        for (const auto& [nom, grade, nature, departement] :
            {std::tuple{"Zouari", "MA", "PERmanent", "INF"}, {"Ben l'Amor", "MA", "VACataire", "INF"}, {"Cherif", "PR", "PERmanent", ""}})
            base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Grade`, `Nature`, `Département`) VALUES (?, ?, ?, NULLIF(?, ''))",
                {nom, grade, nature, departement});
        const auto seance = [&](const char* code, int tranche, const char* premier, const char* second, int type) {
            base.Ecrire(
                "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Enseignant1`, `Enseignant2`, `TypeS1`) VALUES ('GL1', ?, ?, ?, ?, ?)",
                {code, tranche, premier, second, type});
        };
        seance("Lundi1", 1, "Zouari", "Cherif", 3);
        seance("Lundi2", 2, "Cherif", "", 3);
        seance("Lundi3", 1, "Ben l'Amor", "", 1);

        const struct
        {
            FiltreEnseignants filtre;
            QStringList attendus;
        } cas[] = {
            {{}, {"Ben l'Amor", "Cherif", "Zouari"}},
            {{"MA", "", {}, 1, {}}, {"Ben l'Amor", "Zouari"}},
            {{"", "PERmanent", {}, 1, {}}, {"Cherif", "Zouari"}},
            {{"", "", {3}, 1, {}}, {"Zouari"}},   // first teachers of this semester only
            {{"", "", {3, 1}, 1, "INF"}, {"Ben l'Amor", "Zouari"}},
            {{"", "", {}, 1, "MAT", true}, {"Cherif"}},   // belongs to no department
            {{"", "", {2}, 1, {}}, {}},
        };
        for (const auto& c : cas)
            QCOMPARE(c.filtre.Chercher(base), c.attendus);

        Frm_Selection fenetre(contexte, {});
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
        Cliquer(&fenetre, "Command4");
        fenetre.findChild<QCheckBox*>("Chk_Type(2)")->click();
        Cliquer(&fenetre, "Command1");
        QCOMPARE(fenetre.result(), int(QDialog::Accepted));
        QCOMPARE(fenetre.Enseignants(), QStringList{"Zouari"});
    }
};

ESSAI(TestChoixEnseignants)
#include "test_choix_enseignants.moc"
