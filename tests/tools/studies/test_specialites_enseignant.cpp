#include "common/run/Suite.h"
#include "platform/Programmes.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Interruption.h"
#include "tests/ToutLeReste.h"
#include "tests/school/Serveur.h"
#include "tools/studies/FrmSpecialite.h"

#include <QProcess>

namespace
{
// Ayari's record says Analyse; his stored specialities are Chimie and Droit. Zouari has the class C in Analyse, in his last place.
struct Essai : FenetreEssai<Etudes::FrmSpecialite>
{
    explicit Essai(Langue langue = Langue::Francais)
    {
        contexte.textes.langue = langue;
        Base& base = contexte.base;
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Prénom`, `Spécialité`) VALUES ('Zouari', 'Ali', NULL), ('Ayari', NULL, 'Analyse')");
        base.Ecrire("INSERT INTO `Matière` (`Nom`) VALUES ('Analyse'), ('Chimie'), ('Droit'), ('Sport'), ('Sport')");
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('A'), ('B'), ('C')");
        base.Ecrire("INSERT INTO `Specialités` (`Nom`, `Spe1`, `Spe2`) VALUES ('Ayari', 'Chimie', 'Droit')");
        base.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff20`) VALUES ('Zouari', 'Analyse', 'C')");
        Serveur::Selon_Le_Cas(base);
    }

    QString Texte(const QString& nom) const { return Trouver<QLineEdit>(nom)->text(); }
    // Gives what the list offered.
    QString Piquer(const QString& icone, const QString& nom_liste, const QString& entree) const
    {
        Cliquer(icone);
        auto* liste = Trouver<QComboBox>(nom_liste);
        QStringList offertes;
        for (int i = 0; i < liste->count(); ++i)
            offertes << liste->itemText(i);
        liste->view()->setCurrentIndex(liste->model()->index(liste->findText(entree), 0));
        QTest::keyClick(liste->view(), Qt::Key_Return);
        (void)QTest::qWaitFor([&] { return !liste->isVisible(); });
        return offertes.join(',');
    }
};
}

class TestSpecialitesEnseignant : public QObject
{
    Q_OBJECT

private slots:
    void Regarder_Ne_Change_Rien()
    {
        Essai e;
        const Empreinte avant = e.contexte.base.Marque({"Specialités", "Affectations"});
        e.Ouvrir();
        QCOMPARE(QStringList({e.Texte("Text1(0)"), e.Texte("Text1(1)"), e.Texte("Text1(2)")}), QStringList({"Analyse", "Droit", "Chimie"}));
        e.Cliquer("Image7(0)");
        e.Trouver<QComboBox>("Combo2")->view()->window()->close();   // as when another window is chosen
        QVERIFY(!e.Trouver("Combo2")->isVisible());
        Laisser_Finir();
        for (const auto& [fleche, liste] : {std::pair("Image7(1)", "Combo2"), {"Image8(0)", "Combo4"}}) {
            e.Trouver(fleche)->setFocus();
            QTest::keyClick(e.Trouver(fleche), Qt::Key_Space);
            QTRY_VERIFY(e.Trouver<QComboBox>(liste)->view()->isVisible());
            QTest::keyClick(e.Trouver<QComboBox>(liste)->view(), Qt::Key_Escape);
            QTRY_COMPARE(e.fenetre->focusWidget()->objectName(), fleche);
        }
        e.Cliquer("chkMat(4)");
        QVERIFY(!e.Trouver("Text2(0)")->isEnabled());
        e.Choisir("Combo1", "Zouari");
        QCOMPARE(QStringList({e.Texte("Combo3"), e.Texte("Text1(0)"), e.Texte("Text2(19)")}), QStringList({"Ali", "Analyse", "C"}));
        auto* types = e.Trouver<QComboBox>("CbNat");
        const QColor fond = types->palette().color(QPalette::Base);
        for (const Qt::Key touche : {Qt::Key_Down, Qt::Key_Up}) {   // no type has no colour
            QTest::keyClick(types, touche);
            QCOMPARE(types->palette().color(QPalette::Base) == fond, touche == Qt::Key_Up);
        }
        e.Cliquer("Command1");
        QVERIFY(!e.fenetre->isVisible());
        QVERIFY(e.contexte.base.Marque({"Specialités", "Affectations"}) == avant);
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Matiere()
    {
        Essai e;
        e.Ouvrir();
        e.Taper("Text1(4)", "Sport");
        Essayer_Tout_Le_Reste(
            e.fenetre.get(), {}, [&] { return e.Texte("Text1(4)") == "Sport" || e.Compter("Specialités", "`Spe5`='Sport'") > 0; });
    }

    void Range_Les_Classes_Sous_Leur_Matiere_data() { Serveur::Les_Deux_Bases(); }
    void Range_Les_Classes_Sous_Leur_Matiere()
    {
        Essai e;
        e.Ouvrir();
        QCOMPARE(e.Piquer("Image8(0)", "Combo4", "A"), ",A,B");
        QCOMPARE(e.Compter("Affectations", "`Nom`='Ayari' AND `Matière`='Analyse' AND `Aff1`='A'"), 1);
        e.Cliquer("chkMat(1)");
        e.Cliquer("ImageD");
        QTRY_VERIFY(e.Trouver("Text2(17)")->isVisible() && Prete(e.fenetre.get()));
        e.Taper("Text2(17)", "B");
        QCOMPARE(e.Piquer("Image7(1)", "Combo2", "Sport"), ",Analyse,Chimie,Droit,Sport");
        QCOMPARE(e.Texte("Text2(17)"), "");
        e.Taper("Text1(4)", "dr");
        Interrompre(e.fenetre.get());
        QTest::keyClicks(QApplication::focusWidget(), "oi");
        e.fenetre->close();
        QCOMPARE(e.Compter("Specialités", "`Spe1`='Chimie' AND `Spe2`='Sport' AND `Spe3` IS NULL AND `Spe5`='Droit'"), 1);
        QCOMPARE(e.Compter("Affectations", "`Matière`='Droit' AND `Aff18`='B'"), 1);
        QCOMPARE(e.Compter("Affectations"), 3);

        // A subject that is taken away stays in sight while he has classes in it.
        e.Ouvrir();
        e.Taper("Text1(0)", " ");
        e.Taper("Text1(4)", " ");
        e.Trouver("Combo1")->setFocus();
        QCOMPARE(e.Texte("Text1(0)") + ' ' + e.Texte("Text2(0)"), "Analyse A");
        QCOMPARE(e.Texte("Text1(3)") + e.Texte("Text1(4)"), "Droit");

        // Either button names what goes, and Enter keeps it.
        e.Ouvrir();
        QVERIFY(Message([&] { e.Cliquer("Command2"); }, QMessageBox::No).endsWith("à Ayari ?\n\nAnalyse : A"));
        QCOMPARE(e.Compter("Affectations", "`Nom`='Ayari'"), 2);
        Message([&] { e.Cliquer("Command2"); }, QMessageBox::Yes);
        QCOMPARE(e.Compter("Affectations", "`Nom`='Ayari'"), 1);
        e.Ouvrir();
        QCOMPARE(e.Texte("Text2(17)"), "B");
        QVERIFY(Message([&] { e.Cliquer("Command3"); }, QMessageBox::Yes).endsWith("\n\nDroit : B"));
        e.fenetre->close();
        QCOMPARE(e.Compter("Affectations"), 1);
    }

    void Complete_Ou_Refuse_Un_Nom_Tape_En_Partie()
    {
        Essai e;
        e.contexte.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re03'), ('1re04'), ('2de10'), ('Été')");
        e.contexte.base.Ecrire("INSERT INTO `Affectations` (`Nom`, `Matière`, `Aff1`) VALUES ('Toumi', 'Analyse', 'Été')");
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLabel>("Matiere_Classes")->text(), "Analyse");
        const auto taper = [&](const QString& champ, const QString& texte, Qt::Key touche) {
            e.Taper(champ, texte);
            QTest::keyClick(e.Trouver(champ), touche);
        };
        taper("Text2(0)", "et", Qt::Key_Tab);
        QCOMPARE(Avis(), "Cette classe reste aussi à : Toumi");
        taper("Text2(1)", "1RE04", Qt::Key_Return);
        for (const auto& [tape, dit] : {std::pair{"1r", "« 1r » : plusieurs noms commencent ainsi : 1re03, 1re04"},
                 {"1re66", "« 1re66 » : aucune"}, {"2de1", "« 2de1 » : aucune"}})
            for (const Qt::Key touche : {Qt::Key_Return, Qt::Key_Tab}) {
                const QString message = Message([&] { taper("Text2(2)", tape, touche); });
                QVERIFY2(message.startsWith(dit), qPrintable(message));
                QCOMPARE(e.Texte("Text2(2)"), "");
            }
        const Ligne siennes = e.contexte.base.Lire("SELECT `Aff1`, `Aff2`, `Aff3` FROM `Affectations` WHERE `Nom`='Ayari'")[0];
        QCOMPARE(QStringList({siennes.Texte(0), siennes.Texte(1), siennes.Texte(2)}), QStringList({"Été", "1re04", ""}));
        e.Cliquer("chkMat(1)");
        QCOMPARE(e.Trouver<QLabel>("Matiere_Classes")->text(), "Droit");
        e.Taper("Text2(0)", "1re66");
        QVERIFY(Message([&] { e.fenetre->close(); }).startsWith("« 1re66 »"));
        QVERIFY(e.fenetre->isVisible());
        e.fenetre->close();
        QVERIFY(!e.fenetre->isVisible());
    }

    // What is shown in Arabic is stored in French.
    void Montre_Les_Noms_Arabes()
    {
        Essai e(Langue::Arabe);
        e.contexte.base.Ecrire("UPDATE `Enseignant` SET `Nom_Ar`='العياري', `Prénom_Ar`='أمل' WHERE `Nom`='Ayari'");
        e.contexte.base.Ecrire("UPDATE `Matière` SET `Nom_Ar`='القانون' WHERE `Nom`='Droit'");
        e.contexte.base.Ecrire("UPDATE `Classe` SET `Nom_Ar`='قسم ' || `Nom`");
        e.Ouvrir();
        QCOMPARE(e.Trouver<QComboBox>("Combo1")->currentText() + ' ' + e.Texte("Combo3"), "العياري أمل");
        QCOMPARE(e.Texte("Text1(0)") + ' ' + e.Texte("Text1(1)"), "Analyse القانون");
        QCOMPARE(e.Piquer("Image8(0)", "Combo4", "قسم A"), ",قسم A,قسم B");
        e.Taper("Text2(1)", "قسم B");
        e.Taper("Text1(4)", "القان");
        e.fenetre->close();
        QCOMPARE(e.Compter("Affectations", "`Nom`='Ayari' AND `Matière`='Analyse' AND `Aff1`='A' AND `Aff2`='B'"), 1);
        QCOMPARE(e.Compter("Specialités", "`Nom`='Ayari' AND `Spe5`='Droit'"), 1);
    }

    void Ne_Remplace_Rien_Sans_Le_Dire()
    {
        Essai e;
        e.Ouvrir(QString("Zouari"));
        QVERIFY(!e.Trouver("Combo1")->isEnabled());
        e.contexte.base.Ecrire("UPDATE `Affectations` SET `Aff2`='B'");
        QVERIFY(Message([&] { e.Piquer("Image8(0)", "Combo4", "A"); }).contains("autre poste"));
        QCOMPARE(e.Compter("Affectations", "`Aff1`='A'"), 0);
        e.fenetre->close();
        QCOMPARE(e.Compter("Affectations", "`Aff1`='A' AND `Aff2`='B' AND `Aff20`='C'"), 1);
    }

    // The window of a teacher gives way to that of the next; the plans open once, beside it.
    void Le_Programme_Ouvre_La_Fenetre_Demandee()
    {
        constexpr int patience_ms = 20000;
        const QString specialites = "FrmSpecialite";
        const Essai e;
        const auto lancer = [](QProcess& programme, const QStringList& ligne) {
            programme.setProcessChannelMode(QProcess::ForwardedErrorChannel);
            programme.start(QCoreApplication::applicationDirPath() + "/../suite/" + Suite::Plan_Etudes, ligne);
        };
        QProcess zouari, plans, doublon, quiconque;
        lancer(zouari, {"Enseignant=Zouari"});
        QTRY_VERIFY_WITH_TIMEOUT(Programmes::Fenetre_Existe(specialites), patience_ms);
        QVERIFY(!Programmes::Fenetre_Existe(Suite::Fenetre_Plan_Etudes));
        lancer(plans, {});
        QTRY_VERIFY_WITH_TIMEOUT(Programmes::Fenetre_Existe(Suite::Fenetre_Plan_Etudes), patience_ms);
        lancer(doublon, {});
        QVERIFY(doublon.waitForFinished(patience_ms));
        lancer(quiconque, {"enseignant="});
        QVERIFY(zouari.waitForFinished(patience_ms));

        for (const auto& [programme, fenetre] : {std::pair(&quiconque, specialites), std::pair(&plans, Suite::Fenetre_Plan_Etudes)}) {
            QTRY_VERIFY_WITH_TIMEOUT(Programmes::Fenetre_Existe(fenetre), patience_ms);
            Programmes::Fermer_Fenetre(fenetre);
            QVERIFY(programme->waitForFinished(patience_ms));
            QCOMPARE(programme->exitStatus(), QProcess::NormalExit);
        }
    }
};

ESSAI(TestSpecialitesEnseignant)
#include "test_specialites_enseignant.moc"
