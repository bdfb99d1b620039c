#include "common/run/Cles.h"
#include "tests/Banc.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"

#include <QDir>
#include <QProcess>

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

    // As a power cut leaves a file whose content was never written.
    void Recommence_Apres_Un_Degat()
    {
        const Banc banc;
        Reglages reglages;
        reglages.Ecrire(Cles::Seance_Typique, 60);
        QVERIFY(!Reglages::Ecarter_Abimes());
        const QString fichier = qEnvironmentVariable("MIRVATE_REGLAGES") + "/Kestrav.ini";
        for (const int zeros : {0, 500}) {
            Fichiers::Ecrire(fichier, QByteArray(zeros, '\0'));
            QVERIFY(Reglages::Ecarter_Abimes());
            QCOMPARE(reglages.Lire(Cles::Seance_Typique), 90);
            QCOMPARE(QFileInfo(fichier + ".old").size(), zeros);
        }
    }

    // What belongs together is stored together: others see none of it before, and a failure leaves none.
    void Enregistre_Un_Ensemble()
    {
        const Banc banc;
        Reglages reglages;
        for (const bool echoue : {true, false}) {
            const auto ecrire = [&] {
                reglages.Ecrire(Cles::Seance_Typique, 60);
                reglages.Ecrire(u"Settings", u"Autre", "x");
                QCOMPARE(reglages.Lire(Cles::Seance_Typique), 60);
                QCOMPARE(Reglages().Lire(Cles::Seance_Typique), 90);
                if (echoue)
                    throw Erreur("panne");
            };
            if (echoue)
                QVERIFY_THROWS_EXCEPTION(Erreur, reglages.Ecrire_Ensemble(ecrire));
            else
                reglages.Ecrire_Ensemble(ecrire);
            QCOMPARE(reglages.Lire(Cles::Seance_Typique), echoue ? 90 : 60);
            QCOMPARE(Reglages().Lire(u"Settings", u"Autre"), echoue ? "" : "x");
        }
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
        autre.start(QCoreApplication::arguments().first(), {"Se_Partage_Entre_Programmes"});
        qunsetenv("AUTRE_PROGRAMME");
        Reglages reglages;
        for (int i = 0; i < 50; ++i)
            reglages.Ecrire(u"Settings", QString("Mien%1").arg(i), QString::number(i));
        QVERIFY(autre.waitForFinished());
        QCOMPARE(autre.exitCode(), 0);
        for (int i = 0; i < 50; ++i) {
            QCOMPARE(reglages.Lire(u"Settings", QString("Autre%1").arg(i)), QString::number(i));
            QCOMPARE(reglages.Lire(u"Settings", QString("Mien%1").arg(i)), QString::number(i));
        }
    }

    void Survit_Au_Disque_Plein()
    {
        Banc banc;
        constexpr Cles::Texte secret{u"Secret", u""};
        Reglages reglages;
        reglages.Ecrire(u"Settings", u"Long", QString(600, 'x'));
        {
            const DisquePlein plein(300);   // room for the lock, not for the settings
            QVERIFY_THROWS_EXCEPTION(Erreur, reglages.Ecrire(Cles::Seance_Typique, 60));
            QCOMPARE(reglages.Lire(Cles::Seance_Typique), 90);
        }
        {
            const DisquePlein plein;
            reglages.Ecrire(u"Settings", u"Long", QString(600, 'x'));   // stands there already
            QVERIFY_THROWS_EXCEPTION(Erreur, reglages.Ecrire_Secret(secret, "sésame"));
        }
        reglages.Ecrire(Cles::Seance_Typique, 60);
        Fichiers::Ecrire(banc.Chemin("reglages/secret.key"), "");
        reglages.Ecrire_Secret(secret, "sésame");
        QCOMPARE(Reglages().Lire(u"Settings", u"Long").size(), 600);
        QCOMPARE(Reglages().Lire(Cles::Seance_Typique), 60);
        QCOMPARE(Reglages().Lire_Secret(secret), "sésame");
        QVERIFY(!(QFile::permissions(banc.Chemin("reglages/secret.key")) & (QFile::ReadGroup | QFile::ReadOther)));
    }

    void Suit_Le_Dossier_Du_Programme()
    {
        const QTemporaryDir maison;
        const auto travailler = [&](const QString& foyer, const QString& dossier) {
            QDir().mkpath(maison.filePath(foyer + '/' + dossier));
            qputenv("HOME", maison.filePath(foyer).toUtf8());
            qputenv("MIRVATE_DOSSIER", maison.filePath(foyer + '/' + dossier).toUtf8());
        };
        const auto retablir = qScopeGuard([foyer = qgetenv("HOME")] { qputenv("HOME", foyer); });
        qunsetenv("MIRVATE_REGLAGES");
        qunsetenv("XDG_CONFIG_HOME");
        travailler("amel", "Mirvate");
        Sources::Definir("MonBrox", Fichiers::Chemin("Brox.mdb"));
        Sources::Definir("MonAutre", "/partage/Autre.mdb");
        travailler("amel", "essai");
        QCOMPARE(Sources::Fichier("MonBrox"), "");

        QVERIFY(QDir(maison.path()).rename("amel", "sami"));
        travailler("sami", "Mirvate");
        QCOMPARE(Sources::Fichier("MonBrox"), maison.filePath("sami/Mirvate/Brox.mdb"));
        QCOMPARE(Sources::Fichier("MonAutre"), "/partage/Autre.mdb");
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

ESSAI(TestReglages)
#include "test_reglages.moc"
