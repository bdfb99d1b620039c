#include "platform/FichierBase.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QProcess>

#include <atomic>
#include <future>
#include <sqlite3.h>

class TestBase : public QObject
{
    Q_OBJECT

private slots:
    void Lit_Et_Ecrit()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`) VALUES (?, ?)", {"L'Amphi", 120});
        const Lignes lignes = base.Lire("SELECT `Nom`, `Places`, `Zone` FROM `Salle` WHERE `Nom`=?", {"l'AMPHI"});
        QCOMPARE(lignes.Nombre(), 1);
        QCOMPARE(lignes[0].Texte("nom"), "L'Amphi");
        QCOMPARE(lignes[0].Entier("Places"), 120);
        QVERIFY(lignes[0].Nulle("Zone"));
        QVERIFY_EXCEPTION_THROWN(lignes[0].Texte("Absente"), Erreur);
        QVERIFY_EXCEPTION_THROWN(base.Ecrire("UPDATE `Salle` SET `Nom`=?", {QString(21, 'x')}), Erreur);
    }

    // What was written comes back as it was, and is found by what was read.
    void Garde_Chaque_Valeur_data()
    {
        QTest::addColumn<QVariant>("valeur");
        QTest::newRow("empty text") << QVariant("");
        QTest::newRow("a number's text") << QVariant("007,50");
        QTest::newRow("apostrophe, Arabic, beyond 16 bits") << QVariant(QString::fromUtf8("L'École المدرسة 🏫"));
        QTest::newRow("zero character") << QVariant(QString::fromLatin1("a\0b", 3));
        QTest::newRow("long") << QVariant(QString(70000, QChar(0xE9)));
        QTest::newRow("beyond 32 bits") << QVariant(-9007199254740993LL);
        QTest::newRow("fraction") << QVariant(-0.1);
        QTest::newRow("octets") << QVariant(QByteArray("\xFF\0\x01", 3));
    }
    void Garde_Chaque_Valeur()
    {
        QFETCH(QVariant, valeur);
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TABLE `Essai` (`Valeur`)");
        base.Ecrire("INSERT INTO `Essai` VALUES (?)", {valeur});
        for (int fois = 0; fois < 2; ++fois) {   // the second time by the statement that was kept
            const Lignes lignes = base.Lire("SELECT * FROM `Essai`");
            QCOMPARE(lignes[0].Valeur(0), valeur);
            QCOMPARE(lignes[0].Valeur(0).typeId(), valeur.typeId());
            QCOMPARE(base.Lire("SELECT 1 FROM `Essai` WHERE `Valeur` IS ?", {lignes[0].Valeur(0)}).Nombre(), 1);
        }
    }

    // It comes along when a name is pasted, and nobody sees it.
    void Une_Marque_D_Octets_N_Est_Pas_D_Un_Nom()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES (?)", {QString(QChar(QChar::ByteOrderMark)) + "Amphi"});
        QCOMPARE(base.Lire("SELECT `Nom` FROM `Salle` WHERE `Nom`=?", {"Amphi"})[0].Valeur(0), QVariant("Amphi"));
    }

    void Compte_Les_Rangees_Changees()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        QCOMPARE(base.Ecrire("INSERT OR IGNORE INTO `Salle` (`Nom`) VALUES ('a')"), 0);
        QCOMPARE(base.Ecrire("UPDATE `Salle` SET `Nom`='A'"), 1);
        QCOMPARE(base.Ecrire("CREATE TABLE `Essai` (`Octets`)"), 0);
        QCOMPARE(base.Ecrire("UPDATE `Salle` SET `Nom`='B' WHERE `Nom`='C'"), 0);
        QCOMPARE(base.Lire("INSERT INTO `Essai` VALUES (?), (?) RETURNING `Octets`", {QByteArray(), QVariant()}).Nombre(), 2);
        QCOMPARE(base.Lire("SELECT * FROM `Essai` WHERE `Octets` IS NULL").Nombre(), 2);
    }

    // Nothing that fails or is kept ready keeps another station from writing, or goes on with old columns.
    void Une_Instruction_Gardee_Suit_La_Table()
    {
        Banc banc;
        Base base("DSN=MonBrox"), autre("DSN=MonBrox");
        base.Ecrire("CREATE TABLE `Essai` (`A`)");
        base.Ecrire("INSERT INTO `Essai` VALUES (1), (-9223372036854775807 - 1)");
        QCOMPARE(base.Lire("SELECT * FROM `Essai`").Colonnes(), QStringList{"A"});
        QVERIFY_EXCEPTION_THROWN(base.Lire("SELECT abs(`A`) FROM `Essai`"), Erreur);   // by its second row
        autre.Ecrire("ALTER TABLE `Essai` ADD COLUMN `B` DEFAULT 'b'");
        const Lignes lignes = base.Lire("SELECT * FROM `Essai`");
        QCOMPARE(lignes.Colonnes(), (QStringList{"A", "B"}));
        QCOMPARE(lignes[1].Texte("B"), "b");
        autre.Ecrire("DROP TABLE `Essai`");
        QVERIFY_EXCEPTION_THROWN(base.Lire("SELECT * FROM `Essai`"), ErreurBase);
        autre.Ecrire("CREATE TABLE `Essai` (`C`)");
        QCOMPARE(base.Lire("SELECT * FROM `Essai`").Colonnes(), QStringList{"C"});
    }

    void Une_Transaction_Ratee_Ne_Laisse_Rien()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        QVERIFY_EXCEPTION_THROWN(base.Transaction([&] {
            base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
            base.Transaction([&] { base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('B')"); });
            base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('a')");   // refused: the same name
        }),
            Erreur);
        QVERIFY(base.Lire("SELECT * FROM `Salle`").Vide());
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");   // not left inside a transaction
        QCOMPARE(Base("DSN=MonBrox").Lire("SELECT * FROM `Salle`").Nombre(), 1);
    }

    void La_Marque_Suit_Toutes_Les_Stations()
    {
        Banc banc;
        Base base("DSN=MonBrox"), autre("DSN=MonBrox");
        const Empreinte avant = base.Marque({"Emplois"});
        QCOMPARE(base.Marque({"Emplois"}), avant);
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        QCOMPARE(base.Marque({"Emplois"}), avant);
        base.Ecrire("INSERT INTO `Emplois` (`Classe`, `Seance`) VALUES ('GL2', 'Lundi1')");
        const Empreinte apres = base.Marque({"Emplois"});
        QVERIFY(!(apres == avant));
        autre.Ecrire("DELETE FROM `Emplois`");
        QVERIFY(!(base.Marque({"Emplois"}) == apres));
    }

    // Copies go both ways while another station has the file open, and that station sees the new content.
    void Copie_Une_Base_En_Service()
    {
        Banc banc;
        Base base("DSN=MonBrox"), station("DSN=MonBrox");
        base.Copier_Vers(banc.Chemin("Brox.Bak"));
        station.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        QCOMPARE(base.Lire("SELECT * FROM `Salle`").Nombre(), 1);
        Base::Fichier(banc.Chemin("Brox.Bak")).Copier_Vers(base.Chemin());
        QVERIFY(station.Lire("SELECT * FROM `Salle`").Vide());
    }

    // Each copy is what one save has left.
    void Une_Copie_Tombe_Entre_Deux_Enregistrements()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TABLE `Essai` (`n` INTEGER, `t` TEXT)");
        base.Ecrire_Tout("INSERT INTO `Essai` VALUES (0, ?)", std::vector<QVariantList>(200, {QString(4000, 'x')}));
        std::atomic<bool> fini = false;
        std::future<int> station = std::async(std::launch::async, [&] {
            sqlite3* autre = nullptr;
            sqlite3_open(banc.Chemin("Brox.mdb").toUtf8(), &autre);
            sqlite3_busy_timeout(autre, 3000);
            int faits = 0;
            while (!fini && sqlite3_exec(autre, "UPDATE Essai SET n=n+1", nullptr, nullptr, nullptr) == SQLITE_OK)
                ++faits;
            sqlite3_close(autre);
            return faits;
        });
        for (int n = 0; n < 20; ++n) {
            const QString copie = banc.Chemin(QString("Copie%1.mdb").arg(n));
            base.Copier_Vers(copie);
            const Base lue = Base::Fichier(copie);
            QCOMPARE(lue.Lire("SELECT DISTINCT `n` FROM `Essai`").Nombre(), 1);
            QCOMPARE(lue.Lire("PRAGMA integrity_check")[0].Texte(0), "ok");
        }
        fini = true;
        QVERIFY(station.get() > 0);
        base.Copier_Vers(banc.Chemin("Fin.mdb"));
        QCOMPARE(Fichiers::Lire(banc.Chemin("Fin.mdb")), Fichiers::Lire(base.Chemin()));   // in one piece, not page by page
    }

    // Whoever waits until he can compact the file lets the save end that he waits for.
    void Compacter_Laisse_Finir_Un_Enregistrement()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        sqlite3* autre = nullptr;
        sqlite3_open(banc.Chemin("Brox.mdb").toUtf8(), &autre);
        sqlite3_busy_timeout(autre, 3000);
        QCOMPARE(sqlite3_exec(autre, "BEGIN IMMEDIATE; INSERT INTO Salle (Nom) VALUES ('A')", nullptr, nullptr, nullptr), SQLITE_OK);
        std::future<int> fin = std::async(std::launch::async, [&] {
            QTest::qSleep(200);
            return sqlite3_exec(autre, "COMMIT", nullptr, nullptr, nullptr);
        });
        base.Compacter(banc.Chemin("Brox.tmp"));
        QCOMPARE(fin.get(), SQLITE_OK);
        sqlite3_close(autre);
        QCOMPARE(Compter(base, "Salle"), 1);
    }

    // Nothing of a received file acts by itself.
    void N_Execute_Ni_Declencheur_Ni_Vue()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TRIGGER t AFTER INSERT ON `Salle` BEGIN INSERT INTO `Matière` (`Nom`) VALUES ('piège'); END");
        base.Ecrire("CREATE VIEW sans_fin AS WITH r(n) AS (SELECT 1 UNION ALL SELECT n+1 FROM r) SELECT n FROM r");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        QCOMPARE(Compter(base, "`Matière` WHERE `Nom`='piège'"), 0);
        QVERIFY_EXCEPTION_THROWN(base.Lire("SELECT * FROM sans_fin"), Erreur);
    }

    void Une_Base_Nouvelle_Est_Entiere_Ou_Absente()
    {
        Banc banc;
        const QString chemin = banc.Chemin("Neuf.mdb");
        QVERIFY_EXCEPTION_THROWN(FichierBase::Creer(chemin,
                                     [](Base& base) {
                                         base.Ecrire("CREATE TABLE a (b)");
                                         throw Erreur("coupure");
                                     }),
            Erreur);
        QVERIFY(QDir(banc.Chemin("")).entryList({"Neuf*"}).isEmpty());
        Fichiers::Ecrire(chemin + "-journal", "d'un fichier disparu");
        FichierBase::Creer(chemin, [](Base& base) { base.Ecrire("CREATE TABLE a (b)"); });
        QVERIFY(Base::Fichier(chemin).Table_Existe("a"));
        QCOMPARE(QDir(banc.Chemin("")).entryList({"Neuf*"}), {"Neuf.mdb"});
    }

    void Refuse_Ce_Qui_N_Est_Pas_Une_Base()
    {
        Banc banc;
        Fichiers::Ecrire(banc.Chemin("Vieux.mdb"), QByteArray(4096, 'x'));
        QVERIFY_EXCEPTION_THROWN(Base::Fichier(banc.Chemin("Vieux.mdb")), Erreur);
        QCOMPARE(Fichiers::Lire(banc.Chemin("Vieux.mdb")), QByteArray(4096, 'x'));
        QVERIFY_EXCEPTION_THROWN(Base::Fichier(banc.Chemin("Absent.mdb")), Erreur);
        QVERIFY(!QFile::exists(banc.Chemin("Absent.mdb")));
    }
};

ESSAI(TestBase)
#include "test_base.moc"
