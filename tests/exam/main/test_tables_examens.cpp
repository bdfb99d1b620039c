#include "common/tables/Schema.h"
#include "exam/main/TablesExamens.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QScopeGuard>

#include <sys/fsuid.h>

namespace
{
QString Valeurs(const Base& base, const QString& sql)
{
    QStringList valeurs;
    for (const Ligne ligne : base.Lire(sql))
        valeurs << (ligne.Nulle(0) ? "-" : ligne.Texte(0));
    return valeurs.join(' ');
}
}

class TestTablesExamens : public QObject
{
    Q_OBJECT

private slots:
    void Le_Premier_Depart_Fait_Tout_Et_Le_Second_Rien()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Vodura::Creer_Tables_Examen(base);
        QCOMPARE(base.Colonnes("EXAMEN").size(), 20u);
        for (const auto& [table, lignes] :
            {std::pair{"Heure_Exam", 1}, {"Heure_Dev", 1}, {"Seances_Exam", 6}, {"Seances_Dev", 6}, {"Dat_Exam", 0}, {"Refus_Ex", 0}})
            QCOMPARE(Compter(base, table), lignes);

        base.Ecrire("DELETE FROM `Heure_Exam`");
        const QByteArray avant = Fichiers::Lire(banc.Chemin("Brox.mdb"));
        Vodura::Creer_Tables_Examen(base);
        QVERIFY(Fichiers::Lire(banc.Chemin("Brox.mdb")) == avant);
    }

    void Un_Echec_Ne_Laisse_Aucune_Table()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TEMP TRIGGER panne BEFORE UPDATE ON `Grade` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        const QStringList avant = base.Tables();
        QVERIFY_THROWS_EXCEPTION(Erreur, Vodura::Creer_Tables_Examen(base));
        QCOMPARE(base.Tables(), avant);
    }

    void Des_Quotas_Qui_Ne_S_Ecrivent_Pas_N_Arretent_Rien()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Vodura::Creer_Tables_Examen(base);
        base.Ecrire("UPDATE `Grade` SET `Surveillance`=NULL");
        base.Ecrire("CREATE TEMP TRIGGER panne BEFORE UPDATE ON `Grade` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        QVERIFY_THROWS_NO_EXCEPTION(Vodura::Creer_Tables_Examen(base));
    }

    void Un_Fichier_En_Lecture_Seule_Montre_Ses_Examens()
    {
        Banc banc;
        const QString fichier = banc.Chemin("Brox.mdb");
        {
            Base base("DSN=MonBrox");
            Vodura::Creer_Tables_Examen(base);
            base.Ecrire("INSERT INTO `EXAMEN` (`Classe`, `Seance`) VALUES ('GL2', 'Mardi4')");
            base.Ecrire("ALTER TABLE `EXAMEN` DROP COLUMN `Jour`");
            base.Ecrire("DROP TABLE `Seances_Exam`");
        }
        const QByteArray avant = Fichiers::Lire(fichier);
        for (const char* nom : {"", "Brox.mdb", "Brox.mdb-journal"})
            QFile::setPermissions(banc.Chemin(nom), QFile::Permissions(0x5555));
        const int moi = setfsuid(65534);   // even the administrator of the machine is held to the permissions
        const auto rendre = qScopeGuard([&] { setfsuid(uid_t(moi)); });
        Base base = Base::Fichier(fichier);
        Vodura::Creer_Tables_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Classe` || coalesce(`Jour`, '?') FROM `EXAMEN`"), "GL2?");
        QCOMPARE(Compter(base, "Seances_Exam"), 6);
        QVERIFY_THROWS_EXCEPTION(Erreur, base.Ecrire("DELETE FROM `EXAMEN`"));   // it would seem to succeed
        QVERIFY(Fichiers::Lire(fichier) == avant);
    }

    void Un_Ancien_Fichier_Garde_Ses_Examens()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TABLE `Vodura` (`Classe` TEXT(20), `Seance` TEXT(20), `Tranche` SMALLINT, `Matière` TEXT(20))");
        base.Ecrire("INSERT INTO `Vodura` VALUES ('A', 'Mardi4', 1, 'Droit'), ('A', 'Dimanche1', 1, 'Droit'), ('A', 'Lundi10', 1, 'Droit'),"
                    " ('A', 'Jamais2', 1, 'Droit'), ('A', NULL, 1, 'Droit')");
        Vodura::Creer_Tables_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Jour` || '/' || `TypeS3B` FROM `EXAMEN` ORDER BY rowid"), "2/24 7/71 0/0 0/2 0/0");

        // The day is put right at every start, the session number only where there is none.
        base.Ecrire("UPDATE `EXAMEN` SET `Jour`=5, `TypeS3B`=99 WHERE `Seance`='Mardi4'");
        Vodura::Creer_Tables_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Jour` || '/' || `TypeS3B` FROM `EXAMEN` WHERE `Seance`='Mardi4'"), "2/99");
    }

    // By its due hours; one that has a quota keeps it.
    void Chaque_Grade_A_Un_Quota()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("DELETE FROM `Grade`");
        base.Ecrire(
            "INSERT INTO `Grade` (`Titre`, `ChargeH`, `Surveillance`) VALUES ('A', 12, NULL), ('B', 12, 0), ('C', 18, NULL), ('D', NULL, NULL)");
        Vodura::Creer_Tables_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Surveillance` FROM `Grade` ORDER BY `Titre`"), "6 0 9 1");
    }
};

ESSAI(TestTablesExamens)
#include "test_tables_examens.moc"
