#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/ToutLeReste.h"
#include "timetable/records/EditeurTable.h"

#include <QHeaderView>
#include <QLabel>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QTableView>

class TestEnseignant : public QObject
{
    Q_OBJECT

    struct Essai : FenetreEssai<EditeurTable>
    {
        Essai() { contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES ('A1', 120), ('B2', 30)"); }
        QTableView* Grille() const { return Trouver<QTableView>("grdDataGrid"); }
        QString Cellule(int ligne, int colonne) const { return Grille()->model()->index(ligne, colonne).data().toString(); }
        void Taper_Cellule(const QString& texte) const
        {
            QTest::keyClicks(Grille()->viewport(), texte.left(1));
            QTest::keyClicks(QApplication::focusWidget(), texte.mid(1));
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
            QApplication::processEvents();
        }
    };

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void Un_Refus_Et_Une_Autre_Fenetre_Gardent_Dans_La_Cellule()
    {
        Essai e;
        e.Ouvrir("Salles");
        for (const Qt::Key touche : {Qt::Key_Down, Qt::Key_Tab}) {
            e.Grille()->setCurrentIndex(e.Grille()->model()->index(0, 2));
            QTest::keyClicks(e.Grille()->viewport(), "3");
            QTest::keyClicks(QApplication::focusWidget(), "x");
            QVERIFY(Message([&] {
                QTest::keyClick(QApplication::focusWidget(), touche);
                QApplication::processEvents();
            }).startsWith("La valeur est refusée"));
            QCOMPARE(e.Grille()->currentIndex(), e.Grille()->model()->index(0, 2));
        }
        QTest::keyClicks(e.Grille()->viewport(), "4");
        QWidget autre;
        autre.show();
        autre.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&autre));
        e.fenetre->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
        QTest::keyClicks(QApplication::focusWidget(), "5");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QTRY_COMPARE(e.Cellule(0, 2) + ' ' + e.Cellule(1, 2), "45 30");

        // Asked to close from the other window, it has the keyboard in its grid again.
        QTest::keyClicks(e.Grille()->viewport(), "6");
        autre.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&autre));
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QCOMPARE(e.fenetre->focusWidget(), e.Grille());
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Cellule()
    {
        Essai e;
        e.Ouvrir("Salles");
        e.Grille()->setCurrentIndex(e.Grille()->model()->index(0, 1));
        QTest::keyClick(e.Grille(), Qt::Key_F2);
        Ecrire(QApplication::focusWidget(), "L'Atelier");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"cmdDelete", "cmdUpdate"}, [&] {
            const auto* ouverte = qobject_cast<QLineEdit*>(e.Grille()->indexWidget(e.Grille()->model()->index(0, 1)));
            return (ouverte && ouverte->text() == "L'Atelier") || e.Cellule(0, 1) == "L'Atelier";
        });
    }

    // From paper, by Tab alone: the next room begins in its name, not in its number, which nobody types.
    void Des_Fiches_Se_Tapent_Par_Tab()
    {
        Essai e;
        e.Ouvrir("Salles");
        const auto presser = [](Qt::Key touche) {
            QTest::keyClick(QApplication::focusWidget(), touche);
            QApplication::processEvents();
        };
        e.Cliquer("cmdAdd");
        for (const char* texte : {"C3", "20", "2", "", "1", "INF", "D4", "40", ""}) {
            for (; *texte; ++texte)
                QTest::keyClick(QApplication::focusWidget(), *texte);
            presser(Qt::Key_Tab);
        }
        presser(Qt::Key_Escape);

        // As in every grid: Suppr empties the cell, Enter opens it, and Tab leaves the grid where none is open.
        e.Grille()->setCurrentIndex(e.Grille()->model()->index(0, 2));
        for (const Qt::Key touche : {Qt::Key_Delete, Qt::Key_Escape, Qt::Key_Return, Qt::Key_Backspace, Qt::Key_Return})
            presser(touche);
        QCOMPARE(e.Cellule(0, 2) + ' ' + e.Cellule(1, 2), " 30");
        QVERIFY(e.Grille()->hasFocus());
        presser(Qt::Key_Tab);
        QVERIFY(!e.Grille()->hasFocus());
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_M, Qt::AltModifier);
        QTRY_COMPARE(e.Compter("Salle", "(`Nom`='C3' AND `Places`=20 AND `Département`='INF') OR (`Nom`='D4' AND `Places`=40)"), 2);
        QCOMPARE(e.Compter("Salle", "`Nom`='A1' AND `Places` IS NULL"), 1);
    }

    void Ajoute_Trie_Et_Supprime()
    {
        Essai e;
        e.Ouvrir("Salles");
        QCOMPARE(e.Trouver<QLabel>("Lab_TR")->text(), "2");
        e.Cliquer("cmdAdd");
        e.Taper_Cellule("L'Atelier");
        QCOMPARE(e.Compter("Salle"), 2);   // it waits
        e.Cliquer("cmdUpdate");
        QCOMPARE(e.Compter("Salle", "`Nom`='L''Atelier'"), 1);
        QCOMPARE(e.Trouver<QLabel>("Lab_TR")->text(), "3");

        QHeaderView* titres = e.Grille()->horizontalHeader();
        const auto trier = [&] { Cliquer(titres->viewport(), {titres->sectionViewportPosition(2) + 10, 5}); };
        QCOMPARE(Message(trier, QMessageBox::Cancel), "Vous Voulez Trier l'Ensemble par: Places");
        QCOMPARE(e.Cellule(0, 1), "A1");
        Message(trier);
        QCOMPARE(e.Cellule(1, 1), "B2");

        e.Grille()->setCurrentIndex(e.Grille()->model()->index(2, 1));
        Message([&] { e.Cliquer("cmdDelete"); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Salle", "`Nom`='A1'"), 0);
        QCOMPARE(e.Grille()->currentIndex().row(), 1);
    }

    // The free command can reach everything, so that on a network it asks who works here.
    void Une_Commande_Demande_L_Administrateur()
    {
        Essai e;
        e.Ouvrir("Salles");
        e.contexte.Locale = false;
        e.Trouver<QPlainTextEdit>("Text1")->setPlainText("DELETE FROM `Salle` WHERE `Places`<50");
        const auto executer = [&] { e.Cliquer("Command1"); };
        Dans("frmLogin", executer, [](QWidget* connexion) {
            for (const char* bouton : {"Command2", "cmdCancel"})   // back from the first password, and away
                Cliquer(connexion, bouton);
        });
        QCOMPARE(e.Compter("Salle"), 2);

        e.contexte.Locale = true;
        executer();
        QCOMPARE(Avis(), "Commande Correctement Exécutée\nLignes changées : 1");
        QCOMPARE(e.Compter("Salle"), 1);
        QTest::failOnWarning(QRegularExpression("importe"));   // what is typed here isn't noted anywhere
        e.Trouver<QPlainTextEdit>("Text1")->setPlainText("N'importe quoi");
        const QString message = Message(executer);
        QVERIFY(message.contains("syntax error") || message.contains("unrecognized"));
        e.Trouver<QPlainTextEdit>("Text1")->setPlainText("DELETE FROM `Salle`; DELETE FROM `Grade`");
        QCOMPARE(Message(executer), "La commande a échoué :\nUne seule commande à la fois, sans paramètre.");
        QCOMPARE(e.Compter("Salle"), 1);
    }

    void Demande_Avant_De_Perdre_La_Cellule_Ouverte()
    {
        Essai e;
        e.Ouvrir("Salles");
        e.Grille()->setCurrentIndex(e.Grille()->model()->index(0, 2));
        QTest::keyClicks(e.Grille()->viewport(), "7");
        Message([&] { e.fenetre->close(); }, QMessageBox::Cancel);
        QVERIFY(e.fenetre->isVisible());
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Salle", "`Places`=7"), 1);
        QVERIFY(!e.fenetre->isVisible());
    }

    void Vide_La_Table_Sur_Demande()
    {
        Essai e;
        e.Ouvrir("Salles");
        const auto vider = [&] { e.Cliquer("Image1"); };
        QCOMPARE(Message(vider, QMessageBox::Cancel),
            "Etes-vous sûr de vouloir supprimer la table Salles ?\n\nFiches concernées : 2\n\nL'emploi d'avant reste dans « Backup ».");
        QCOMPARE(e.Compter("Salle"), 2);
        Message(vider);
        QCOMPARE(e.Compter("Salle"), 0);
        QVERIFY(!e.fenetre->isVisible());
    }
};

ESSAI(TestEnseignant)
#include "test_enseignant.moc"
