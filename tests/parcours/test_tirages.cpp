// The real letter program, started as the other programs start it.

#include "common/output/Envoi.h"
#include "common/run/Cles.h"
#include "platform/Imprimantes.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Imprimerie.h"
#include "tests/Messagerie.h"
#include "tests/convocation/Courriers.h"
#include "tests/school/Annee.h"
#include "tests/school/Ecole.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/Emploi2.h"

#include <QClipboard>

namespace
{
constexpr int patience = 60'000;

struct Lancement : QProcess
{
    explicit Lancement(const Remise& remise, const QString& mots = {})
    {
        start(Fichiers::Chemin("Zazaduvizad"), {mots + remise.Ligne_Commande()});
    }
    ~Lancement() override { kill(), waitForFinished(); }

    // Its exit code, once it has ended by itself.
    int Fin()
    {
        return QTest::qWaitFor([&] { return state() == NotRunning; }, patience) && exitStatus() == NormalExit ? exitCode() : -1;
    }
};

Remise A_Enregistrer(const QString& enseignant)
{
    Remise remise = Courriers::Convocation(enseignant, 70);
    remise.en_fichier = remise.imprimer = true;
    return remise;
}

QString Texte_Attendu(const QString& chemin)
{
    return QTest::qWaitFor([&] { return QFile::exists(chemin); }, patience) ? Courriers::Texte_Pdf(Fichiers::Lire(chemin)) : QString();
}
}

class TestTirages : public QObject
{
    Q_OBJECT

private slots:
    void Deux_Lettres_A_La_Fois_Gardent_Leurs_Donnees()
    {
        const Banc banc;
        Courriers::Installer();
        const Contexte contexte;
        Remise salah = A_Enregistrer("Ben Salah"), ali = A_Enregistrer("Ben Ali/B");
        ali.lignes.replaceInStrings("Analyse", "Droit");
        salah.Envoyer(contexte);
        ali.Envoyer(contexte);
        const QString un = Texte_Attendu(salah.dossier + "/Ben_Salah.pdf"), deux = Texte_Attendu(ali.dossier + "/Ben_Ali_B.pdf");
        QVERIFY(un.contains("M. Ben Salah") && un.count("Analyse") == 70 && un.contains("08:30 GL1 A Analyse 70 1,5 H S70"));
        QVERIFY(deux.contains("M. Ben Ali/B") && deux.count("Droit") == 70);
        QVERIFY(un.count("Mission Jour Heure") >= 2);   // each page has the titles
    }

    void La_Lettre_Part_Par_Courrier()
    {
        const Banc banc;
        Courriers::Installer();
        Messagerie::Certifier(banc.Chemin("poste"));
        Messagerie poste(banc.Chemin("poste"));
        qputenv("SSL_CERT_FILE", banc.Chemin("poste.pem").toUtf8());
        Reglages reglages;
        reglages.Ecrire(Cles::Mail_Port, QString::number(poste.serverPort()));
        reglages.Ecrire_Secret(Cles::Mail_Pw, "secret");

        Remise remise = A_Enregistrer("Haddad");
        remise.courriel = "haddad@ecole.tn";
        QGuiApplication::clipboard()->setText(remise.Texte());   // started by hand, it has no private text
        QCOMPARE(Lancement(remise).Fin(), 0);
        const QByteArray pdf = Fichiers::Lire(remise.dossier + "/Haddad.pdf"), recu = poste.boites["haddad@ecole.tn"];
        QVERIFY(Courriers::Texte_Pdf(pdf).contains("Analyse 70"));
        QVERIFY(recu.contains("Subject: Convocation aux examens : ") && recu.contains("Voici votre convocation aux examens."));
        QVERIFY(recu.contains("Haddad.pdf") && QByteArray(recu).replace("\r\n", "").contains(pdf.toBase64()));
    }

    // Each letter of a batch is a program of its own.
    void Sans_Mot_De_Passe_Une_Serie_Le_Demande_Une_Fois()
    {
        const Banc banc;
        Courriers::Installer();
        Messagerie::Certifier(banc.Chemin("poste"));
        Messagerie poste(banc.Chemin("poste"));
        poste.exige = true;
        qputenv("SSL_CERT_FILE", banc.Chemin("poste.pem").toUtf8());
        Contexte contexte;
        contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(poste.serverPort()));
        Garder_Mot_De_Passe(contexte.reglages, "secret", "autre@ecole.tn", "ailleurs");
        Remise remise = A_Enregistrer("Haddad");
        remise.courriel = "haddad@ecole.tn";
        QTimer refus;
        bool demande = false;
        refus.callOnTimeout([&] {   // closed once it has been seen: on a busy machine its program may answer late
            if (Programmes::Fenetre_Existe("QInputDialogClass")) {
                demande = true;
                Programmes::Fermer_Fenetre("QInputDialogClass");
            }
        });
        refus.start(100);
        for (const bool premiere : {true, false}) {
            demande = false;
            QVERIFY_THROWS_EXCEPTION(Erreur, remise.Envoyer(contexte, true));
            QCOMPARE(demande, premiere);
        }
    }

    // A server that puts everything off would hold up a batch for minutes at each letter.
    void Apres_Une_Qui_A_Attendu_En_Vain_Aucune_N_Attend()
    {
        const Banc banc;
        Courriers::Installer();
        Messagerie::Certifier(banc.Chemin("poste"));
        Messagerie poste(banc.Chemin("poste"));
        qputenv("SSL_CERT_FILE", banc.Chemin("poste.pem").toUtf8());
        Contexte contexte;
        contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(poste.serverPort()));
        contexte.reglages.Ecrire_Secret(Cles::Mail_Pw, "secret");
        Remise remise = A_Enregistrer("Haddad");
        remise.courriel = "haddad@ecole.tn";
        const QString trace = banc.Chemin("mirvate-courrier-en-vain-" + QString::number(QCoreApplication::applicationPid()));
        Fichiers::Ecrire(trace, QByteArray::number(QDateTime::currentSecsSinceEpoch()));
        poste.occupee = 1;
        QVERIFY_THROWS_EXCEPTION(Erreur, remise.Envoyer(contexte, true));
        QVERIFY(QFile::exists(trace));
        remise.Envoyer(contexte, true);
        QVERIFY(!QFile::exists(trace) && poste.boites.size() == 1);
    }

    void Sur_Un_Reseau_Elle_Part_D_Un_Programme_Connecte()
    {
        const Banc banc;
        Courriers::Installer();
        const Remise remise = A_Enregistrer("Haddad");
        const QString lettre = remise.dossier + "/Haddad.pdf";
        Lancement a_la_main(remise, "Net ");
        QCOMPARE(a_la_main.Fin(), 1);
        QVERIFY(QString::fromUtf8(a_la_main.readAllStandardError()).contains("un programme où vous êtes connecté"));
        QVERIFY(!QFile::exists(lettre));

        Contexte contexte;
        contexte.Ouvrir_Base("MonBrox");
        contexte.Connecter({"Visiteur", Utilisateur::Etendu, 4, {}});
        QVERIFY(remise.Envoyer(contexte).contains("Haddad.pdf") && QFile::exists(lettre));
        Remise courrier = remise;
        courrier.courriel = "haddad@ecole.tn";
        QVERIFY_EXCEPTION_THROWN(courrier.Envoyer(contexte), Erreur);   // a guest sends nothing
    }

    void Un_Echec_Est_Dit_Et_Le_Programme_Finit()
    {
        const Imprimerie sans_imprimante;
        const Banc banc;
        Courriers::Installer();
        Fichiers::Ecrire(banc.Chemin("Coupe.rtf"), Fichiers::Lire(banc.Chemin("Notes.rtf")).left(900));
        Fichiers::Ecrire(banc.Chemin("Faute.rtf"), R"({\rtf1 [Enseignant]\par\trowd\cellx9000\intbl [Seance]\cell\row})");
        Reglages reglages;
        reglages.Ecrire(Cles::Mail_Port, "1");
        reglages.Ecrire_Secret(Cles::Mail_Pw, "secret");
        const std::pair<const char*, std::function<void(Remise&)>> cas[] = {
            {"incomplet", [](Remise& r) { r.modele = "Coupe.rtf"; }},
            {"écrivez [Séance]", [](Remise& r) { r.modele = "Faute.rtf", r.courriel = "a@b.tn"; }},
            {"Aucune imprimante", [](Remise& r) { r.en_fichier = false; }},
            {"Dossier impossible", [](Remise& r) { r.dossier = Fichiers::Chemin("Brox.mdb/x"), r.courriel = "a@b.tn"; }},
            {"ne répond pas", [](Remise& r) { r.courriel = "a@b.tn"; }},
            {"Pas d'adresse", [](Remise& r) { r.courriel = ""; }},
        };
        std::list<Lancement> lances;
        for (const auto& [raison, gater] : cas) {
            Remise remise = A_Enregistrer("Haddad");
            gater(remise);
            lances.emplace_back(remise);
        }
        for (size_t i = 0; Lancement & lance : lances) {
            QCOMPARE(lance.Fin(), 1);
            const QString dit = QString::fromUtf8(lance.readAllStandardError());
            QVERIFY2(dit.contains(cas[i++].first), qPrintable(dit));
        }
    }

    void Sans_Ses_Textes_Elle_Part_A_L_Imprimante_Choisie()
    {
        const Imprimerie imprimerie;
        imprimerie.Ajouter("couloir", true);
        imprimerie.Ajouter("bureau");
        const Banc banc;
        Courriers::Installer();
        QVERIFY(QFile::remove(banc.Chemin("Language.mdb")));
        Remise remise = Courriers::Convocation("Haddad");
        remise.imprimer = true;
        Reglages().Ecrire(Imprimantes::Choisie, "bureau");
        Lancement lance(remise);
        QCOMPARE(lance.Fin(), 0);
        QVERIFY(lance.readAllStandardError().contains("Pas de Language.mdb"));
        QVERIFY(imprimerie.Travaux("bureau") == 1 && imprimerie.Travaux("couloir") == 0);
    }

    void Les_Notes_Du_Programme_Principal_S_Impriment_data()
    {
        QTest::addColumn<QString>("langue");
        for (const char* langue : {"French", "English", "Arabic"})
            QTest::newRow(langue) << langue;
    }
    void Les_Notes_Du_Programme_Principal_S_Impriment()
    {
        QFETCH(QString, langue);
        const Imprimerie imprimerie;
        imprimerie.Ajouter("couloir", true);
        FenetreEssai<Emploi2> e;
        Ecole{.classes = 3, .salles = 6, .enseignants = 5, .seances_par_classe = 14, .tranches = 1}.Remplir(e.contexte.base);
        Vivre_Une_Annee(e.contexte.base);
        Courriers::Installer();
        e.contexte.reglages.Ecrire(Cles::Langue, langue);
        e.contexte.reglages.Ecrire(Remise::Taille_Tableau, 50);
        e.contexte.textes.langue = Langue_De(langue);
        e.Ouvrir(true);
        e.fenetre->Choisir_Semaine({2026, 11, 2});
        e.Choisir("CbNotes", Traduit("Semestre"));
        const QStringList notes = e.Trouver<PanneauStatistiques>("Frame5")->Lignes().mid(2);
        e.Cliquer("KiFlaXP11");
        QTRY_COMPARE_WITH_TIMEOUT(imprimerie.Travaux("couloir"), 1, patience);
        QVERIFY(imprimerie.A_Pour_Titre(1, "GL1_A"));

        // Each date once and in the order of the list, which has the absences first; the word that begins a line is not printed.
        const QString lettre = Courriers::Texte_Pdf(imprimerie.Document(1));
        qsizetype place = 0;
        for (const QString& note : notes)
            QVERIFY2((place = lettre.indexOf(note.section('\t', 1, 1), place) + 1) > 0, qPrintable(note + '\n' + lettre));
        QCOMPARE(lettre.count(QRegularExpression(R"(\d\d:\d\d)")), notes.size());
        QVERIFY(notes.size() > 10 && !lettre.contains("Make-up") && !lettre.contains("Absence"));
    }
};

ESSAI(TestTirages)
#include "test_tirages.moc"
