#include "controls/Apparence.h"
#include "tests/Banc.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/parameters/Emploi.h"
#include "timetable/parameters/FrmDup.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QTest>
#include <QTimer>

namespace
{
// Drives a window as its user does, by the names of its controls.
class Main
{
public:
    explicit Main(QWidget& fenetre) : fenetre(fenetre)
    {
        fenetre.show();
        QVERIFY(QTest::qWaitForWindowActive(&fenetre));
    }

    template <typename T> T* Prendre(const QString& nom) const
    {
        T* controle = fenetre.findChild<T*>(nom);
        if (!controle)
            qFatal("%s", qPrintable(nom));
        return controle;
    }
    void Cliquer(const QString& nom) const { QTest::mouseClick(Prendre<QWidget>(nom), Qt::LeftButton); }
    void Ecrire(const QString& nom, const QString& texte) const
    {
        auto* champ = Prendre<QLineEdit>(nom);
        QVERIFY2(champ->isEnabled() && !champ->isReadOnly(), qPrintable(nom));
        champ->setFocus();
        champ->selectAll();
        for (QChar c : texte)   // letters outside ASCII have no key of their own
            c.unicode() < 128 ? QTest::keyClick(champ, c.toLatin1()) : champ->insert(c);
    }
    void Choisir(const QString& nom, const QString& texte) const
    {
        auto* liste = Prendre<QComboBox>(nom);
        QVERIFY2(liste->isEnabled() && liste->findText(texte) >= 0, qPrintable(nom + ' ' + texte));
        liste->setCurrentIndex(liste->findText(texte));
        emit liste->textActivated(texte);
    }

private:
    QWidget& fenetre;
};

// Answers the message boxes that come while it lives, and keeps what they said.
class Reponses
{
public:
    explicit Reponses(QMessageBox::StandardButton reponse)
    {
        QObject::connect(&horloge, &QTimer::timeout, [this, reponse] {
            auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            if (!boite)
                return;
            dites << boite->text();
            (boite->button(reponse) ? boite->button(reponse) : boite->button(QMessageBox::Ok))->click();
        });
        horloge.start(20);
    }
    QStringList dites;

private:
    QTimer horloge;
};

int Compter(const Base& base, const QString& quoi)
{
    return base.Lire("SELECT count(*) FROM " + quoi)[0].Entier(0);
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
        const Main main(fenetre);

        main.Ecrire("Nom", "Lycée de l'Ariana");
        main.Ecrire("Text21", "2027");
        QCOMPARE(main.Prendre<QLabel>("Label13")->text(), "/2028");
        for (const auto& [ident, nom] : {std::pair{"INF", "Informatique"}, {"GE", "Gestion"}}) {
            main.Cliquer("cmdAdd");
            main.Ecrire("Text2", ident);
            main.Ecrire("Text3", nom);
        }
        main.Cliquer("CmdAdd2");
        QCOMPARE(main.Prendre<QLabel>("Adodc3_Place")->text(), "2/2");
        main.Cliquer("Adodc3_Premier");   // leaving the row stores it
        QCOMPARE(main.Prendre<QLineEdit>("Text3")->text(), "Informatique");
        main.Choisir("DataCombo1", "GE");
        main.Ecrire("Text4", "Finance");
        main.Cliquer("CmdAdd3");
        main.Ecrire("Text6", "1GE");
        QVERIFY(!main.Prendre<QWidget>("DataCombo3")->isEnabled());
        main.Cliquer("CmdModif");
        main.Choisir("DataCombo3", "GE");
        main.Choisir("Combo1", "1");
        main.Cliquer("Adodc5_Dernier");

        main.Cliquer("Command3");   // stores the rows that are being typed
        main.Cliquer("CmdAdd4");
        main.Choisir("DataCombo2", "1GE");
        QCOMPARE(main.Prendre<QLineEdit>("Text17")->text(), "GE");
        main.Cliquer("Command1");
        main.Cliquer("Command2");
        main.Cliquer("Command2");
        QCOMPARE(contexte.base.Lire("SELECT group_concat(Nom || Département || Année || NGroupe) FROM Classe")[0].Texte(0),
            "1GE01GE12,1GE02GE12,1GE03GE12");

        main.Cliquer("CmdAdd7");
        main.Ecrire("Text12", "Trimestre 3");
        main.Ecrire("Text13", "1/7/2027");
        main.Ecrire("NbrS", "12");
        QCOMPARE(main.Prendre<QLineEdit>("NbrS")->text(), "10");
        main.Ecrire("NbrS", "7");
        QVERIFY(main.Prendre<QWidget>("Seance(6)")->isVisible());
        QVERIFY(!main.Prendre<QWidget>("Seance(7)")->isVisible());
        main.Ecrire("Seance(6)", "18h45");
        main.Ecrire("XSeance(6)", "20h15");
        main.Ecrire("Text16(5)", "Atelier");
        main.Ecrire("Text24(5)", "0,5");
        main.Ecrire("Text39", "secret");
        main.Ecrire("Text31", "2.7");
        main.Cliquer("Command3");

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
        main.Cliquer("Command4");
        QCOMPARE(reponses.dites, QStringList("Tranches Horaires Générées"));
        QVERIFY(main.Prendre<QLabel>("Adodc7_Place")->text().endsWith("/28"));
    }

    // A failure is told, the window stays, and what was typed can be mended.
    void Dit_Ce_Qui_Ne_Va_Pas()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Emploi fenetre(contexte);
        const Main main(fenetre);
        Reponses reponses(QMessageBox::Ok);
        main.Ecrire("Seance(0)", "8h30");
        main.Prendre<QWidget>("XSeance(0)")->setFocus();
        QTRY_COMPARE(reponses.dites, QStringList("Heure erronée"));
        main.Ecrire("Dur_S", "0");
        main.Cliquer("Command3");
        QCOMPARE(reponses.dites.size(), 2);
        QCOMPARE(Compter(contexte.base, "Etablissement WHERE Durée=90"), 1);

        main.Ecrire("Text13", "31/02/2027");
        QVERIFY(!fenetre.close());
        QCOMPARE(reponses.dites.size(), 3);
        main.Ecrire("Text13", "28/02/2026");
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
        const Main main(fenetre);
        QVERIFY(!main.Prendre<QWidget>("Nom_Arabe")->isEnabled());
        QCOMPARE(main.Prendre<QLineEdit>("Dur_S")->text(), "55");
        main.Ecrire("Dur_S", "50");
        main.Ecrire("Text16(1)", "Exercices");
        main.Cliquer("Command3");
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
        const Main main(dialogue);
        QVERIFY(main.Prendre<QLineEdit>("Text4")->isReadOnly());
        main.Cliquer("Command1");
        Reponses reponses(QMessageBox::Yes);
        main.Cliquer("Command7");   // no number yet
        QCOMPARE(reponses.dites.size(), 1);
        main.Ecrire("Text4", "3");
        main.Cliquer("Command7");
        QCOMPARE(Compter(contexte.base, "Tranche WHERE Ident=3 AND Tranche='Future Tranche'"), 1);

        main.Cliquer("Adodc7_Premier");
        main.Cliquer("Command3");
        QCOMPARE(main.Prendre<QLineEdit>("Text5")->text(), "3");
        main.Cliquer("Command5");
        QVERIFY(reponses.dites.last().contains("Dupliquer le Semestre 1 ?"));
        QCOMPARE(Compter(contexte.base, "Emplois WHERE Tranche=3"), 1);
        main.Ecrire("Text7", "3");
        main.Ecrire("Text6", "03");
        main.Cliquer("Command8");
        QCOMPARE(reponses.dites.last(), "Les Tranches Doivent Etre Différentes");
        main.Ecrire("Text6", "4");
        main.Cliquer("Command8");
        QCOMPARE(reponses.dites.last(), "Tranches Renomées");
        QCOMPARE(Compter(contexte.base, "Emplois WHERE Tranche=4"), 1);

        FrmDup vidage(contexte, FrmDup::Supprimer);
        const Main autre(vidage);
        QVERIFY(!autre.Prendre<QWidget>("Command1")->isVisible());
        autre.Cliquer("Command2");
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
