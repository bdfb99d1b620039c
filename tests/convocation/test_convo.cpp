#include "common/output/Envoi.h"
#include "common/output/Filigrane.h"
#include "common/run/Cles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/frmTotale.h"
#include "convocation/main/Convo.h"
#include "convocation/main/Modele.h"
#include "convocation/main/SansFenetre.h"
#include "convocation/rtf/Composition.h"
#include "platform/Patience.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Messagerie.h"
#include "tests/convocation/Courriers.h"
#include "tests/convocation/Exemples.h"
#include "tests/ToutLeReste.h"

#include <QClipboard>
#include <QFileDialog>
#include <QMimeData>
#include <QTextEdit>

using namespace Convocation;

namespace
{
struct Essai : FenetreEssai<Convo>
{
    Essai() { Courriers::Installer(); }

    QTextEdit* Boite() const { return Trouver<QTextEdit>("RichTextBox1"); }
    void Inserer_Fichier(const QString& nom) const
    {
        Dans(
            "CDlg1", [&] { Cliquer("Command5"); }, [&](QWidget* choix) { Nommer_Fichier(choix, banc.Chemin(nom)); });
    }

    Remise remise = Courriers::Convocation("Haddad");
};
}

class TestConvo : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { Appliquer_Apparence(*qApp, Langue::Francais); }

    void La_Lettre_Retouchee_S_Imprime()
    {
        const Imprimerie imprimerie;
        Essai e;
        e.Ouvrir(e.remise);
        QVERIFY(e.fenetre->windowTitle().contains(e.banc.Chemin("convocation.rtf")));
        QVERIFY(e.Boite()->find("Analyse 2"));
        Ecrire(e.Boite(), "Algèbre");
        QVERIFY(e.Trouver<QLabel>("lblPosition")->text().endsWith(", 8)"));
        int parties = 0;
        e.fenetre->Partie = [&](const QString&) { ++parties; };
        QVERIFY(Message([&] { e.Cliquer("Command1"); }).contains("Aucune imprimante") && parties == 0);

        imprimerie.Ajouter("couloir", true);
        e.Cliquer("Command88");
        e.Cliquer("Command1");
        QCOMPARE(parties, 1);
        QVERIFY(Courriers::Texte_Pdf(imprimerie.Document(1)).contains("Surveillance Lundi 04/01/2027 08:30 GL1 A Algèbre 1,5 H S2"));

        e.Taper("Text1", "25");
        e.fenetre->close();
        QCOMPARE(e.contexte.reglages.Lire(Remise::Taille_Tableau), 25);
    }

    // By its mark the exam program removes a letter that no longer holds, but only names one that was written into.
    void Le_Filigrane_Dit_Qu_Une_Lettre_Est_Retouchee()
    {
        Essai e;
        e.remise.en_fichier = true;
        e.remise.filigrane = "Convocation/Haddad";
        e.Ouvrir(e.remise);
        const QString fichier = e.banc.Chemin("Mes lettres/Haddad.pdf");
        e.Cliquer("Command1");
        QCOMPARE(Filigrane::Lire(fichier), e.remise.filigrane);
        Ecrire(e.Boite(), "Venez en avance. ");
        for (int fois = 0; fois < 2; ++fois) {
            e.Cliquer("Command1");
            QCOMPARE(Filigrane::Lire(fichier), "Retouchee/Convocation/Haddad");
        }
    }

    void Le_Modele_Se_Change_Et_Se_Sauvegarde()
    {
        Essai e;
        const QByteArray livre = Fichiers::Lire(e.banc.Chemin("convocation.rtf"));
        e.Ouvrir(e.remise);
        QVERIFY(!e.Trouver("Command4")->isEnabled());
        e.Cliquer("Command3");
        QVERIFY(e.Boite()->find("[Enseignant]"));
        Ecrire(e.Boite(), "[LOGO] ");
        QVERIFY(Message([&] { e.Cliquer("Command4"); }).startsWith("Pas de champs"));
        QVERIFY(Message([&] { QVERIFY(!e.fenetre->close()); }, QMessageBox::Cancel).contains("sauvegarder"));
        QCOMPARE(Fichiers::Lire(e.banc.Chemin("convocation.rtf")), livre);

        QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
        Ecrire(e.Boite(), "Cher [Enseignant]");
        QVERIFY(Message([&] { e.Cliquer("Command2"); }).startsWith("Pas de logo"));
        Exemples::Image().save(e.banc.Chemin("logo.bmp"));
        e.Cliquer("Command2");
        e.Cliquer("Command4");
        QVERIFY(!e.Trouver("Command4")->isEnabled() && QFile::exists(e.banc.Chemin("LogoBis.bmp")));
        const QString lettre = Texte_De(Faire_Lettre(e.contexte, e.remise).lettre);
        QVERIFY2(lettre.contains("\uFFFC Cher M. Haddad") && lettre.contains("|Analyse 2|1,5 H|S2"), qPrintable(lettre));

        // The letter is there again, made with it. What is written into it is not given up unasked, and the bare template can be printed.
        QVERIFY(!e.Boite()->toPlainText().contains("[Enseignant]") && e.Trouver("Command1")->isEnabled());
        Ecrire(e.Boite(), "retouche");
        QVERIFY(Message([&] { QVERIFY(!e.fenetre->close()); }, QMessageBox::No).contains("retouchée"));
        QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
        Message([&] { e.Cliquer("Command3"); }, QMessageBox::Yes);
        QVERIFY(QTest::qWaitForWindowActive(e.fenetre.get()));
        QVERIFY(e.Boite()->toPlainText().contains("[Enseignant]") && e.Trouver("Command1")->isEnabled());
        e.Cliquer("Opt_File");   // in a file it would take the place of his letter
        QVERIFY(!e.Trouver("Command1")->isEnabled());
        Ecrire(e.Boite(), " encore");
        QVERIFY(Message([&] { QVERIFY(e.fenetre->close()); }, QMessageBox::Yes).contains("sauvegarder"));
        QVERIFY(Texte_De(Charger_Modele(e.remise)).contains("encore"));
    }

    void La_Fenetre_Attend_Son_Courrier()
    {
        Essai e;
        e.contexte.reglages.Ecrire(Cles::Mail_Port, "1");
        e.contexte.reglages.Ecrire_Secret(Cles::Mail_Pw, "secret");
        e.remise.en_fichier = true;
        e.remise.courriel = "a@b.tn";
        e.Ouvrir(e.remise);
        const Reponses reponses;
        e.Cliquer("Command3");   // nobody gets the bare template
        QVERIFY(!e.Trouver("Command1")->isEnabled());
        e.Cliquer("Command3");
        e.Trouver<QAbstractButton>("Command1")->click();
        QVERIFY(!e.fenetre->close());
        QTRY_VERIFY_WITH_TIMEOUT(reponses.dites.value(0).contains("ne répond pas"), 60'000);
        QVERIFY(e.fenetre->isVisible() && e.fenetre->close());
    }

    void Une_Lettre_Sans_Fenetre_Dit_Ce_Qu_Elle_Attend()
    {
        Essai e;
        Messagerie::Certifier(e.banc.Chemin("poste"));
        Messagerie poste(e.banc.Chemin("poste"));
        poste.occupee = 1;
        e.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(poste.serverPort()));
        e.contexte.reglages.Ecrire(Mail_Autorite, e.banc.Chemin("poste.pem"));
        e.contexte.reglages.Ecrire_Secret(Cles::Mail_Pw, "secret");
        e.remise.imprimer = e.remise.en_fichier = true;
        e.remise.courriel = "a@b.tn";
        QString attendu;
        bool devant = false;
        Patience = [&](const QString& quoi) {
            attendu = quoi;
            const auto attente = Faire_Patienter(quoi);
            devant = QApplication::activeModalWidget()->windowFlags() & Qt::WindowStaysOnTopHint;
            return [] { return false; };   // the user gives up
        };
        const auto sans = qScopeGuard([] { Patience = {}; });
        QVERIFY(!Tirer_Sans_Fenetre(e.contexte, e.remise, true));
        QVERIFY2(attendu.contains("trop de courrier"), qPrintable(attendu));
        QVERIFY(devant);   // the program that sent it would cover it
    }

    void Un_Presse_Papiers_Vide_Ne_Colle_Rien()
    {
        Essai e;
        e.Ouvrir(e.remise);
        const QString avant = e.Boite()->toPlainText();
        QGuiApplication::clipboard()->clear();
        QTest::keyClick(e.Boite(), Qt::Key_V, Qt::ControlModifier);
        QTest::mouseClick(e.Boite()->viewport(), Qt::MiddleButton, {}, {80, 60});
        QCOMPARE(e.Boite()->toPlainText(), avant);

        QTest::keyClick(e.fenetre.get(), Qt::Key_F6);   // to the buttons
        QVERIFY(!e.Boite()->hasFocus());
        QTest::keyClick(e.fenetre->focusWidget(), Qt::Key_Return);
        QVERIFY(e.Boite()->toPlainText().contains("[Enseignant]"));   // the template
        QTest::keyClick(e.fenetre.get(), Qt::Key_F6);
        QVERIFY(e.Boite()->hasFocus());
    }

    void Images_Et_Fichiers_S_Inserent()
    {
        Essai e;
        e.Ouvrir(e.remise);
        QGuiApplication::clipboard()->setText("rien");
        QVERIFY(Message([&] { e.Cliquer("Command6"); }).contains("presse-papiers"));
        QGuiApplication::clipboard()->setImage(Exemples::Image());
        e.Cliquer("Command6");
        Fichiers::Ecrire(e.banc.Chemin("plan.txt"), "plan");
        Fichiers::Ecrire(e.banc.Chemin("faux.JPG"), "plan");
        e.Inserer_Fichier("plan.txt");
        QVERIFY(Message([&] { e.Inserer_Fichier("faux.JPG"); }).contains("illisible"));
        QCOMPARE(e.Boite()->toPlainText().count(QChar::ObjectReplacementCharacter), 2);
    }

    void Sur_Le_Reseau_Elle_Ne_Fait_Que_Se_Lire_data()
    {
        QTest::addColumn<Utilisateur>("qui");
        QTest::addColumn<QString>("emploi");
        const Utilisateur chef{"Administrateur", Utilisateur::Etendu, 0, {}};
        QTest::newRow("from another program") << chef << "";
        QTest::newRow("by hand, as a teacher") << Utilisateur{"Haddad", Utilisateur::Normal, 4, {}} << "Brox.mdb";
        QTest::newRow("by hand, in a timetable of one's own") << chef << "Sien.mdb";
        QTest::newRow("by hand, as the staff") << chef << "Brox.mdb";
    }
    void Sur_Le_Reseau_Elle_Ne_Fait_Que_Se_Lire()
    {
        QFETCH(Utilisateur, qui);
        QFETCH(QString, emploi);
        Essai e;
        e.remise.voir = emploi.isEmpty();
        QFile::copy(e.banc.Chemin("Brox.mdb"), e.banc.Chemin("Sien.mdb"));
        Sources::Definir("MonSien", e.banc.Chemin("Sien.mdb"));
        e.contexte.Installation_Locale = false;
        e.contexte.Ouvrir_Base(emploi == "Sien.mdb" ? "MonSien" : "MonBrox");
        e.contexte.Connecter(qui);
        e.Ouvrir(e.remise);
        if (emploi == "Brox.mdb" && qui.Enregistre()) {
            QVERIFY(e.Trouver("Command3")->isEnabled() && !e.Boite()->isReadOnly());
            return;
        }
        Ecrire(e.Boite(), "x");
        QVERIFY(!e.Boite()->document()->isModified() && e.Trouver("Command1")->isEnabled());
        for (const char* nom : {"Command2", "Command3", "Command4", "Command5", "Command6"})
            QVERIFY2(!e.Trouver(nom)->isEnabled(), nom);
    }

    void Un_Modele_Qui_Manque_Est_Dit()
    {
        Essai e;
        for (const QString& nom : QStringList{"Autre.rtf", "../" + QDir(e.banc.Chemin("")).dirName() + "/Notes.rtf"}) {
            e.remise.modele = nom;
            const Reponses reponses;
            Convo fenetre(e.contexte, e.remise);
            fenetre.show();
            QTRY_VERIFY(reponses.dites.value(0).startsWith("Modèle absent"));
            QVERIFY(fenetre.isVisible() && !Controle(&fenetre, "Command1")->isEnabled());
        }
    }

    void Aucune_Autre_Commande_Ne_Perd_La_Lettre()
    {
        Essai e;
        e.Ouvrir(e.remise);
        Ecrire(e.Boite(), "Zorro");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, [&] { return e.Boite()->toPlainText().contains("Zorro"); });
    }

    void Une_Liste_Collee_Garde_Ses_Numeros()
    {
        Essai e;
        e.Ouvrir(e.remise);
        auto* copie = new QMimeData;
        copie->setHtml("<ol><li>Cartes</li><li>Stylos</li></ol><ul><li>Montre</li></ul>");
        QGuiApplication::clipboard()->setMimeData(copie);
        QTest::keyClick(e.Boite(), Qt::Key_V, Qt::ControlModifier);
        const QString lettre = Texte_De(Relever(*e.Boite()->document()));
        QVERIFY2(lettre.contains("1. Cartes") && lettre.contains("2. Stylos") && lettre.contains("• Montre"), qPrintable(lettre));
    }
};

ESSAI(TestConvo)
#include "test_convo.moc"
