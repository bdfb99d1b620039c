#include "common/output/Filigrane.h"
#include "common/output/NomsFichiers.h"
#include "common/run/Cles.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Messagerie.h"
#include "tests/Seances.h"
#include "tests/ToutLeReste.h"
#include "tools/mail/Editeur.h"
#include "tools/mail/frmMain.h"

#include <QAction>
#include <QDir>

namespace
{
const QStringList noms{"A. B/C D", "Badis", "Chadia", "Zoé A", "Zoé.A"};   // Badis has no address; the last two clean alike

struct Essai : FenetreEssai<Ostrevy::frmMain>
{
    Essai()
    {
        Messagerie::Certifier(banc.Chemin("ecole"));
        qputenv("SSL_CERT_FILE", banc.Chemin("ecole.pem").toUtf8());
        contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(serveur.serverPort()));
        contexte.reglages.Ecrire_Secret(Cles::Mail_Pw, "sesame");
        contexte.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('E''U', 'L''eau'), ('V', 'Vide')");
        dossier = Dossiers::Creer_Chemin("MonBrox", 2, false, contexte.reglages).Chemin_Enseignants;
        Dossiers::Creer_Chemin("MonBrox", 2, true, contexte.reglages);
        for (int i = 0; i < noms.size(); ++i) {
            contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Email`, `Département`) VALUES (?, ?, ?)",
                {noms[i], i == 1 ? QVariant() : QVariant(QString(Adresse(i))), i < 3 ? "Autre" : "E'U"});
            if (i != 2)
                Fichiers::Ecrire(dossier + '/' + Nom_Distinct(noms[i], noms) + ".pdf", "emploi de " + noms[i].toUtf8());
        }
        Fichiers::Ecrire(banc.Chemin("Emploi_Ens.html"), page);
        QImage image(4, 4, QImage::Format_RGB32);
        image.fill(Qt::red);
        image.save(banc.Chemin("logo.png"));
        Ouvrir();
    }

    static QByteArray Adresse(int rang) { return 'e' + QByteArray::number(rang) + "@ecole.tn"; }
    QByteArray Recu(int rang) const { return serveur.boites.value(Adresse(rang)).replace("=\r\n", ""); }
    QString Panneau(int numero) const { return Trouver<QLabel>(QStringLiteral("Panels(%1)").arg(numero))->text(); }
    QString Pieces() const { return Trouver<QLineEdit>("Text1")->text(); }
    Ostrevy::Editeur* Texte() const { return static_cast<Ostrevy::Editeur*>(Trouver<QTextEdit>("DHTML")); }

    const QByteArray page = "<!-- garde --><p>Cher coll\xE8gue</p><img src='Logo.png'>";
    Messagerie serveur{banc.Chemin("ecole")};
    QString dossier;
};
}

class TestOstrevy : public QObject
{
    Q_OBJECT

private slots:
    void Ouvre_L_Aide_A_Son_Chapitre()
    {
        Essai e;
        QVERIFY(QFile::link(QCoreApplication::applicationDirPath() + "/../suite/Manuel", e.banc.Chemin("Manuel")));
        e.Trouver<QAction>("mnuHelpContents")->trigger();
        QVERIFY(e.Trouver<QTextEdit>("Chapitre")->toPlainText().startsWith("Écrire aux enseignants\n"));
    }

    void Aucune_Autre_Commande_Ne_Perd_Le_Message()
    {
        Essai e;
        Ecrire(e.Texte(), "Zorro");
        e.Taper("Text2", "Jeudi");
        e.Trouver<QLineEdit>("Text1")->setText("/plan.pdf");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {}, [&] {
            return e.Texte()->toPlainText().contains("Zorro") && e.Trouver<QLineEdit>("Text2")->text() == "Jeudi"
                && e.Pieces().contains("/plan.pdf");
        });
    }

    void La_Page_D_Un_Autre_Poste_N_Est_Pas_Remplacee_Sans_Question()
    {
        Essai e;
        const QString page = e.banc.Chemin("Emploi_Ens.html");
        Ecrire(e.Texte(), "Zorro");
        Fichiers::Ecrire(page, "la sienne");
        QVERIFY(Message([&] { e.Cliquer("Enregistrer"); }, QMessageBox::No).startsWith("Un autre poste a changé"));
        QCOMPARE(Fichiers::Lire(page), "la sienne");
        Message([&] { e.Cliquer("Enregistrer"); }, QMessageBox::Yes);
        QVERIFY(Fichiers::Lire(page).contains("Zorro"));
        QVERIFY2(e.Panneau(1).contains("celui de tous les courriers"), qPrintable(e.Panneau(1)));
    }

    void Choisit_L_Enseignant_Et_Son_Emploi()
    {
        Essai e;
        QCOMPARE(e.Pieces(), e.dossier + "/A__B_C_D.pdf");
        e.Choisir("Combo2", "e2@ecole.tn");
        QCOMPARE(e.Trouver<QComboBox>("Combo1")->currentText(), "Chadia");
        QCOMPARE(e.Pieces(), "");
        e.Cliquer("Chk_Emplois");
        e.Choisir("Cb_Dep", "L'eau");
        QCOMPARE(e.Trouver<QComboBox>("Combo1")->count(), 2);
        QCOMPARE(e.Pieces(), "");
        e.Cliquer("Chk_Emplois");
        QCOMPARE(Fichiers::Lire(e.Pieces()), "emploi de Zoé A");
        // What the user attached stays when another teacher is chosen.
        Fichiers::Ecrire(e.banc.Chemin("note.txt"), "note");
        e.Taper("Text1", e.Pieces() + ';' + e.banc.Chemin("note.txt"));
        e.Choisir("Combo1", "Zoé.A");
        QCOMPARE(Fichiers::Lire(e.Pieces().section(';', 0, 0)), "emploi de Zoé.A");
        e.Cliquer("Chk_Emplois");
        QCOMPARE(e.Pieces(), e.banc.Chemin("note.txt"));
        e.Choisir("Cb_Dep", "Vide");
        e.Cliquer("Envoyer");
        e.Cliquer("Envoyer_Tous");
        QCOMPARE(e.Panneau(1), "Etat");
        QCOMPARE(e.serveur.recu, "");
    }

    void Suit_Ce_Qui_Change_Pendant_Qu_On_Ecrit()
    {
        Essai e;
        e.Choisir("Combo1", "Chadia");
        Fichiers::Ecrire(e.dossier + "/Chadia.pdf", "emploi de Chadia");   // the main program prints it now
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Email`) VALUES ('Amel', 'amel@ecole.tn')");
        e.Cliquer("Envoyer");
        QCOMPARE(e.Panneau(1), "Mail pour : Chadia a été envoyé avec succès");
        QVERIFY(e.Recu(2).contains("Chadia.pdf"));
        e.Trouver<QLineEdit>("Text1")->clear();   // without it, this time
        e.Cliquer("Envoyer");
        QCOMPARE(e.Recu(2).count("attachment"), 1);

        e.contexte.base.Ecrire("DELETE FROM `Enseignant` WHERE `Nom`='Chadia'");
        e.serveur.boites.clear();
        e.Cliquer("Envoyer");
        QCOMPARE(e.Panneau(1), "Chadia n'est plus dans la liste : choisissez de nouveau.");
        QVERIFY(e.serveur.boites.isEmpty());
        e.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`='badis@ecole.tn' WHERE `Nom`='Badis'");
        e.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Email`) VALUES ('Dalel', 'dalel@ecole.tn')");   // while nobody is chosen
        Message([&] { e.Cliquer("Envoyer_Tous"); }, QMessageBox::Yes);
        QCOMPARE(e.Panneau(1), "Messages envoyés : 6");
        QVERIFY(e.serveur.boites.contains("amel@ecole.tn") && e.serveur.boites.contains("dalel@ecole.tn"));
    }

    // A teacher must not get last week's rooms unseen.
    void Un_Emploi_Imprime_Avant_Un_Changement_Dit_Son_Age()
    {
        Essai e;
        const QString emploi = e.dossier + "/A__B_C_D.pdf";
        const auto poser = [&](const char* place, const char* salle) {   // half of the class is with somebody else
            Poser(e.contexte.base, "G1", place, Seance_De("01/02", {{"Analyse", salle, noms[0]}, {"Chimie", "S4", "Badis"}}, "08:00"), 2);
        };
        const auto age = [&] {
            e.Choisir("Combo1", "Badis");
            e.Choisir("Combo1", noms[0]);
            return Controle<QLabel>(e.fenetre.get(), "Age_Emploi")->text();
        };
        poser("Lundi1", "S3");
        Fichiers::Ecrire(emploi, "%%EOF\n");
        Filigrane::Noter(emploi, Filigrane::De_L_Emploi(*e.contexte.semestres.Lire(e.contexte.base, 2), noms[0]));
        for (const char* autre : {"UPDATE `Enseignant` SET `Département`='V' WHERE `Nom`='Chadia'", "UPDATE `Emplois` SET `XSalle`='S5'"})
            e.contexte.base.Ecrire(autre);   // nothing to him
        QCOMPARE(age(), "");
        poser("Mardi1", "S9");
        QVERIFY2(age().contains("la semaine a changé depuis"), qPrintable(age()));
        const QString question = Message([&] { e.Cliquer("Envoyer_Tous"); }, QMessageBox::No);
        QVERIFY2(question.contains("A. B/C D : imprimé le ") && question.contains("la semaine a changé depuis"), qPrintable(question));
    }

    void Un_Texte_Ne_Devient_Celui_De_Tous_Que_Sur_Un_Oui()
    {
        for (const auto& [touche, ferme] : {std::pair{Qt::Key_Return, true}, {Qt::Key_Escape, false}}) {
            Essai e;
            Ecrire(e.Texte(), "Bonjour");
            Dans(
                "", [&] { e.fenetre->close(); },
                [&](QWidget* boite) {
                    QVERIFY(static_cast<QMessageBox*>(boite)->text().contains("tous les courriers"));
                    QTest::keyClick(boite, touche);
                });
            QCOMPARE(e.fenetre->isVisible(), !ferme);
            QCOMPARE(Fichiers::Lire(e.banc.Chemin("Emploi_Ens.html")), e.page);
        }
    }

    void Un_Courrier_Parti_Attend_Un_Nom_A_Lui()
    {
        Essai e;
        QVERIFY(QFile::remove(e.banc.Chemin("Emploi_Ens.html")));   // a new program folder has none
        e.Ouvrir();
        Ecrire(e.Texte(), "Pour un seul");
        e.Cliquer("Envoyer");
        const Reponses oui(QMessageBox::Yes);
        Dans(
            "QFileDialog", [&] { e.fenetre->close(); },
            [](QWidget* choix) {
                QTest::keyClick(choix->focusWidget(), Qt::Key_Return);
                if (choix->isVisible())
                    QTest::keyClick(choix->focusWidget(), Qt::Key_Escape);
            });
        QVERIFY(e.fenetre->isVisible());
        QVERIFY(!Fichiers::Existe(e.banc.Chemin("emploi_ens.html")));
    }

    void Un_Invite_Ne_Change_Et_N_Envoie_Rien()
    {
        Essai e;
        e.contexte.Connecter({"Visiteur", Utilisateur::Etendu, 4, {}});
        Ecrire(e.Texte(), "Bonjour");
        for (const char* bouton : {"Enregistrer", "Envoyer", "Envoyer_Tous"})
            QVERIFY(Message([&] { e.Cliquer(bouton); }).startsWith("Un invité regarde"));
        QCOMPARE(e.serveur.recu, "");
        QCOMPARE(Fichiers::Lire(e.banc.Chemin("Emploi_Ens.html")), e.page);
    }

    void Envoie_Ce_Que_L_Editeur_Montre()
    {
        Essai e;
        e.Cliquer("Enregistrer");
        QCOMPARE(Fichiers::Lire(e.banc.Chemin("Emploi_Ens.html")), e.page);
        e.Cliquer("Gras");
        Ecrire(e.Texte(), "Bonjour");
        e.Texte()->Inserer_Image(e.banc.Chemin("logo.png"));
        Fichiers::Ecrire(e.banc.Chemin("a;b.txt"), "note");
        e.Taper("Text1", e.Pieces() + ';' + e.banc.Chemin("a;b.txt"));
        e.Cliquer("Envoyer");
        QCOMPARE(e.Panneau(1), "Mail pour : A. B/C D a été envoyé avec succès");
        for (const char* attendu : {"Subject: Emplois", "font-weight:700;\">Bonjour", "coll=C3=A8gue", "A__B_C_D.pdf", "a%3Bb.txt"})
            QVERIFY2(e.Recu(0).contains(attendu), attendu);
        QCOMPARE(e.Recu(0).count("\"cid:"), 2);
        QCOMPARE(e.Recu(0).count("Content-Type: image/png"), 2);
        QVERIFY(e.serveur.recu.contains("AUTH PLAIN"));

        e.Choisir("Combo2", "e2@ecole.tn");   // who has no timetable
        for (const auto reponse : {QMessageBox::No, QMessageBox::Yes}) {
            QVERIFY(Message([&] { e.Cliquer("Envoyer"); }, reponse).startsWith("Aucun emploi du temps n'est enregistré pour Chadia"));
            QCOMPARE(!e.Recu(2).isEmpty(), reponse == QMessageBox::Yes);
        }
        e.Choisir("Combo1", "A. B/C D");

        e.Taper("Text1", "/absent.pdf");
        e.fenetre->findChild<QAction*>("mnuViewStatusBar")->trigger();
        e.Cliquer("Envoyer");
        QVERIFY(e.Trouver("Panels(1)")->isVisible());
        QCOMPARE(e.Panneau(1), "Mail pour : A. B/C D a échoué : Fichier absent : /absent.pdf");

        Ecrire(e.Texte(), "Merci");
        Message([&] { e.fenetre->close(); }, QMessageBox::Yes);
        e.Ouvrir();
        QVERIFY(e.Texte()->toPlainText().contains("Merci"));
        QVERIFY(e.Texte()->En_Pdf(QPageLayout::Portrait).contains("/Subtype /Image"));

        Ecrire(e.Texte(), "Pour un seul");
        e.fenetre->findChild<QAction*>("mnuFileSend")->trigger();
        QVERIFY(e.Recu(0).contains("Pour un seul"));
        QTest::keyPress(e.fenetre->windowHandle(), Qt::Key_Alt);   // as for Alt + F4, which asks once
        QCOMPARE(Message([&] { e.fenetre->close(); }, QMessageBox::No).count("enregistrer"), 1);
    }

    // A letter never takes the place of a timetable.
    void N_Ouvre_Et_N_Ecrit_Que_Des_Pages()
    {
        Essai e;
        const QByteArray avant = Fichiers::Lire(e.contexte.base.Chemin());
        QVERIFY_THROWS_EXCEPTION(Erreur, e.Texte()->Ouvrir(e.contexte.base.Chemin()));
        QVERIFY_THROWS_EXCEPTION(Erreur, e.Texte()->Enregistrer_Sous(e.contexte.base.Chemin()));
        Fichiers::Ecrire(e.banc.Chemin("faux.html"), avant);
        QVERIFY_THROWS_EXCEPTION(Erreur, e.Texte()->Enregistrer_Sous(e.banc.Chemin("faux.html")));
        QCOMPARE(Fichiers::Lire(e.contexte.base.Chemin()), avant);

        QVERIFY(QDir().mkpath(e.banc.Chemin("lettres")));
        e.Texte()->Enregistrer_Sous(e.banc.Chemin("lettres/rentree.html"));
        const QByteArray lettre = Fichiers::Lire(e.banc.Chemin("lettres/rentree.html"));
        QVERIFY(lettre.contains("Cher collègue") && lettre.contains("data:image/png;base64,"));
    }

    void Chacun_Recoit_Le_Sien_Et_Les_Echecs_Sont_Dits()
    {
        Essai e;
        e.Choisir("Combo1", "Badis");
        e.Cliquer("Envoyer");
        QCOMPARE(e.Panneau(1), "La fiche de l'enseignant n'a pas d'adresse.");
        e.serveur.inconnu = e.Adresse(2);
        // The address is the one that stands in the record now.
        e.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`='corrige@ecole.tn' WHERE `Nom`='Zoé A'");
        QStringList dites;
        {
            const Reponses reponses(QMessageBox::Yes);
            e.Cliquer("Envoyer_Tous");
            dites = reponses.dites;
        }
        QVERIFY2(dites[0].contains("à 5 enseignants") && dites[0].endsWith("Chadia"), qPrintable(dites[0]));
        const QString& bilan = dites[1];
        QVERIFY2(
            bilan.contains("Badis\nLa fiche") && bilan.contains("Chadia\nLe serveur") && bilan.contains("550 inconnu"), qPrintable(bilan));
        QCOMPARE(e.Panneau(1), "Échecs : 2 sur 5 (Badis, Chadia)");
        QCOMPARE(e.Panneau(2), " 5/ 5");
        QCOMPARE(e.serveur.boites.size(), 3);
        QVERIFY(e.serveur.boites.contains("corrige@ecole.tn") && !e.serveur.boites.contains(e.Adresse(3)));
        for (const int rang : {0, 4}) {
            QVERIFY(e.serveur.boites[e.Adresse(rang)].contains(("emploi de " + noms[rang].toUtf8()).toBase64()));
            QCOMPARE(e.Recu(rang).count("attachment"), 1);
        }
        QVERIFY(!e.Trouver("Panels(3)")->isVisible());
    }

    void S_Arrete_Apres_Le_Message_En_Cours()
    {
        for (const bool fermer : {false, true}) {
            Essai e;
            connect(&e.serveur, &QTcpServer::newConnection, [&] {
                QVERIFY(!e.Trouver("Envoyer")->isEnabled());
                if (fermer)
                    e.fenetre->close();
                else
                    e.Trouver<QAbstractButton>("Panels(3)")->click();
            });
            QVERIFY(Message([&] { e.Cliquer("Envoyer_Tous"); }, QMessageBox::Yes).endsWith("Série arrêtée avant : Badis"));
            QCOMPARE(e.serveur.boites.keys(), {e.Adresse(0)});
            QCOMPARE(e.fenetre->isVisible(), !fermer);
        }
    }
};

ESSAI(TestOstrevy)
#include "test_ostrevy.moc"
