#include "controls/forms/Tableau.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/timetable/loads/Faculte.h"
#include "timetable/window/Emploi2.h"

namespace
{
struct Guichet : FenetreEssai<Emploi2>
{
    Guichet()
    {
        Remplir_Faculte(contexte.base);
        Ouvrir(false);
        Cliquer("Enseignant");
        Choisir("Combo2", "Triki");
    }

    QString Texte(const QString& nom) const { return Trouver(nom)->property("text").toString(); }
    void Saisir(int ligne, int colonne, const QString& texte) const
    {
        Trouver<Tableau>("Grid1")->Editer(ligne, colonne);
        Ecrire(QApplication::focusWidget(), texte);
    }
};
}

class TestCadreCharge : public QObject
{
    Q_OBJECT

private slots:
    void Suit_L_Enseignant_Choisi()
    {
        Guichet g;
        QStringList valeurs;
        for (const int rang : {2, 6, 7, 9, 11})
            valeurs << g.Texte(QStringLiteral("CTxt1(%1)").arg(rang));
        QCOMPARE(valeurs, QStringList({"6 / 0 / 0", "4 / 2,5 / 6", "4 / 4,5 / 0", "4 / 3,5 / 3", "1,83 / 0 / 0"}));
        QCOMPARE(g.Compter("Charges", "Nom='Triki' AND Somme=7698.6"), 1);

        g.contexte.base.Ecrire("UPDATE `Enseignant` SET `Grade`=NULL WHERE `Nom`='N''Diaye'");
        g.Choisir("Combo2", "N'Diaye");
        QCOMPARE(g.Texte("CTxt1(2)"), "Enseignant sans Grade?");
        QCOMPARE(g.Texte("CTxt1(9)"), "0 / 0 / 0");
        g.fenetre->Choisir_Classe("GL1 A");
        QVERIFY(!g.Trouver("Frm_Charge")->isVisible() && !g.Trouver("Frame8")->isVisible());
    }

    void Saisit_Un_Supplement()
    {
        Guichet g;
        g.Choisir("CbNat", "TD");
        QVERIFY(QTest::qWaitForWindowActive(g.fenetre.get()));
        g.Cliquer("Imgdob");
        g.Saisir(0, 0, "1,5");
        g.fenetre->Raf_Memoire();   // another station has stored something
        g.Cliquer("ValiderX");
        QCOMPARE(g.Compter("Pédagogie", "Enseignant='Triki' AND TypeS=2 AND Tranche=1 AND Charge=1.5"), 1);
        QVERIFY(!g.Trouver("Pict_Grid")->isVisible());
        QCOMPARE(g.Texte("CTxt1(6)"), "4 / 4 / 6");
        QCOMPARE(g.Texte("ChT_Sup"), "1,5");
        QCOMPARE(g.Texte("Label44"), "0 /0,75 /0");

        g.Cliquer("Imgdob");
        Base("DSN=MonBrox").Ecrire("UPDATE `Pédagogie` SET `Titre`='Stage'");
        g.Cliquer("Command8");
        QVERIFY(Message([&] { g.Cliquer("ValiderX"); }).startsWith("Un autre poste"));
        QCOMPARE(g.Compter("Pédagogie"), 1);
    }
};

ESSAI(TestCadreCharge)
#include "test_cadre_charge.moc"
