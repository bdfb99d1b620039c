#include "platform/Classeur.h"
#include "platform/Fichiers.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

class TestClasseur : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { ouvert.emplace(); }   // the office starts once
    void cleanupTestCase() { ouvert.reset(); }

    void Ecrit_Et_Relit_data()
    {
        QTest::addColumn<QString>("nom");
        QTest::newRow("xls") << "l'été 100%.xls";
        QTest::newRow("xlsx") << "l'été 100%.xlsx";
    }

    void Ecrit_Et_Relit()
    {
        QFETCH(QString, nom);
        Fichiers::Ecrire(Chemin(nom), "ancien");
        {
            Classeur classeur;
            classeur.Ecrire("B2", {{"Nom", "Heures"}, {"=2+2", 12.5, 3}, {"جدول", QVariant(), "007"}});
            classeur.Colorer("B2:C2", qRgb(200, 220, 240));
            classeur.Fixer_Largeur("B1:B1", 3000);
            classeur.Enregistrer(Chemin(nom));
        }
        Classeur relu(Chemin(nom));
        QCOMPARE(relu.Lire("B2:D4"), (Classeur::Lignes{{"Nom", "Heures", QVariant()}, {"=2+2", 12.5, 3.0}, {"جدول", QVariant(), "007"}}));
        QCOMPARE(relu.Lire().size(), 4u);
        relu.Ecrire("C3", 20);   // as from a template: the file itself stays
        relu.Enregistrer(Chemin("copie.pdf"));
        QCOMPARE(Classeur(Chemin(nom)).Lire("C3"), (Classeur::Lignes{{12.5}}));
        QVERIFY(Texte_Pdf(Chemin("copie.pdf")).contains("20"));
        QCOMPARE(QDir(dossier.path()).entryList(QDir::Files | QDir::Hidden).filter("~"), QStringList());
    }

    void Lit_Un_Texte()
    {
        Fichiers::Ecrire(Chemin("Charges.txt"), "Nom\tHeures\r\n\"Ben \"\"Ali\"\"\"\t12,5\t7-\r\nÉté\t\t03/02/2026\r\n");
        QCOMPARE(Classeur::De_Texte(Chemin("Charges.txt")).Lire(),
            (Classeur::Lignes{{"Nom", "Heures", QVariant()}, {"Ben \"Ali\"", 12.5, -7.0}, {"Été", QVariant(), 46056.0}}));
        Fichiers::Ecrire(Chemin("Ancien.txt"), "\xc9t\xe9");
        QCOMPARE(Classeur::De_Texte(Chemin("Ancien.txt")).Lire(), (Classeur::Lignes{{"Été"}}));
    }

    void Refuse_Ce_Qui_Ne_Va_Pas()
    {
        QVERIFY_THROWS_EXCEPTION(Erreur, Classeur(Chemin("absent.xls")));
        Classeur classeur;
        QVERIFY(QDir().mkdir(Chemin("dossier.xls")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Enregistrer(Chemin("dossier.xls")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Enregistrer(Chemin("x.doc")));
        QVERIFY_THROWS_EXCEPTION(Erreur, classeur.Lire("pas de plage"));
    }

private:
    QString Chemin(const QString& nom) const { return dossier.path() + '/' + nom; }

    static QString Texte_Pdf(const QString& chemin)
    {
        QProcess lecteur;
        lecteur.start("pdftotext", {"-layout", chemin, "-"});
        lecteur.waitForFinished();
        return QString::fromUtf8(lecteur.readAllStandardOutput());
    }

    QTemporaryDir dossier;
    std::optional<Classeur> ouvert;
};

QTEST_GUILESS_MAIN(TestClasseur)
#include "test_classeur.moc"
