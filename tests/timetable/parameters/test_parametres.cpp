#include "controls/Apparence.h"
#include "tests/Banc.h"
#include "tests/Gestes.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/parameters/Emploi.h"
#include "timetable/parameters/FrmDup.h"

namespace
{
void Montrer(QWidget& fenetre)
{
    fenetre.show();
    QVERIFY(QTest::qWaitForWindowActive(&fenetre));
}
}

class TestParametres : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    // Everything that a timetable needs, from an empty file, through this window alone.
    void Installe_Une_Nouvelle_Ecole()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Emploi fenetre(contexte);
        Montrer(fenetre);

        Remplir(&fenetre, "Nom", "Lycée de l'Ariana");
        Remplir(&fenetre, "Text21", "2027");
        QCOMPARE(Controle<QLabel>(&fenetre, "Label13")->text(), "/2028");
        for (const auto& [ident, nom] : {std::pair{"INF", "Informatique"}, {"GE", "Gestion"}}) {
            Cliquer(&fenetre, "cmdAdd");
            Remplir(&fenetre, "Text2", ident);
            Remplir(&fenetre, "Text3", nom);
        }
        Cliquer(&fenetre, "CmdAdd2");
        QCOMPARE(Controle<QLabel>(&fenetre, "Adodc3_Place")->text(), "2/2");
        Cliquer(&fenetre, "Adodc3_Premier");   // leaving the row stores it
        QCOMPARE(Controle<QLineEdit>(&fenetre, "Text3")->text(), "Informatique");
        Choisir(&fenetre, "DataCombo1", "GE");
        Remplir(&fenetre, "Text4", "Finance");
        Cliquer(&fenetre, "CmdAdd3");
        Remplir(&fenetre, "Text6", "1GE");
        QVERIFY(!Controle(&fenetre, "DataCombo3")->isEnabled());
        Cliquer(&fenetre, "CmdModif");
        Choisir(&fenetre, "DataCombo3", "GE");
        Choisir(&fenetre, "Combo1", "1");

        Cliquer(&fenetre, "Command3");   // stores the rows that are being typed
        Cliquer(&fenetre, "CmdAdd4");
        Choisir(&fenetre, "DataCombo2", "1GE");
        QCOMPARE(Controle<QLineEdit>(&fenetre, "Text17")->text(), "GE");
        Cliquer(&fenetre, "Command1");
        Cliquer(&fenetre, "Command2");
        Cliquer(&fenetre, "Command2");
        QCOMPARE(contexte.base.Lire("SELECT group_concat(Nom || Département || Année || NGroupe) FROM Classe")[0].Texte(0),
            "1GE01GE12,1GE02GE12,1GE03GE12");

        Cliquer(&fenetre, "CmdAdd7");
        Remplir(&fenetre, "Text12", "Trimestre 3");
        Remplir(&fenetre, "Text13", "1/7/2027");
        Remplir(&fenetre, "NbrS", "12");
        QCOMPARE(Controle<QLineEdit>(&fenetre, "NbrS")->text(), "10");
        Remplir(&fenetre, "NbrS", "7");
        QVERIFY(Controle(&fenetre, "Seance(6)")->isVisible());
        QVERIFY(!Controle(&fenetre, "Seance(7)")->isVisible());
        Remplir(&fenetre, "Seance(6)", "18h45");
        Remplir(&fenetre, "XSeance(6)", "20h15");
        Remplir(&fenetre, "Text16(5)", "Atelier");
        Remplir(&fenetre, "Text24(5)", "0,5");
        Remplir(&fenetre, "Text39", "secret");
        Remplir(&fenetre, "Text31", "2.7");
        Cliquer(&fenetre, "Command3");

        const Base& base = contexte.base;
        QCOMPARE(Compter(base, "Etablissement WHERE Nom='Lycée de l''Ariana' AND Année=2027 AND Lundi=7"), 1);
        QCOMPARE(Compter(base, "Chaire WHERE Département='GE' AND Nom='Finance'"), 1);
        QCOMPARE(Compter(base, "Tranche WHERE Ident=3 AND Tranche='Trimestre 3' AND Debut='2027-07-01'"), 1);
        QCOMPARE(Compter(base, "Seances WHERE Seance='Lundi7' AND Horaire1='18h45' AND Horaire2='20h15'"), 1);
        QCOMPARE(Compter(base, "TypeSeance WHERE Ref=6 AND Libellelong='Atelier' AND coefficient=0.5"), 1);
        QCOMPARE(contexte.etablissement.Nom, "Lycée de l'Ariana");
        QCOMPARE(contexte.reglages.Lire_Secret(Cles::Mail_Pw), "secret");
        QCOMPARE(contexte.reglages.Lire(Cles::WPrinter), 2);

        Reponses reponses(QMessageBox::Ok);
        Cliquer(&fenetre, "Command4");
        QCOMPARE(reponses.dites, QStringList("Tranches Horaires Générées"));
        QVERIFY(Controle<QLabel>(&fenetre, "Adodc7_Place")->text().endsWith("/28"));
    }

    // A failure is told, the window stays, and what was typed can be mended.
    void Dit_Ce_Qui_Ne_Va_Pas()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Emploi fenetre(contexte);
        Montrer(fenetre);
        Reponses reponses(QMessageBox::Ok);
        Remplir(&fenetre, "Seance(0)", "8h30");
        Controle(&fenetre, "XSeance(0)")->setFocus();
        QTRY_COMPARE(reponses.dites, QStringList("Heure erronée"));
        Remplir(&fenetre, "Dur_S", "0");
        Cliquer(&fenetre, "Command3");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(Compter(contexte.base, "Etablissement WHERE Durée=90"), 1);

        Remplir(&fenetre, "Text13", "31/02/2027");
        QVERIFY(!fenetre.close());
        QCOMPARE(reponses.dites.size(), 3);
        Remplir(&fenetre, "Text13", "28/02/2026");
        QVERIFY(fenetre.close());
        QCOMPARE(Compter(contexte.base, "Tranche WHERE Debut='2026-02-28'"), 1);
    }

    // Columns that an older file lacks are closed or show the values in use; the rest is stored.
    void Ouvre_Un_Ancien_Emploi()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        for (const char* colonne : {"Durée", "SAM", "FirstDay", "Nom_Arabe"})
            contexte.base.Ecrire("ALTER TABLE Etablissement DROP COLUMN " + QString(colonne));
        contexte.base.Ecrire("ALTER TABLE TypeSeance DROP COLUMN Couleur2");
        contexte.reglages.Ecrire(Cles::Seance_Typique, 55);
        contexte.Relire_Etablissement();
        Emploi fenetre(contexte);
        Montrer(fenetre);
        QVERIFY(!Controle(&fenetre, "Nom_Arabe")->isEnabled());
        QCOMPARE(Controle<QLineEdit>(&fenetre, "Dur_S")->text(), "55");
        Remplir(&fenetre, "Dur_S", "50");
        Remplir(&fenetre, "Text16(1)", "Exercices");
        Cliquer(&fenetre, "Command3");
        QCOMPARE(contexte.etablissement.Duree_Seance, 50);
        QCOMPARE(Compter(contexte.base, "TypeSeance WHERE Ref=2 AND Libellelong='Exercices'"), 1);
    }

    void Travaille_Par_Semestre()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Tranche) VALUES ('GL2', 'Lundi1', 1)");
        FrmDup dialogue(contexte, FrmDup::Dupliquer);
        Montrer(dialogue);
        QVERIFY(Controle<QLineEdit>(&dialogue, "Text4")->isReadOnly());
        Cliquer(&dialogue, "Command1");
        Reponses reponses(QMessageBox::Yes);
        Cliquer(&dialogue, "Command7");   // no number yet
        QCOMPARE(reponses.dites.size(), 1);
        Remplir(&dialogue, "Text4", "3");
        Cliquer(&dialogue, "Command7");
        QCOMPARE(Compter(contexte.base, "Tranche WHERE Ident=3 AND Tranche='Future Tranche'"), 1);

        Cliquer(&dialogue, "Adodc7_Premier");
        Cliquer(&dialogue, "Command3");
        QCOMPARE(Controle<QLineEdit>(&dialogue, "Text5")->text(), "3");
        Cliquer(&dialogue, "Command5");
        QVERIFY(reponses.dites.last().contains("Dupliquer le Semestre 1 ?"));
        QCOMPARE(Compter(contexte.base, "Emplois WHERE Tranche=3"), 1);
        Remplir(&dialogue, "Text7", "3");
        Remplir(&dialogue, "Text6", "03");
        Cliquer(&dialogue, "Command8");
        QCOMPARE(reponses.dites.last(), "Les Tranches Doivent Etre Différentes");
        Remplir(&dialogue, "Text6", "4");
        Cliquer(&dialogue, "Command8");
        QCOMPARE(reponses.dites.last(), "Tranches Renomées");
        QCOMPARE(Compter(contexte.base, "Emplois WHERE Tranche=4"), 1);

        FrmDup vidage(contexte, FrmDup::Supprimer);
        Montrer(vidage);
        QVERIFY(!Controle(&vidage, "Command1")->isVisible());
        Cliquer(&vidage, "Command2");
        QCOMPARE(Compter(contexte.base, "Tranche WHERE Ident=1"), 0);
        QCOMPARE(Compter(contexte.base, "Emplois WHERE Tranche=1"), 0);
    }

    // Only Yes goes on, and No is what Enter answers.
    void Demande_Avant_De_Vider()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO Emplois (Classe, Seance, Salle) VALUES ('GL2', 'Lundi1', 'Labo 1')");
        {
            Reponses non(QMessageBox::No);
            ActesBase::Effacer_Base(nullptr, contexte);
            ActesBase::Liberer_Salles(nullptr, contexte);
            QCOMPARE(non.dites.size(), 2);
            QCOMPARE(Compter(contexte.base, "Emplois WHERE Salle='Labo 1'"), 1);
        }
        Reponses oui(QMessageBox::Yes);
        ActesBase::Liberer_Salles(nullptr, contexte);
        QCOMPARE(oui.dites.last(), "Salles Libérées");
        ActesBase::Effacer_Base(nullptr, contexte);
        QCOMPARE(Compter(contexte.base, "Emplois"), 0);
    }
};

QTEST_MAIN(TestParametres)
#include "test_parametres.moc"
