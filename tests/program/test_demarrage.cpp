#include "common/run/Cles.h"
#include "common/run/Installation.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "program/Demarrage.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/school/Serveur.h"

#include <QDir>
#include <QProcess>
#include <QTabWidget>

namespace
{
constexpr int patience_ms = 10000;
const QString connexion = QStringLiteral("frmLogin"), message = QStringLiteral("QMessageBoxClass");   // as windows are named
const Utilisateur chef{"Zoé", Utilisateur::Etendu, 2, {}};

// A program folder with the specimen in it, which is really started.
class Installee : public Banc
{
public:
    explicit Installee(const QString& programme = "Specimen") : programme(programme)
    {
        const QString ici = QCoreApplication::applicationDirPath();
        QDir().mkpath(Chemin("Styles"));
        QFile::copy(ici + "/../suite/Styles/Skin.bmp", Chemin("Styles/Skin.bmp"));
        QFile::copy(ici + "/Specimen", Chemin(programme));
        Base::Fichier(Chemin("Language.mdb"))
            .Ecrire("INSERT INTO `Strings` (`ControlName`, `Value`, `Lang`, `Form`) "
                    "VALUES ('Label1', 'Hello', 'English', 'Specimen'), ('Label1', 'مرحبا', 'Arabic', 'Specimen')");
    }

    // As another program of the suite does, where `qui` has logged in.
    bool Lancer(const QString& ligne, const Utilisateur& qui, const QString& emploi = "Brox.mdb") const
    {
        Contexte contexte;
        contexte.Installation_Locale = true;
        Sources::Definir("MonEmploi", Chemin(emploi));
        contexte.Ouvrir_Base("MonEmploi");
        contexte.Connecter(qui);
        return Programmes::Demarrer(programme, ligne, Billet::Emettre(contexte));
    }
    void Lancer_A_La_Main(QProcess& processus, const QString& ligne = {}) const { processus.start(Chemin(programme), ligne.split(' ')); }

    // What its window was given; "" while it has none.
    QString Etat() const { return QFile::exists(Chemin("etat")) ? QString::fromUtf8(Fichiers::Lire(Chemin("etat"))) : QString(); }

private:
    QString programme;
};

bool Parait(const QString& fenetre)
{
    return QTest::qWaitFor([&] { return Programmes::Fenetre_Existe(fenetre); }, patience_ms);
}

bool Fermer(const QString& fenetre)
{
    return Parait(fenetre) && QTest::qWaitFor([&] { return !Programmes::Fermer_Fenetre(fenetre); }, patience_ms);
}

int Fin(QProcess& processus)
{
    const bool fini = processus.state() == QProcess::NotRunning || processus.waitForFinished(patience_ms);
    return fini && processus.exitStatus() == QProcess::NormalExit ? processus.exitCode() : -1;
}

// The first program that this one has started and that still runs.
qint64 Enfant(qint64 processus)
{
    QFile enfants(QStringLiteral("/proc/%1/task/%1/children").arg(processus));
    return enfants.open(QFile::ReadOnly) ? enfants.readAll().split(' ')[0].toLongLong() : 0;
}
}

class TestDemarrage : public QObject
{
    Q_OBJECT

private slots:
    void cleanup() { qunsetenv(Demarrage::langue_demandee); }   // or the programs that the next test starts would speak it

    void Seul_Qui_Le_Demande_Va_Au_Serveur()
    {
        Banc banc;
        Serveur::Designer(Serveur::Base_Vide());
        for (const Demarrage::Donnees donnees : {Demarrage::Fichier, Demarrage::Fichier_Ou_Serveur}) {
            Contexte contexte;
            QVERIFY(Demarrer(contexte, {.base = donnees}, LigneCommande("")));
            QCOMPARE(contexte.base.Sur_Serveur(), donnees == Demarrage::Fichier_Ou_Serveur);
        }
    }

    void Lit_La_Ligne_De_Commande()
    {
        using L = LigneCommande;
        QCOMPARE(L("skin").Skin(), std::optional(true));
        QCOMPARE(L("Skin /NoSkin").Skin(), std::optional(false));
        QVERIFY(!L("Skinny").Skin());
        QCOMPARE(L(" /Arabic /French").Langue(), std::optional(Langue::Francais));
        QVERIFY(!L("Net French").Langue());
        QVERIFY(L("-net /p").Contient("Net") && L("-net /p").Contient("/P") && !L("Net Ali P").Contient("/P"));

        const L poste("CLIENT Net /P");
        QCOMPARE(poste.Apres("Client"), std::optional<QString>("Net"));
        QVERIFY(!poste.Contient("Net") && poste.Contient("/P"));
        QCOMPARE(L("enseignant=").Apres("Enseignant="), std::optional(QString()));
        QVERIFY(!L().Apres("Enseignant="));

        const L lettre("Path=/a PDF Nom=b\t Ens=Ali  File=Notes.rtf  View  Nom=M. Print\r\n(File=x /Arabic)");
        QCOMPARE(lettre.Apres("Path=").value(), "/a PDF Nom=b");
        QCOMPARE(lettre.Apres("File=").value(), "Notes.rtf");
        QCOMPARE(lettre.Apres("Nom=").value(), "M. Print\r\n(File=x /Arabic)");
        QVERIFY(lettre.Contient("View") && !lettre.Contient("Print") && !lettre.Contient("PDF") && !lettre.Langue());
    }

    void Parle_Meme_Sans_Son_Fichier_De_Textes()
    {
        const Banc banc;
        for (const QByteArray& reste : {QByteArray(), QByteArray(5000, 'x')}) {
            reste.isEmpty() ? void(QFile::remove(banc.Chemin("Language.mdb"))) : Fichiers::Ecrire(banc.Chemin("Language.mdb"), reste);
            Contexte contexte;
            QVERIFY(Demarrer(
                contexte, {.sans_temoin = [](const LigneCommande& ligne) { return ligne.Contient("PDF"); }}, LigneCommande("PDF /Arabic")));
            QCOMPARE(Traduit("La liste est vide"), "القائمة فارغة");
            QVERIFY(!contexte.textes.Feuille(contexte.langue, "Choix").empty());
        }
    }

    void Definit_Les_Sources()
    {
        Banc banc;
        Reglages reglages;
        Installation::Definir_Sources(reglages);
        QCOMPARE(reglages.Lire(Cles::Path), banc.Chemin("Brox.mdb"));
        QCOMPARE(Sources::Fichier("MaLangue"), banc.Chemin("Language.mdb"));

        // Later starts open what was open last; "Setup" comes back to the file of the program folder.
        reglages.Ecrire(Cles::Base, "MonAutre");
        Installation::Definir_Sources(reglages);
        QCOMPARE(reglages.Lire(Cles::Base), "MonAutre");
        Installation::Definir_Sources(reglages, true);
        QCOMPARE(reglages.Lire(Cles::Base), "MonBrox");

        // A lost list of sources costs nobody his timetable.
        Reglages("Sources").Effacer_Tout();
        Installation::Definir_Sources(reglages);
        QCOMPARE(Sources::Fichier("MonBrox"), banc.Chemin("Brox.mdb"));

        // Without a timetable file the next start tries again.
        reglages.Effacer_Tout();
        QFile::remove(banc.Chemin("Brox.mdb"));
        Installation::Definir_Sources(reglages);
        QVERIFY(!reglages.Lire(Cles::Setup));

        QVERIFY(Installation::Est_Locale(banc.Chemin("")));
    }

    // Two timetables of one school look alike.
    void Les_Fenetres_Nomment_Un_Autre_Emploi()
    {
        const auto rendre = qScopeGuard([] { QGuiApplication::setApplicationDisplayName({}); });
        const Banc banc;
        Contexte contexte;
        QVERIFY(Demarrer(contexte, {}, LigneCommande("")));
        QVERIFY(!QGuiApplication::applicationDisplayName().contains("Brox.mdb"));
        const QString archive = banc.Chemin("2026.mdb");
        QVERIFY(QFile::copy(banc.Chemin("Brox.mdb"), archive));
        Sources::Definir("Mon2026", archive);
        contexte.reglages.Ecrire(Cles::Base, "Mon2026");
        QVERIFY(Demarrer(contexte, {}, LigneCommande("")));
        QVERIFY(QGuiApplication::applicationDisplayName().contains(archive));
    }

    void Ne_Donne_Aucun_Droit_Par_Oubli()
    {
        Banc banc;
        Contexte contexte;
        contexte.Ouvrir_Base("MonBrox");
        QVERIFY(!contexte.Locale && !contexte.Peut_Saisir(true));
    }

    void Prend_Ses_Droits_Du_Billet_data()
    {
        QTest::addColumn<QString>("ligne");
        QTest::addColumn<Utilisateur>("qui");
        QTest::addColumn<QString>("etat");
        QTest::newRow("the level of the ticket") << "/English Etendu N_P 0" << chef << "Zoé, niveau 2, Hello, locale";
        QTest::newRow("a teacher named 1") << "Net 1" << Utilisateur{"1", Utilisateur::Normal, 4, {}} << "1, ordinaire, Bonjour";
        QTest::newRow("Arabic, skin") << "Net /Arabic Skin" << chef << "Zoé, niveau 2, مرحبا, skin";
    }

    void Prend_Ses_Droits_Du_Billet()
    {
        QFETCH(QString, ligne);
        QFETCH(Utilisateur, qui);
        Installee suite;
        QVERIFY(suite.Lancer(ligne, qui));
        (void)QTest::qWaitFor([&] { return !suite.Etat().isEmpty(); }, patience_ms);
        QVERIFY(Fermer("Specimen"));
        QTEST(suite.Etat(), "etat");
    }

    // Whoever gives up the login gets no window.
    void Demande_La_Connexion_Sans_Billet_Valable()
    {
        Installee suite;
        for (const char* ligne : {"", "Etendu N_P 0", "Net 1"}) {
            QProcess processus;
            suite.Lancer_A_La_Main(processus, ligne);
            QVERIFY2(Fermer(connexion), ligne);
            QCOMPARE(Fin(processus), 0);
        }
        QCOMPARE(suite.Etat(), "");

        // Nor does one's own "Brox.mdb" open the school's.
        const Utilisateur etudiant{"Ali", Utilisateur::Etudiant, 4, "GL2"};
        for (const auto& [qui, emploi] : {std::pair{etudiant, "Brox.mdb"}, {chef, "chez-moi/Brox.mdb"}}) {
            Installee autre;
            QDir().mkpath(autre.Chemin("chez-moi"));
            QVERIFY(QFile::copy(autre.Chemin("Brox.mdb"), autre.Chemin("chez-moi/Brox.mdb")));
            QVERIFY(autre.Lancer("Etendu N_P 0", qui, emploi));
            QVERIFY2(Fermer(connexion), emploi);
            QCOMPARE(autre.Etat(), "");
        }
    }

    void Sait_Quand_Il_Faut_Se_Connecter_data()
    {
        QTest::addColumn<Demarrage::Acces>("acces");
        QTest::addColumn<QString>("ligne");
        QTest::addColumn<bool>("avec_billet");
        QTest::addColumn<QString>("qui");
        QTest::addColumn<bool>("locale");
        QTest::newRow("local") << Demarrage::En_Reseau << "" << false << "" << true;
        QTest::newRow("network") << Demarrage::En_Reseau << "Net 1" << false << "Sassi" << false;
        QTest::newRow("network, ticket") << Demarrage::En_Reseau << "Net 1" << true << "Zoé" << false;
        QTest::newRow("always") << Demarrage::Toujours << "" << false << "Sassi" << false;
        QTest::newRow("always, ticket") << Demarrage::Toujours << "" << true << "Zoé" << true;
    }

    void Sait_Quand_Il_Faut_Se_Connecter()
    {
        QFETCH(Demarrage::Acces, acces);
        QFETCH(QString, ligne);
        QFETCH(bool, avec_billet);
        QFETCH(QString, qui);
        Banc banc;
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Sassi', ?)", {MotDePasse::Hacher("juste")});
        Contexte contexte;
        const auto billet
            = avec_billet ? std::optional(Billet{chef, QFileInfo(banc.Chemin("Brox.mdb")).canonicalFilePath(), true}) : std::nullopt;
        const auto demarrer
            = [&] { QVERIFY(Demarrer(contexte, {.connexion = acces, .domaines = Demarrage::tous}, LigneCommande(ligne), billet)); };
        if (qui == "Sassi")
            Dans("frmLogin", demarrer, [&](QWidget* connexion) {
                Attendre("frmLogin");
                Remplir(connexion, "txtUserName", qui);
                Remplir(connexion, "txtPassword", "juste");
                Cliquer(connexion, "cmdOK");
            });
        else
            demarrer();
        QCOMPARE(contexte.utilisateur.User, qui);
        QTEST(contexte.Locale, "locale");
    }

    // By his family name alone, the passwords of all who share it would be tried.
    void Propose_A_Un_Etudiant_Le_Nom_Qu_Il_A_Tape()
    {
        Banc banc;
        Base("DSN=MonBrox")
            .Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`, `MotPasse`) VALUES ('Mrad', 'Sami', '1', ?)",
                {MotDePasse::Hacher("vieux")});
        Contexte contexte;
        const auto demarrer
            = [&] { Demarrer(contexte, {.connexion = Demarrage::Toujours, .domaines = Demarrage::tous}, LigneCommande("")); };
        Dans("frmLogin", demarrer, [](QWidget* connexion) {
            Choisir(connexion, "CmbDom", "Etudiant");
            Remplir(connexion, "txtUserName", "mrad sami");
            Remplir(connexion, "txtPassword", "vieux");
            Cliquer(connexion, "cmdOK");
        });
        QCOMPARE(contexte.utilisateur.User, "Mrad");
        QCOMPARE(contexte.reglages.Lire(Cles::User), "mrad sami");
        Dans("frmLogin", demarrer, [](QWidget* connexion) {
            Controle<QTabWidget>(connexion, "SSTab1")->setCurrentIndex(1);
            Remplir(connexion, "TxtUser2", " Mrad Sami");
            Remplir(connexion, "TxtPassWord2", "vieux");
            Remplir(connexion, "TxtNewPass", "neuf");
            Cliquer(connexion, "CmdValider");
            QVERIFY(connexion->isVisible());   // a slip would lock him out
            Remplir(connexion, "TxtNewPass2", "neuf");
            Cliquer(connexion, "CmdValider");
        });
        QCOMPARE(contexte.reglages.Lire(Cles::User), "Mrad Sami");
    }

    // The administrator of a file of his own is nobody to the styles and texts of the others.
    void Ce_Que_Tous_Partagent_A_Ses_Propres_Comptes()
    {
        Banc banc;
        const QString sien = banc.Chemin("sien.mdb");
        QVERIFY(QFile::copy(banc.Chemin("Brox.mdb"), sien));
        Base::Fichier(sien).Ecrire("UPDATE `Privileges` SET `motpasse`=?", {MotDePasse::Hacher("à moi")});
        Sources::Definir("MonBrox", sien);
        Reglages().Ecrire(Cles::Setup, true);
        Contexte contexte;
        bool admis = true;
        Dans(
            "frmLogin", [&] { admis = Demarrer(contexte, {.base = Demarrage::Sans_Base}, LigneCommande("Net")); },
            [](QWidget* connexion) {
                Remplir(connexion, "txtUserName", "Administrateur");
                Remplir(connexion, "txtPassword", "à moi");
                Cliquer(connexion, "cmdOK");
                QVERIFY(connexion->isVisible());
                Cliquer(connexion, "cmdCancel");
            });
        QVERIFY(!admis);
    }

    void Ne_Tourne_Qu_Une_Fois()
    {
        Installee suite;
        QProcess premier, second;
        suite.Lancer_A_La_Main(premier);
        QVERIFY(Parait(connexion));
        suite.Lancer_A_La_Main(second);
        QCOMPARE(Fin(second), 0);
        QVERIFY(Fermer(connexion));
        QCOMPARE(Fin(premier), 0);
    }

    // A message bears the name of the program.
    void Dit_Que_La_Base_Manque()
    {
        Installee suite;
        QFile::remove(suite.Chemin("Brox.mdb"));
        QProcess processus;
        suite.Lancer_A_La_Main(processus, "/English");
        QVERIFY(Fermer(message));
        QCOMPARE(Fin(processus), 1);
        const QByteArray dit = processus.readAllStandardError();
        QVERIFY2(dit.contains("Make sure that the timetable file is there"), dit);
        QVERIFY(!QFile::exists(suite.Chemin("Brox.mdb")));
    }

    // Who shows the window holds no file of the timetable's folder: closing one would wait as well, for a server that is silent.
    void Dit_Qu_Il_Attend()
    {
        Installee suite;
        Base autre = Base::Fichier(suite.Chemin("Brox.mdb"));
        autre.Ecrire("BEGIN EXCLUSIVE");
        QProcess processus;
        suite.Lancer_A_La_Main(processus);
        QTRY_VERIFY_WITH_TIMEOUT(Enfant(Enfant(processus.processId())) > 0, patience_ms);
        const qint64 guichet = Enfant(processus.processId());
        for (const QFileInfo& ouvert : QDir(QStringLiteral("/proc/%1/fd").arg(guichet)).entryInfoList(QDir::Files | QDir::System))
            QVERIFY2(!ouvert.symLinkTarget().startsWith(suite.Chemin({})), qPrintable(ouvert.symLinkTarget()));
        autre.Ecrire("ROLLBACK");
        QVERIFY(Fermer(connexion));
        QTRY_COMPARE(Enfant(guichet), 0);
        QCOMPARE(Fin(processus), 0);
    }

    void Dit_Que_Les_Reglages_Ne_S_Ecrivent_Pas()
    {
        Installee suite;
        qputenv("MIRVATE_REGLAGES", suite.Chemin("Brox.mdb/reglages").toUtf8());   // no folder can be there, even for root
        QProcess processus;
        suite.Lancer_A_La_Main(processus);
        QVERIFY(Fermer(message));
        QVERIFY(Fermer(connexion));   // of the timetable file in the program folder
        QCOMPARE(Fin(processus), 0);
    }

    void Survit_A_Une_Panne_Imprevue()
    {
        Installee suite;
        QVERIFY(suite.Lancer("Panne", chef));
        QVERIFY(Fermer(message));
        QVERIFY(!suite.Etat().isEmpty());
        QVERIFY(Fermer("Specimen"));
    }

    // Nothing tells it where the program folder is.
    void Part_Du_Dossier_Des_Styles()
    {
        Installee suite("Styles/Specimen");
        QProcess processus;
        QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
        environnement.remove("MIRVATE_DOSSIER");
        processus.setProcessEnvironment(environnement);
        suite.Lancer_A_La_Main(processus, "/English");
        QVERIFY(Fermer(connexion));
        QCOMPARE(Fin(processus), 0);
    }
};

ESSAI(TestDemarrage)
#include "test_demarrage.moc"
