#include "common/output/Filigrane.h"
#include "common/output/Remise.h"
#include "common/run/Cles.h"
#include "controls/windows/frmTotale.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Messagerie.h"
#include "tests/Modeles.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "timetable/printing/Tirage.h"
#include "timetable/window/Emploi2.h"
#include "tests/Pdf.h"

#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>

namespace
{
struct Essai : FenetreEssai<Emploi2>
{
    Essai() { Ecole{.classes = 3, .salles = 6, .enseignants = 5, .seances_par_classe = 4, .tranches = 1}.Remplir(contexte.base); }

    void En_Fichier(const QStringList& boites = {})
    {
        Cliquer("Image7");
        QTest::qWait(150);   // the panel scrolls to its new section
        for (const QString& nom : QStringList("Opt_File") + boites)
            Cliquer(nom);
    }
    // Shift+F10; gives what the boxes said.
    QStringList Tout_Imprimer(QMessageBox::StandardButton reponse = QMessageBox::Yes)
    {
        const Reponses reponses(reponse);
        fenetre->activateWindow();
        (void)QTest::qWaitForWindowActive(fenetre.get());
        QTest::keyClick(fenetre->windowHandle(), Qt::Key_F10, Qt::ShiftModifier);
        return reponses.dites;
    }
    QString Sortie(const QString& chemin) const { return banc.Chemin("Data/Brox/P1/Emplois/" + chemin); }
    QStringList Dans(const QString& dossier) const { return QDir(Sortie(dossier)).entryList(QDir::Files, QDir::Name); }
    QString Texte(const QString& chemin) const { return Lire_Fichier_Pdf(Sortie(chemin)); }
};
}

class TestImpression : public QObject
{
    Q_OBJECT

private slots:
    void Imprime_Sur_Papier_Et_Dit_Quand_C_Est_Impossible()
    {
        const Imprimerie imprimerie;
        Essai e;
        e.Ouvrir(false);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("un fichier PDF"));
        QTRY_VERIFY(!e.Trouver("Opt_File")->visibleRegion().isEmpty());
        e.Trouver("Opt_File")->parentWidget()->hide();
        QVERIFY(e.Tout_Imprimer().constLast().contains("un fichier PDF"));
        QVERIFY(e.Trouver("Opt_File")->isVisible());
        imprimerie.Ajouter("couloir", true);
        e.En_Fichier({"Chk_Bmp", "Opt_Pr"});
        QVERIFY(e.Trouver<QCheckBox>("Chk_Bmp")->isChecked() && !e.Trouver("Chk_Bmp")->isEnabled());
        e.Cliquer("KiFlaXP3");
        QCOMPARE(imprimerie.Travaux("couloir"), 1);
        QVERIFY(imprimerie.Texte(1).contains("GL1 A") && imprimerie.A_Pour_Titre(1, "GL1 A"));
        QVERIFY(e.Dans("Classes").isEmpty() && e.Dans("Classes/Images").isEmpty());
    }

    void Ecrit_Le_Fichier_Et_Ses_Images()
    {
        Essai e;
        e.Ouvrir(false);
        for (const char* change : {"UPDATE `Emplois` SET `Matière`='Dessin'", "UPDATE `Tranche` SET `Debut`='2026-09-21'",
                 "UPDATE `Seances` SET `Horaire1`='07h50' WHERE `Seance` LIKE '%1'"})
            Base("DSN=MonBrox").Ecrire(change);   // by another station
        e.En_Fichier({"Chk_Bmp", "KiFlaXP3"});
        for (const char* mot : {"Dessin", "21 septembre 2026", "07h50"})
            QVERIFY2(e.Texte("Classes/GL1_A.pdf").contains(mot), mot);
        QCOMPARE(e.Dans("Classes/Images"), (QStringList{"GL1_A.bmp", "GL1_A.jpg"}));
        const QImage image = QApplication::clipboard()->image();
        QCOMPARE(image.size(), QImage(e.Sortie("Classes/Images/GL1_A.jpg")).size());
        QVERIFY(image.pixelColor(image.width() - 13, 8) != QColor(Couleurs::Marine));   // of the window's "?"

        e.contexte.reglages.Ecrire(Cles::Type_Fichier, 1);
        e.Cliquer("Chk_Bmp");
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Dans("Classes"), (QStringList{"GL1_A.pdf", "GL1_A.png"}));
        QCOMPARE(e.Dans("Classes/Images"), QStringList("GL1_A.jpg"));

        e.fenetre->Choisir(Vue::Matiere);
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Dans("Matieres").size(), 1);
    }

    void Une_Classe_Renommee_Ailleurs_Ne_Sort_Pas_Vide()
    {
        Essai e;
        e.contexte.reglages.Ecrire(Remise::Choix_Fichier, true);
        e.Ouvrir(false);
        Base autre("DSN=MonBrox");
        autre.Ecrire("UPDATE `Classe` SET `Nom`='GL9' WHERE `Nom`='GL1 A'");
        autre.Ecrire("UPDATE `Emplois` SET `Classe`='GL9' WHERE `Classe`='GL1 A'");
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("« GL1 A » a été renommé"));
        QVERIFY(e.Dans("Classes").isEmpty() && !Controle(e.fenetre.get(), "Opt_File")->isVisible());
        e.Choisir("Combo2", "GL9");
        e.Cliquer("KiFlaXP3");
        QCOMPARE(e.Dans("Classes"), QStringList("GL9.pdf"));
    }

    void Les_Examens_Ne_Remplacent_Pas_La_Semaine()
    {
        Essai e;
        e.Ouvrir(false);
        e.En_Fichier({"KiFlaXP3"});
        const QByteArray semaine = Fichiers::Lire(e.Sortie("Classes/GL1_A.pdf"));
        e.Cliquer("Chk_Exam");
        e.Cliquer("KiFlaXP3");
        QCOMPARE(Fichiers::Lire(e.Sortie("Classes/GL1_A.pdf")), semaine);
        QVERIFY(e.Texte("Classes/Examens1/GL1_A.pdf").contains("GL1 A"));
    }

    void Les_Propositions_Ne_Remplacent_Pas_La_Semaine()
    {
        Essai e;
        e.Ouvrir(false);
        e.En_Fichier();
        for (const char* nom : {"Chk_Dido", "KiFlaXP3", "Chk_Dido", "Enseignant", "Chk_Propos", "KiFlaXP3"})
            e.Cliquer(nom);
        QCOMPARE(e.Dans("Classes/Propositions"), QStringList("GL1_A.pdf"));
        QCOMPARE(e.Dans("Enseignants/Propositions").size(), 1);
        QCOMPARE(e.Dans("Classes") + e.Dans("Enseignants"), QStringList());
    }

    void Imprime_La_Couleur_Choisie()
    {
        Essai e;
        e.contexte.reglages.Ecrire(Cles::Type_Fichier, 1);
        e.Ouvrir(false);
        const QRgb violet = qRgb(70, 0, 110);
        Choisir_Couleur(violet, [&] { Cliquer(e.fenetre.get(), "Salle", Qt::ShiftModifier); });
        e.En_Fichier({"KiFlaXP3"});
        const QImage page = QImage(e.Sortie("Salles/" + e.Dans("Salles").value(0))).convertToFormat(QImage::Format_RGB32);
        const auto* points = reinterpret_cast<const QRgb*>(page.constBits());
        QVERIFY(std::count(points, points + page.width() * page.height(), violet) > 50);
    }

    void Un_Disque_Plein_Laisse_Les_Fichiers()
    {
        Essai e;
        e.Ouvrir(false);
        e.En_Fichier({"KiFlaXP3"});
        const QByteArray avant = Fichiers::Lire(e.Sortie("Classes/GL1_A.pdf"));
        const DisquePlein plein(4000);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("GL1_A.pdf"));
        QVERIFY(e.Tout_Imprimer().value(1).contains("3 sur 3"));
        QCOMPARE(e.Dans("Classes"), QStringList("GL1_A.pdf"));
        QCOMPARE(Fichiers::Lire(e.Sortie("Classes/GL1_A.pdf")), avant);
    }

    void Rien_Ne_Sort_Sous_Le_Verrou_Ni_Sans_Droit()
    {
        Essai e;
        e.Ouvrir(false);
        e.En_Fichier();
        QCOMPARE(e.Tout_Imprimer(QMessageBox::No), QStringList("Est-ce qu'il faut imprimer la Totalité des Classes ?"));
        e.fenetre->fLock();
        QVERIFY(!e.Trouver("KiFlaXP3")->isEnabled());
        QVERIFY(e.Tout_Imprimer().value(0).startsWith("Validez"));
        e.fenetre->funLock();
        QVERIFY(e.Trouver("KiFlaXP3")->isEnabled());
        e.contexte.Locale = e.contexte.Installation_Locale = false;
        QVERIFY(e.Tout_Imprimer().isEmpty());
        QVERIFY(e.Dans("Classes").isEmpty());
    }

    void Sur_Le_Reseau_La_Charge_N_Est_Qu_A_L_Enseignant()
    {
        for (const auto domaine : {Utilisateur::Normal, Utilisateur::Etudiant}) {
            Essai e;
            e.contexte.Locale = e.contexte.Installation_Locale = false;
            e.contexte.utilisateur = {"Ben Amor", domaine, 4, "GL1 A"};
            e.Ouvrir(false);
            e.fenetre->Choisir(Vue::Enseignant);
            e.En_Fichier({"KiFlaXP3"});
            const QString page = e.Texte("Enseignants/Ben_Amor.pdf");
            QVERIFY(page.contains("Ben Amor"));
            QCOMPARE(page.contains("Charge Due"), domaine == Utilisateur::Normal);
        }
    }

    void La_Serie_Laisse_La_Fenetre_Et_Ne_Perd_Aucun_Fichier()
    {
        Essai e;
        e.Ouvrir(false);
        e.fenetre->Choisir(Vue::Classe, "GL1 B");
        e.En_Fichier();
        for (const char* nom : {"2A/B", "2A.B"})   // by another station
            Base("DSN=MonBrox").Ecrire("INSERT INTO `Classe` (`Nom`, `Année`, `Département`) VALUES (?, 1, 'INF')", {nom});
        const auto cellules = e.fenetre->Montre().semaine.cellules;
        QDir().mkpath(e.Sortie("Classes/GL1_A.pdf"));   // nothing can be written there
        const QStringList dits = e.Tout_Imprimer();
        QCOMPARE(dits.size(), 2);
        QVERIFY2(dits[1].contains("1 sur 5") && dits[1].contains("GL1 A"), qPrintable(dits[1]));
        QCOMPARE(e.Dans("Classes").size(), 4);
        QCOMPARE(e.Dans("Classes/Images").size(), 4);
        QVERIFY(e.Texte("Classes/GL1_C.pdf").contains("GL1 C"));
        QCOMPARE(e.fenetre->Montre().vue.nom, "GL1 B");
        QVERIFY(e.fenetre->Montre().semaine.cellules == cellules);
    }

    void La_Serie_D_Une_Semaine_Suit_Le_Ramadan_Ajoute_Ailleurs()
    {
        Essai e;
        e.Ouvrir(true);
        e.En_Fichier();
        const QDate lundi = e.fenetre->Montre().semaine.dates[0];
        Base autre("DSN=MonBrox");
        autre.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (3, 'Ramadan', ?, ?)", {lundi, lundi.addDays(27)});
        Poser(autre, "GL1 C", "Lundi1", Seance_De("Couture", "", "", "09:00", 60), 3);
        e.Tout_Imprimer();
        e.fenetre->Choisir_Semaine(lundi.addDays(7));
        e.Tout_Imprimer();
        for (const QDate& semaine : {lundi, lundi.addDays(7)}) {   // each has its own files
            const QString page
                = Lire_Fichier_Pdf(e.banc.Chemin("Data/Brox/P3/Rattrapages/Classes/" + semaine.toString(Qt::ISODate) + "/GL1_C.pdf"));
            QVERIFY(page.contains("Couture") && page.contains(Calendrier::Date_Jour(semaine, Langue::Francais)));
        }
        const QString attente = Tirage(e.contexte, e.fenetre->Montre(), true, true).Dossier();   // a make-up that isn't saved yet
        QVERIFY2(attente.endsWith(lundi.addDays(7).toString(Qt::ISODate) + "/Propositions"), qUtf8Printable(attente));
    }

    void La_Serie_S_Arrete()
    {
        Essai e;
        e.Ouvrir(false);
        e.fenetre->Choisir(Vue::Salle);
        e.En_Fichier();
        QTimer guet;
        connect(&guet, &QTimer::timeout, [&] {
            if (auto* avance = qobject_cast<frmTotale*>(Fenetre("frmTotale")); avance && !e.Dans("Salles").isEmpty())
                avance->reject();
        });
        guet.start(0);
        const QString bilan = e.Tout_Imprimer().value(1);
        QCOMPARE(e.Dans("Salles").size(), 1);
        QVERIFY2(bilan.contains("Série arrêtée avant : " + e.Trouver<QComboBox>("Combo2")->itemText(1)), qPrintable(bilan));
    }

    void Chaque_Enseignant_Recoit_Le_Sien()
    {
        Essai e;
        Messagerie::Certifier(e.banc.Chemin("ecole"));
        Messagerie serveur(e.banc.Chemin("ecole"));
        qputenv("SSL_CERT_FILE", e.banc.Chemin("ecole.pem").toUtf8());
        e.contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(serveur.serverPort()));
        e.contexte.base.Ecrire("UPDATE `Enseignant` SET `Email`=NULL WHERE `Email` LIKE 'enseignant0@%'");
        serveur.inconnu = "enseignant1@ecole.example";
        e.Ouvrir(false);
        e.En_Fichier({"Chk_Mail", "KiFlaXP3"});   // a class gets no mail
        e.fenetre->Choisir(Vue::Enseignant);

        const QString echecs = e.Tout_Imprimer().value(1);
        QVERIFY2(echecs.contains("2 sur 5") && echecs.contains("pas d'adresse") && echecs.contains("550 inconnu"), qPrintable(echecs));
        QCOMPARE(e.Dans("Enseignants").size(), 5);
        QCOMPARE(serveur.boites.size(), 3);
        QString nom;
        for (const auto& [adresse, message] : serveur.boites.asKeyValueRange()) {
            nom = e.contexte.base.Lire("SELECT `Nom` FROM `Enseignant` WHERE `Email`=?", {QString::fromUtf8(adresse)})[0].Texte(0);
            const QString fichier = "Enseignants/" + QString(nom).replace(' ', '_') + ".pdf";
            QVERIFY(e.Texte(fichier).contains(nom) && Filigrane::Lire(e.Sortie(fichier)).startsWith("Emploi/1/"));
            QVERIFY(QByteArray(message).replace("\r\n", "").contains(Fichiers::Lire(e.Sortie(fichier)).toBase64()));
        }

        const QByteArray adresse = serveur.boites.lastKey();
        serveur.boites.clear();
        e.fenetre->Choisir(Vue::Enseignant, nom);
        e.Cliquer("KiFlaXP3");
        QTRY_COMPARE_WITH_TIMEOUT(serveur.boites.keys(), QList{adresse}, 30'000);

        serveur.close();
        QCOMPARE(e.Tout_Imprimer().value(1).count("ne répond pas"), 1);
    }

    void Exporte_Des_Classeurs()
    {
        const Imprimerie imprimerie;
        Essai e;
        e.Ouvrir(false);
        e.En_Fichier({"Chk_Bmp", "Chk_Excel"});
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("Emploi_Excel.xlsx"));
        Installer_Modeles();
        QCOMPARE(e.Tout_Imprimer().size(), 1);   // the question alone
        QCOMPARE(e.Dans("Classes").filter(".xlsx").size(), 3);
        QVERIFY(e.Texte("Classes/GL1_A.pdf").contains("GL1 A") && e.Dans("Classes/Images").isEmpty());

        e.Cliquer("Opt_Pr");
        e.contexte.reglages.Ecrire(Cles::Office2007, false);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP3"); }).contains("Le classeur est enregistré"));   // there is no printer yet
        QVERIFY(e.Dans("Classes").contains("GL1_A.xls"));
        imprimerie.Ajouter("couloir");
        e.Cliquer("KiFlaXP3");
        QVERIFY(imprimerie.Texte(1).contains("GL1 A"));
    }
};

ESSAI(TestImpression)
#include "test_impression.moc"
