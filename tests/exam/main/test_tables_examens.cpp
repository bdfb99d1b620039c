#include "exam/main/TablesExamens.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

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
    void Des_Quotas_Qui_Ne_S_Ecrivent_Pas_N_Arretent_Rien()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("UPDATE `Grade` SET `Surveillance`=NULL");
        base.Ecrire("CREATE TEMP TRIGGER panne BEFORE UPDATE ON `Grade` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        QVERIFY_THROWS_NO_EXCEPTION(Vodura::Mettre_A_Jour_Examen(base));
    }

    void Les_Examens_Recoivent_Le_Numero_De_Leur_Place()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `EXAMEN` (`Classe`, `Seance`, `Tranche`) VALUES ('A', 'Mardi4', 1), ('A', 'Dimanche1', 1), "
                    "('A', 'Lundi10', 1), ('A', 'Jamais2', 1), ('A', NULL, 1)");
        Vodura::Mettre_A_Jour_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Jour` || '/' || `TypeS3B` FROM `EXAMEN` ORDER BY rowid"), "2/24 7/71 0/0 0/2 0/0");

        // The day is put right at every start, the session number only where there is none.
        base.Ecrire("UPDATE `EXAMEN` SET `Jour`=5, `TypeS3B`=99 WHERE `Seance`='Mardi4'");
        Vodura::Mettre_A_Jour_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Jour` || '/' || `TypeS3B` FROM `EXAMEN` WHERE `Seance`='Mardi4'"), "2/99");
    }

    // One that has a quota keeps it, and its place in the list.
    void Chaque_Grade_A_Un_Quota()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("DELETE FROM `Grade`");
        for (char titre = 'S'; titre >= 'A'; --titre)
            base.Ecrire("INSERT INTO `Grade` (`Titre`, `ChargeH`, `Surveillance`) VALUES (?, 18, ?)",
                {QString(titre), titre == 'B' ? QVariant(0) : QVariant()});
        Vodura::Mettre_A_Jour_Examen(base);
        QCOMPARE(Valeurs(base, "SELECT `Surveillance` FROM `Grade` ORDER BY `Titre`"), "10 0 6 4 4 10 4 4 4 6 4 4 4 4 12 6 12 6 9");
    }
};

ESSAI(TestTablesExamens)
#include "test_tables_examens.moc"
