#include "platform/FichierBase.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QProcess>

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

    // Nothing of a received file acts by itself.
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
