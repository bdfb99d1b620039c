#include "common/output/Envoi.h"
#include "common/output/NomsFichiers.h"
#include "common/run/Cles.h"
#include "controls/output/Serie.h"
#include "controls/output/Sortie.h"
#include "controls/windows/frmTotale.h"
#include "platform/Classeur.h"
#include "platform/Patience.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/Imprimerie.h"
#include "tests/Messagerie.h"

#include <QElapsedTimer>
#include <QLabel>

class TestSorties : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        banc.Ouvrir(contexte);
        page.Imprimer("Semaine de Zoé");
    }

    void Noms_De_Fichiers()
    {
        QCOMPARE(Corriger_Nom_Fichier("Informatique 2.A/B\\é"), "Informatique_2_A_B_é");
        QCOMPARE(Corriger_Nom_Examen("1A/G2 v.1\\"), "1A_G2 v.1_");
        QCOMPARE(Corriger_Nom_Lettre("A. B/C"), "A._B_C");
        QCOMPARE(Nettoyer_Nom_Fichier(" Math: l'Algèbre/Analyse [2] "), "Math lAlgèbre_Analyse 2");
        for (const auto regle : {Corriger_Nom_Fichier, Corriger_Nom_Examen, Corriger_Nom_Lettre, Nettoyer_Nom_Fichier})
            for (const char* nom : {"", ".", "..", "../x", " .?. ", "/etc/x", "a\nb"})
                QCOMPARE(QFileInfo(QDir::cleanPath("/d/" + regle(nom))).path(), "/d");

        const QStringList tous = {"2A B", "2A.B", "2A_B", "2a/b", "3A B"};
        QSet<QString> fichiers;
        for (const QString& nom : tous)
            fichiers << Nom_Distinct(nom, tous).toLower();
        QCOMPARE(fichiers.size(), tous.size());
        QCOMPARE(Nom_Distinct("3A B", tous), "3A_B");
        QCOMPARE(Nom_Distinct("2A.B", {"2A.B", "2a/b"}), Nom_Distinct("2A.B", tous));
    }

    void En_Fichier()
    {
        const QString dossier = banc.Chemin("Data/neuf");
        QCOMPARE(Sortie(contexte, true, 8).Emettre(page, dossier, "../L1.A"), dossier + "/.._L1.A.pdf");
        QVERIFY(Fichiers::Lire(dossier + "/.._L1.A.pdf").startsWith("%PDF"));
        const QString long_titre = QString::fromUtf8("غيابات").repeated(30);   // 360 bytes
        for (const char* fin : {" A", " B"})
            Sortie(contexte, true, 8).Emettre(page, dossier, long_titre + fin);
        QCOMPARE(QDir(dossier).entryList({"*~*"}).size(), 2);
        QCOMPARE(QImage(Sortie(contexte, true, 2).Emettre(page, dossier, "L1"), "jpg").width(), 1240);
        QVERIFY_THROWS_EXCEPTION(Erreur, Sortie(contexte, true).Emettre(page, banc.Chemin("Brox.mdb/x"), "L1"));
        QVERIFY_THROWS_EXCEPTION(Erreur, Sortie(contexte, true).Emettre(page, "", "L1"));

        Classeur classeur;
        classeur.Ecrire("A1", "début");
        classeur.Ecrire("A80", "fin");
        const QByteArray pdf = classeur.En_Pdf();
        const QByteArray debuts[] = {"%PDF", "\x89PNG", "\xff\xd8", "BM", "\x0a\x05", "II*", "%!PS", "%!PS-Adobe-3.0 EPSF"};
        for (int type = 0; type < 8; ++type)
            QVERIFY(Fichiers::Lire(Sortie(contexte, true, type).Emettre_Pdf(pdf, dossier, "C")).startsWith(debuts[type]));
        QVERIFY(QFile::exists(dossier + "/C-2.png"));
    }

    void Sur_Papier()
    {
        const auto echec = [&] {
            try {
                Sortie::Imprimer(contexte, page, "x");
            } catch (const Erreur& erreur) {
                return erreur.Texte();
            }
            return QString();
        };
        const Imprimerie imprimerie;
        imprimerie.Ajouter("Accueil");
        imprimerie.Ajouter("Scolarite", true);
        QCOMPARE(Sortie(contexte).Emettre(page, banc.Chemin("papier"), "Zoe", "-d Zoé زينب"), "");
        QVERIFY(!QFile::exists(banc.Chemin("papier")));
        QCOMPARE(imprimerie.Travaux("Scolarite"), 1);
        QVERIFY(imprimerie.Texte(1).contains("Semaine de Zoé"));
        QVERIFY(imprimerie.A_Pour_Titre(1, "-d Zoé زينب"));

        contexte.Imprimante = "ACCUEIL";
        Classeur classeur;
        classeur.Ecrire("B2", "Notes de classe");
        Sortie(contexte).Emettre(classeur, {}, "Notes");
        QCOMPARE(imprimerie.Travaux("Accueil"), 1);
        QVERIFY(imprimerie.Texte(2).contains("Notes de classe"));

        imprimerie.Refuser("Accueil");
        QVERIFY(echec().startsWith("L'imprimante refuse le document : Accueil"));
        contexte.Imprimante = "Partie";
        QVERIFY(echec().startsWith("Imprimante absente : Partie"));
        QCOMPARE(imprimerie.Travaux("Scolarite"), 1);
        contexte.Imprimante.clear();
        qputenv("CUPS_SERVER", banc.Chemin("personne").toUtf8());
        QCOMPARE(echec(), "Aucune imprimante n'est installée.\nChoisissez plutôt un fichier PDF.");
    }

    // One job for the whole batch; a notice that names the printer, and knows that its queue stands still.
    void Une_Serie_Est_Un_Travail()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("Scolarite", true);
        const auto travail = [&](const QString& nom) { (void)Sortie(contexte).Emettre(page, {}, nom); };
        const Serie::Bilan bilan
            = Serie::Pour_Chacun(contexte, nullptr, "Toutes les classes", Semestre::Classe, {"Amel", "Badis", "Chiraz"}, travail);
        QVERIFY(bilan.Complet() && bilan.reussis == 3);
        QCOMPARE(imprimerie.Travaux("Scolarite"), 1);
        QVERIFY(imprimerie.A_Pour_Titre(1, "Toutes les classes"));
        QCOMPARE(imprimerie.Texte(1).count("Semaine de Zoé"), 3);   // in one document: a printer may read only one of a job
        QVERIFY2(bilan.annonce.startsWith("L'imprimante Scolarite n'imprime pas pour le moment"), qPrintable(bilan.annonce));

        // The queue hears only from this document that the printer is off.
        imprimerie.Ajouter("Eteinte");
        Lancer_Outil("/usr/sbin/lpadmin", {"-p", "Eteinte", "-E", "-v", "ipp://127.0.0.1:1/"});
        contexte.Imprimante = "Eteinte";
        const QString avis = Sortie::Imprimer(contexte, page, "x");
        QVERIFY2(avis.startsWith("L'imprimante Eteinte n'imprime pas") && avis.endsWith("\nElle ne répond pas."), qPrintable(avis));
        contexte.Imprimante.clear();

        imprimerie.Refuser("Scolarite");
        const QString boite = Message([&] {
            (void)Serie::Pour_Chacun(contexte, nullptr, "t", Semestre::Enseignant, {"Amel", "Badis"}, travail);
        });
        QVERIFY2(boite.contains("2 sur 2") && boite.contains("Amel, Badis\nL'imprimante refuse le document"), qPrintable(boite));
    }

    void Serie_Continue_Puis_S_Arrete()
    {
        contexte.reglages.Ecrire(Cles::Mail_Smtp, QString("127.0.0.1"));
        contexte.reglages.Ecrire(Cles::Mail_Port, QString("1"));
        QStringList vus;
        const auto travail = [&](const QString& nom) {
            const QWidget* avance = Fenetre("frmTotale");
            vus << avance->findChild<QLabel*>("Entree")->text() + ' ' + avance->findChild<QLabel*>("Percent1")->text();
            Envoyer_Mail_Et_Attendre(contexte.reglages,
                {.de = {}, .a = nom == "Badis" ? "b@ecole.tn" : "", .objet = {}, .html = {}, .page = {}, .piece_jointe = {}});
            if (nom == "Chiraz")
                Cliquer(avance, "Command1");
        };
        Serie::Bilan bilan;
        const QString boite = Message([&] {
            bilan = Serie::Pour_Chacun(contexte, nullptr, "t", Semestre::Enseignant, {"Amel", "Badis", "Chiraz", "Dali"}, travail);
        });
        QCOMPARE(vus, (QStringList{"Amel 25%", "Badis 50%", "Chiraz 75%"}));
        QVERIFY(bilan.arretee && bilan.reussis == 2);
        QVERIFY2(boite.contains("1 sur 3\nSérie arrêtée avant : Dali\n\nBadis\n"), qPrintable(boite));
        QVERIFY(!Fenetre("frmTotale"));
    }

    // A mail server may want a minute's patience for each message of a batch: the user hears of it, and need not have it.
    void Une_Serie_Dit_Ce_Qu_Elle_Attend()
    {
        Messagerie::Certifier(banc.Chemin("ecole"));
        Messagerie serveur(banc.Chemin("ecole"));
        serveur.occupee = 9;
        contexte.reglages.Ecrire(Cles::Mail_Smtp, "localhost");
        contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(serveur.serverPort()));
        contexte.reglages.Ecrire(Mail_Autorite, banc.Chemin("ecole.pem"));
        Patience = Faire_Patienter;
        const auto sans = qScopeGuard([] { Patience = {}; });
        QString attendu;
        QTimer guet;
        guet.callOnTimeout([&] {
            QWidget* avance = Fenetre("frmTotale");
            if (avance && !avance->findChild<QLabel*>("Attendu")->isHidden()) {
                attendu = avance->findChild<QLabel*>("Attendu")->text();
                Cliquer(avance, "Command1");
                guet.stop();
            }
        });
        guet.start(50);
        QElapsedTimer montre;
        montre.start();
        const auto travail = [&](const QString&) {
            Envoyer_Mail_Et_Attendre(
                contexte.reglages, {.de = {}, .a = "b@ecole.tn", .objet = {}, .html = {}, .page = {}, .piece_jointe = {}});
        };
        const QString boite = Message([&] {
            (void)Serie::Pour_Chacun(contexte, nullptr, "t", Semestre::Enseignant, {"Amel", "Badis"}, travail);
        });
        QVERIFY2(attendu.contains("trop de courrier"), qPrintable(attendu));
        QVERIFY2(boite.contains("1 sur 1\nSérie arrêtée avant : Badis") && boite.contains("450"), qPrintable(boite));
        QVERIFY(montre.elapsed() < 15'000);   // it would have waited for 20 seconds at least
    }

    // Who types a list without looking up would go on some rows too high.
    void Une_Attente_Dit_Ce_Qui_Y_Fut_Tape()
    {
        for (const bool tapee : {false, true}) {
            std::function<bool()> attendre = Faire_Patienter("La suite bureautique démarre…");
            QTRY_VERIFY(QApplication::activeModalWidget() && QApplication::activeModalWidget()->isActiveWindow());
            if (!tapee) {
                attendre = {};   // without a box
                continue;
            }
            for (const Qt::Key touche : {Qt::Key_1, Qt::Key_2, Qt::Key_Down, Qt::Key_9, Qt::Key_Down})
                QTest::keyClick(QApplication::focusWidget(), touche);
            QVERIFY(attendre());
            const QString boite = Message([&] { attendre = {}; });
            QVERIFY2(boite.contains("« 12 9 »"), qUtf8Printable(boite));
        }
    }

    void Six_Cents_Echecs_Tiennent_Dans_Une_Boite()
    {
        Serie::Bilan bilan;
        for (int i = 0; i < 600; ++i)
            bilan.echecs.push_back({QString::number(i), i < 300 ? "pas d'imprimante" : QString("disque plein %1").arg(i)});
        const QString boite = Message([&] { Serie::Dire_Echecs(nullptr, "t", bilan); });
        QCOMPARE(boite.count("pas d'imprimante"), 1);
        QVERIFY(boite.contains("600 sur 600") && boite.count('\n') < 20);
    }

private:
    Banc banc;
    Contexte contexte;
    Page page;
};

ESSAI(TestSorties)
#include "test_sorties.moc"
