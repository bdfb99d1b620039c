#include "common/run/Cles.h"
#include "tests/Banc.h"

#include <QProcess>
#include <QTest>

class TestReglages : public QObject
{
    Q_OBJECT

private slots:
    void Garde_Les_Valeurs()
    {
        Banc banc;
        Reglages reglages;
        reglages.Ecrire(u"Settings", u"Présence_Réelle", "ligne\nsuivante\\n");
        reglages.Ecrire(u"Choix", u"Serré", "");
        QCOMPARE(Reglages().Lire(u"settings", u"PRÉSENCE_réelle"), "ligne\nsuivante\\n");
        QCOMPARE(Reglages().Lire(u"Choix", u"Serré", "absent"), "");
        QCOMPARE(reglages.Lire(Cles::Seance_Typique), 90);
        reglages.Ecrire(u"Settings", u"Seance_Typique", "beaucoup");
        QCOMPARE(reglages.Lire(Cles::Seance_Typique), 90);
        reglages.Ecrire(Cles::Office2007, false);
        QVERIFY(!reglages.Lire(Cles::Office2007));
        reglages.Effacer_Tout();
        QVERIFY(reglages.Lire(Cles::Office2007));
    }

    // Two programs write in turns: neither loses the other's values, both see them at once.
    void Se_Partage_Entre_Programmes()
    {
        if (qEnvironmentVariableIsSet("AUTRE_PROGRAMME")) {
            Reglages reglages;
            for (int i = 0; i < 50; ++i)
                reglages.Ecrire(u"Settings", QString("Autre%1").arg(i), QString::number(i));
            return;
        }
        Banc banc;
        qputenv("AUTRE_PROGRAMME", "1");
        QProcess autre;
        autre.start(QCoreApplication::applicationFilePath(), {"Se_Partage_Entre_Programmes"});
        qunsetenv("AUTRE_PROGRAMME");
        Reglages reglages;
        for (int i = 0; i < 50; ++i)
            reglages.Ecrire(u"Settings", QString("Mien%1").arg(i), QString::number(i));
        QVERIFY(autre.waitForFinished());
        for (int i = 0; i < 50; ++i) {
            QCOMPARE(reglages.Lire(u"Settings", QString("Autre%1").arg(i)), QString::number(i));
            QCOMPARE(reglages.Lire(u"Settings", QString("Mien%1").arg(i)), QString::number(i));
        }
    }

    void Ne_Montre_Pas_Les_Secrets()
    {
        Banc banc;
        constexpr Cles::Texte secret{u"Secret", u""};
        Reglages reglages;
        reglages.Ecrire_Secret(secret, "sésame");
        QCOMPARE(Reglages().Lire_Secret(secret), "sésame");
        QVERIFY(!Reglages().Lire(secret).contains("same"));
    }
};

QTEST_GUILESS_MAIN(TestReglages)
#include "test_reglages.moc"
