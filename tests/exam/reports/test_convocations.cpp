#include "common/output/Filigrane.h"
#include "common/output/Remise.h"
#include "common/run/Suite.h"
#include "common/school/Etablissement.h"
#include "controls/output/VueRapport.h"
#include "controls/forms/Controles.h"
#include "controls/windows/FrmMess.h"
#include "exam/reports/LettresGardees.h"
#include "tests/Avis.h"
#include "tests/Essai.h"
#include "tests/convocation/Courriers.h"
#include "tests/exam/FenetreExamens.h"
#include "tests/exam/PetiteEcole.h"
#include "tests/Pdf.h"

#include <QCheckBox>
#include <QDirIterator>
#include <QLabel>

namespace
{
struct Essai : FenetreExamens
{
    Essai()
    {
        Petite_Ecole(contexte.base);
        contexte.base.Ecrire(   // letters call to nothing that is over
            "UPDATE `Dat_Exam` SET `Semaine1`=replace(`Semaine1`, 2027, 2083), `Semaine2`=replace(`Semaine2`, 2027, 2083)");
        Poser({"1A", "Mardi2", "Analyse", {"S1"}, {"Haddad"}, {"Zouari"}});
        QFile::link(QCoreApplication::applicationDirPath() + "/lecteur_remise", banc.Chemin(Suite::Convocations));
    }

    // What the letter program was handed last, once it is for this teacher.
    Remise Recue(const QString& nom) const
    {
        Remise remise;
        const auto lire = [&] {
            const QString chemin = banc.Chemin("remise"), recu = QFile::exists(chemin) ? QString::fromUtf8(Fichiers::Lire(chemin)) : "";
            remise = Remise::Lire(LigneCommande(recu.section(QChar::Null, 0, 0)), recu.section(QChar::Null, 1));
            return remise.destinataire == nom;
        };
        (void)QTest::qWaitFor(lire, 20'000);
        return remise;
    }
    QStringList Liste() const { return Controle<VueRapport>(fenetre.get(), "List1")->Lignes(); }
    QString Annonce() const { return Controle<QLabel>(fenetre.get(), "Message")->text(); }
    void Cocher(const QString& nom) const { Controle<QCheckBox>(fenetre.get(), nom)->setChecked(true); }
};
}

class TestConvocations : public QObject
{
    Q_OBJECT

private slots:
    void La_Lettre_Suit_Les_Choix_De_La_Fenetre()
    {
        Essai e;
        e.Ouvrir();
        QVERIFY(!Controle(e.fenetre.get(), "KiFlaXP10")->isEnabled());
        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        e.Cliquer("Opt_File");
        e.Cliquer("Chk_Email");
        e.Cliquer("KiFlaXP10");
        const Remise recue = e.Recue("Haddad"),
                     attendue{
                         .dossier = e.banc.Chemin("Data/Brox/P1/Examens/Convocations"),
                         .destinataire = "Haddad",
                         .titre = "Mme Haddad Amel",
                         .courriel = "amel@ecole.tn",
                         .en_fichier = true,
                         .imprimer = true,
                         .filigrane = "Convocation/Haddad/2026-2027/1/1111/11/" + recue.filigrane.section('/', -2),   // when, and of what
                         .lignes = {"Surveillance\tMardi  05/01/2083\t09:45\t1A\tAnalyse\t1,5 H\tS1"},
                     };
        QCOMPARE(recue, attendue);
        QCOMPARE(e.Liste(), QStringList{attendue.titre} + attendue.lignes);

        e.Bureau().fLock();
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP10"); }).startsWith("Validez ou annulez"));
    }

    void Qui_Clique_Encore_N_Envoie_Pas_Une_Autre_Lettre()
    {
        Essai e;
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Haddad");
        const QWidget* bouton = e.Trouver("KiFlaXP10");
        const QPoint ou = bouton->mapToGlobal(bouton->rect().center());
        const QString lettres = e.banc.Chemin(Suite::Convocations), debut = e.banc.Chemin("debut"), fois = e.banc.Chemin("fois");
        QFile::remove(lettres);
        Fichiers::Ecrire(lettres,   // while it works
            QStringLiteral("#!/bin/sh\ntouch debut\ntest -e fois || xdotool mousemove %1 %2 click 1 click 1\nsleep 0.3\necho >>fois\n")
                .arg(ou.x())
                .arg(ou.y())
                .toUtf8());
        QFile::setPermissions(lettres, QFile::ReadOwner | QFile::ExeOwner);
        e.Cliquer("KiFlaXP10");
        QTest::qWait(100);
        QCOMPARE(Fichiers::Lire(fois).size(), 1);
        Afficher_Message("Courrier envoyé");   // the letter before; its notice goes away by itself
        QTimer::singleShot(100, [] { Fenetre("Label2")->close(); });
        QTimer::singleShot(200, [&] { QVERIFY(!Fenetre("Label2") && Fichiers::Lire(fois).size() == 1); });
        e.Cliquer("KiFlaXP10");   // now he means it
        QCOMPARE(Fichiers::Lire(fois).size(), 2);

        e.Cocher("Tous");   // a run of many hears him
        QFile::remove(debut);
        QTimer arret;
        connect(&arret, &QTimer::timeout, [&] {
            if (!QFile::exists(debut))
                return;
            arret.stop();
            Cliquer(Fenetre("frmTotale"), "Command1");   // while the first letter is made
        });
        arret.start(10);
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP10"); }).contains("Série arrêtée avant"));
        QCOMPARE(Fichiers::Lire(fois).size(), 3);
    }

    void Le_Programme_Des_Lettres_En_Fait_Un_Pdf()
    {
        Essai e;
        QFile::remove(e.banc.Chemin(Suite::Convocations));
        Courriers::Installer();
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Zouari");
        e.Cliquer("Opt_File");
        e.Cliquer("KiFlaXP10");
        const QString pdf = e.banc.Chemin("Data/Brox/P1/Examens/Convocations/Zouari.pdf");
        QTRY_VERIFY_WITH_TIMEOUT(QFile::exists(pdf), 30'000);
        const QString texte = Courriers::Texte_Pdf(Fichiers::Lire(pdf));
        QVERIFY2(texte.contains("Mme Zouari Rym") && texte.contains("Responsabilité Mardi 05/01/2083 09:45 1A Analyse"), qPrintable(texte));
    }

    void Tous_Recoivent_La_Leur()
    {
        Essai e;
        e.contexte.base.Ecrire("DELETE FROM Département");
        e.contexte.base.Ecrire("INSERT INTO Département (Ident, Nom) VALUES ('INF', 'Informatique')");
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Mrad");
        e.Cocher("Tous");
        e.Cocher("ElemDep");
        QTest::qWait(50);
        e.Cliquer("KiFlaXP10");
        QCOMPARE(e.Recue("Zouari").titre, "Mme Zouari Rym");   // she is of another department
        QCOMPARE(e.Liste().size(), 6);                         // who has no duty is listed, and gets no letter

        e.Cliquer("Opt_File");
        e.Cliquer("Chk_Email");
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP10"); }, QMessageBox::No).startsWith("Envoyer les convocations par courrier"));
    }

    void Seule_Une_Lettre_Partie_Est_Comptee()
    {
        Essai e;
        const QString lettres = e.banc.Chemin(Suite::Convocations);
        QFile::remove(lettres);
        Fichiers::Ecrire(lettres, "#!/bin/sh\ncase \"$*\" in *Ens=Zouari*) echo imprimée;; esac\n");   // the other one is closed at once
        QFile::setPermissions(lettres, QFile::ReadOwner | QFile::ExeOwner);
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Mrad");
        e.Cocher("Tous");
        e.Cocher("Chk_Modif");
        e.Cliquer("KiFlaXP10");
        QCOMPARE(Avis(), "Convocations faites : 1 sur 2");
    }

    void Une_Lettre_Reste_Tant_Qu_Elle_Vaut()
    {
        Essai e;
        QFile::remove(e.banc.Chemin(Suite::Convocations));
        Courriers::Installer();
        e.Poser({.classe = "1A", .place = "Lundi1", .matiere = "Droit", .surveillants = {"Mrad"}, .semaine = SemaineExamen::Examen2});
        e.Poser({.classe = "1A",
            .place = "Lundi1",
            .matiere = "Droit",
            .surveillants = {"Haddad"},
            .semaine = SemaineExamen::Controle1});   // over
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Mrad");
        e.Cliquer("Opt_File");
        e.Cocher("Tous");
        const QDir dossier(e.banc.Chemin("Data/Brox/P1/Examens/Convocations"));
        const auto convoquer = [&](std::initializer_list<int> semaines) {
            for (int semaine = 0; semaine < 4; ++semaine)
                Controle<QCheckBox>(e.fenetre.get(), Nom_Element("Chk_SS", semaine))->setChecked(std::ranges::count(semaines, semaine));
            e.Cliquer("KiFlaXP10");
            QStringList lettres;
            for (QDirIterator fichiers(dossier.path(), {"*.pdf"}, QDir::Files, QDirIterator::Subdirectories); fichiers.hasNext();)
                lettres << dossier.relativeFilePath(fichiers.next());
            lettres.sort();
            return lettres.join(' ');
        };
        QCOMPARE(convoquer({1}), "Examens2/Mrad.pdf");
        QCOMPARE(convoquer({0, 2}), "Examens13/Haddad.pdf Examens13/Zouari.pdf Examens2/Mrad.pdf");
        QVERIFY(dossier.mkdir("Signées"));   // somebody keeps it
        QVERIFY(QFile::copy(dossier.filePath("Examens13/Haddad.pdf"), dossier.filePath("Signées/Haddad.pdf")));
        e.contexte.base.Ecrire("UPDATE `EXAMEN` SET `Enseignant1`=\"N'Diaye\" WHERE `Enseignant1`='Haddad' AND `Semaine`=1");
        QCOMPARE(convoquer({0, 2}), "Examens13/N'Diaye.pdf Examens13/Zouari.pdf Examens2/Mrad.pdf Signées/Haddad.pdf");
        QVERIFY2(Avis().contains("Anciennes lettres enlevées") && Avis().endsWith("Haddad"), qPrintable(Avis()));
        QCOMPARE(convoquer({}), "Mrad.pdf N'Diaye.pdf Signées/Haddad.pdf Zouari.pdf");   // they tell all that the others did
        QVERIFY2(!Avis().contains("Anciennes"), qPrintable(Avis()));
        e.contexte.base.Ecrire("UPDATE `EXAMEN` SET `Salle`='S2' WHERE `Semaine`=1");
        e.Poser({.classe = "2B", .place = "Lundi3", .matiere = "Droit", .surveillants = {"Mrad"}, .semaine = SemaineExamen::Examen2});
        QCOMPARE(convoquer({1}), "Examens2/Mrad.pdf Mrad.pdf N'Diaye.pdf Signées/Haddad.pdf Zouari.pdf");
        QVERIFY2(Avis().endsWith("ont changé :\nN'Diaye, Zouari"), qPrintable(Avis()));
        e.Trouver<QCheckBox>("TAnnée")->setChecked(true);
        QCOMPARE(convoquer({}), "Année/Mrad.pdf Année/N'Diaye.pdf Année/Zouari.pdf Signées/Haddad.pdf");
        e.Trouver<QCheckBox>("TAnnée")->setChecked(false);
        QCOMPARE(convoquer({}), "Année/Mrad.pdf Année/N'Diaye.pdf Année/Zouari.pdf Mrad.pdf N'Diaye.pdf Signées/Haddad.pdf Zouari.pdf");
        e.Trouver<QCheckBox>("Tous")->setChecked(false);
        e.contexte.base.Ecrire("UPDATE `EXAMEN` SET `Enseignant1`='Mrad' WHERE `Semaine`=1");
        QCOMPARE(convoquer({0, 1, 2, 3}), "Année/Mrad.pdf Année/Zouari.pdf Mrad.pdf Signées/Haddad.pdf Zouari.pdf");
        QVERIFY2(Avis().contains("Anciennes lettres enlevées") && Avis().count("N'Diaye") == 1, qPrintable(Avis()));

        for (int rang = 100; rang < 300; ++rang) {   // a notice has room for some of them
            const QString parti = "Parti" + QString::number(rang), lettre = dossier.filePath(parti + ".pdf");
            Fichiers::Ecrire(lettre, "%PDF-1.4\n%%EOF\n");
            Filigrane::Noter(lettre, "Convocation/" + parti + "/2026-2027/1/1111/11/2026-10-01T10:00:00.000");
        }
        e.Cocher("Tous");
        convoquer({});
        QVERIFY2(
            Avis().contains("\nParti100, Parti101, ") && Avis().count("Parti") < 120 && Avis().endsWith(" de plus"), qPrintable(Avis()));
    }

    void Une_Lettre_Retouchee_Ou_D_Une_Autre_Annee_N_En_Remplace_Aucune()
    {
        Essai e;
        const QDir dossier(e.banc.Chemin("lettres"));
        const auto garder = [&](const QString& lettre, const QString& filigrane) {
            dossier.mkpath(QFileInfo(lettre).path());
            Fichiers::Ecrire(dossier.filePath(lettre), "%PDF-1.4\n%%EOF\n");
            Filigrane::Noter(dossier.filePath(lettre), filigrane);
        };
        garder("Examens1/Haddad.pdf", "Convocation/Haddad/2026-2027/1/1000/11/2026-12-01T10:00:00.000");
        garder("Haddad.pdf", "Convocation/Haddad/2027-2028/1/1111/11/2026-12-02T10:00:00.000");
        garder("Examens13/Haddad.pdf", "Retouchee/Convocation/Haddad/2026-2027/1/1010/11/2026-12-02T10:00:00.000");
        Vodura::LettresGardees::Trier(e.contexte, dossier.path(), 1);
        QVERIFY(dossier.exists("Examens1/Haddad.pdf") && dossier.exists("Haddad.pdf"));
    }

    // What is over doesn't make a letter wrong, nor does it keep one that is.
    void Une_Lettre_Vaut_Pour_Ce_Qui_Est_A_Venir()
    {
        Essai e;
        e.Poser({.classe = "2B", .place = "Lundi1", .matiere = "Droit", .surveillants = {"Mrad"}, .semaine = SemaineExamen::Controle1});
        const QString dossier = e.banc.Chemin("lettres"), lettre = dossier + "/Mrad.pdf";
        QDir().mkpath(dossier);
        Fichiers::Ecrire(dossier + "/Mrade.pdf", "%PDF-1.4\n%%EOF\n");   // his name was corrected since
        Filigrane::Noter(dossier + "/Mrade.pdf", "Convocation/Mrade/2026-2027/1/1111/11/2026-10-01T10:00:00.000/2083-01-05:xS");
        QCOMPARE(Vodura::LettresGardees::Trier(e.contexte, dossier, 1, false).retirees, QStringList());
        QCOMPARE(Vodura::LettresGardees::Trier(e.contexte, dossier, 1).retirees, QStringList("Mrade"));
        for (const auto& [perdue, retirees] : {std::pair("2026-10-12:xS", QStringList()), {"2083-01-05:xS", {"Mrad"}}}) {
            Fichiers::Ecrire(lettre, "%PDF-1.4\n%%EOF\n");
            Filigrane::Noter(lettre, QStringLiteral("Convocation/Mrad/2026-2027/1/1111/11/2026-10-01T10:00:00.000/") + perdue);
            const auto triees = Vodura::LettresGardees::Trier(e.contexte, dossier, 1);
            QCOMPARE(triees.retirees, retirees);
            QCOMPARE(triees.perimees, QStringList());
        }
        Fichiers::Ecrire(lettre, "%PDF-1.4\n%%EOF\n");
        Filigrane::Noter(lettre, "Convocation/Mrad/2026-2027/1/1111/11/2026-10-01T10:00:00.000/2026-10-12:xS");
        Fichiers::Ecrire(dossier + "/MRAD.pdf", "%PDF-1.4\n%%EOF\n");   // from before his capitals were corrected
        Filigrane::Noter(dossier + "/MRAD.pdf", "Convocation/MRAD/2026-2027/1/1111/11/2026-09-01T10:00:00.000/2026-10-12:xS");
        e.Poser({"1A", "Mardi2", "Analyse", {"S1"}, {"Mrad"}, {"Zouari"}});   // he replaces Haddad
        QCOMPARE(Vodura::LettresGardees::Trier(e.contexte, dossier, 1).perimees, QStringList("Mrad"));
        Fichiers::Ecrire(dossier + "/Haddad.pdf", "%PDF-1.4\n%%EOF\n");   // by hand he was told more
        Filigrane::Noter(dossier + "/Haddad.pdf", "Retouchee/Convocation/Haddad/2026-2027/1/1111/11/2026-10-01T10:00:00.000/2083-01-05:xS");
        QVERIFY(Vodura::LettresGardees::Trier(e.contexte, dossier, 1).perimees.contains("Haddad"));
        QVERIFY(QFile::exists(dossier + "/Haddad.pdf"));
    }

    void Une_Lettre_Qui_Ne_Part_Pas_Le_Dit()
    {
        Essai e;
        QFile::remove(e.banc.Chemin(Suite::Convocations));
        Courriers::Installer();
        QFile::remove(e.banc.Chemin("convocation.rtf"));
        e.Ouvrir();
        e.fenetre->Choisir(Vue::Enseignant, "Zouari");
        const QString echec = Message([&] { e.Cliquer("KiFlaXP10"); });
        QVERIFY2(echec.startsWith("La lettre n'est pas partie : Zouari") && echec.contains("Modèle absent"), qPrintable(echec));
    }

    void En_Reseau_Un_Enseignant_N_A_Que_Sa_Convocation()
    {
        Essai e;
        e.En_Reseau({.User = "Zouari", .domaine = Utilisateur::Normal, .Classe = {}});
        e.Ouvrir();
        for (const char* nom : {"Tous", "Statis", "Image7"})
            QVERIFY2(!Controle(e.fenetre.get(), nom)->isEnabled(), nom);
        e.Touche(Qt::Key_F1);
        e.Touche(Qt::Key_F10, Qt::ShiftModifier);
        QVERIFY(!Controle(e.fenetre.get(), "Frame5")->isVisible());
        e.Cliquer("KiFlaXP10");
        QVERIFY(e.Recue("Zouari").voir);
    }

    void Les_Charges_Se_Listent_S_Impriment_Et_S_Exportent()
    {
        Essai e;
        e.Ouvrir();
        e.Cliquer("Statis");
        e.Cliquer("KiFlaXP6");
        QCOMPARE(e.Annonce(), "Fichier 'ChargesEx.txt' Enregistré");
        e.Choisir("Combo5", "Zouari");
        QCOMPARE(e.Trouver<VueRapport>("List1")->currentIndex().data().toString(), "Mme Zouari Rym");

        e.Cliquer("KiFlaXP8");
        QCOMPARE(Fichiers::Lire_Texte(e.banc.Chemin("Contenu.txt")), e.Liste().join("\r\n") + "\r\n");
        QVERIFY(!QFile::exists(e.banc.Chemin("Contenu.xlsx")));
        QCOMPARE(e.Annonce(), "Fichier 'Contenu.txt' Enregistré");
        e.Cliquer("Chk_excell");
        e.Cliquer("KiFlaXP8");
        QCOMPARE(e.Annonce(), "Fichier 'Contenu.txt, Contenu.xlsx' Enregistré");
        QTest::qWait(5500);   // it has blinked: who looked elsewhere still finds it
        QVERIFY(e.Trouver("Message")->isVisible());
        QVERIFY(QFile::exists(e.banc.Chemin("Contenu.xlsx")));

        e.Cliquer("Opt_File");
        e.Cliquer("KiFlaXP4");
        const QString nom = "Charge des Enseignants Examens " + e.contexte.etablissement.Annee_Universitaire() + ".pdf";
        QVERIFY(Lire_Fichier_Pdf(e.banc.Chemin("Data/Brox/P1/Examens/" + nom)).contains("05/01/2083"));
        e.Trouver<QCheckBox>("Chk_SS(0)")->setChecked(false);   // it is another list, and says so
        e.Trouver<QCheckBox>("Chk_Res")->setChecked(false);
        e.Cliquer("KiFlaXP6");
        e.Cliquer("KiFlaXP4");
        QVERIFY2(
            Avis().contains("Data/Brox/P1/Examens/") && Avis().contains(" 2S. Examens, 1S. Contrôle, 2S. Contrôle ( SURVEILLANTS ).pdf"),
            qPrintable(Avis()));
    }

    void Un_Fichier_Manque_N_Est_Pas_Annonce()
    {
        Essai e;
        QDir().mkdir(e.banc.Chemin("ChargesEx.txt"));
        e.Ouvrir();
        e.Cliquer("Statis");
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP6"); }).contains("ChargesEx.txt"));
        QVERIFY(e.Liste().contains("Mme Zouari Rym"));
        e.Cliquer("KiFlaXP8");   // this notice must not be taken for that of the next list
        e.Cocher("Chk_excell");
        QVERIFY(Message([&] { e.Cliquer("KiFlaXP7"); }).contains("dido_occupation"));   // no template is installed
        QCOMPARE(e.Annonce(), "");
    }

    void F1_Liste_Le_Jour_De_La_Case()
    {
        Essai e;
        e.Ouvrir();
        e.Bureau().grille.Choisir(Position::De_Code("Mardi2"));
        e.Touche(Qt::Key_F1);
        QCOMPARE(e.Trouver<QLabel>("Label6")->text(), "Occupation des Salles de Mardi");
        QCOMPARE(e.Liste().size(), 11);
        e.Choisir("Combo6", "Jeudi");
        QCOMPARE(e.Trouver<QLabel>("Label6")->text(), "Occupation des Salles de Jeudi");
        e.Choisir("Combo6", "Mardi");
        e.Cliquer("S_Unic");
        e.Choisir("Combo9", "2");
        QCOMPARE(e.Trouver<QLabel>("Label6")->text(), "Occupation des Salles de Mardi, Séance S2");
        QCOMPARE(e.Liste().size(), 3);
        QVERIFY(e.Liste()[2].startsWith("S1\tPremière\t1A"));
    }
};

ESSAI(TestConvocations)
#include "test_convocations.moc"
