#include "platform/Fichiers.h"

#include <QFile>
#include <QTemporaryDir>
#include <QTest>

class TestFichiers : public QObject
{
    Q_OBJECT

private slots:
    void Sait_Qui_Est_Occupe()
    {
        QTemporaryDir dossier;
        const QString chemin = dossier.filePath("Emploi.pdf");
        QVERIFY(Fichiers::Occupe(chemin));
        Fichiers::Ecrire(chemin, "x");
        QVERIFY(!Fichiers::Occupe(chemin));
        QFile lecteur(chemin);
        QVERIFY(lecteur.open(QIODevice::ReadOnly));
        QVERIFY(Fichiers::Occupe(chemin));
        lecteur.close();
        QVERIFY(!Fichiers::Occupe(chemin));
        QVERIFY(Fichiers::Existe(dossier.path()) && !Fichiers::Existe(""));
    }

    void Nomme_Sans_Dossier_Ni_Fin()
    {
        const std::pair<const char*, const char*> cas[] = {{"C:\\Suite\\Styles\\Pastels.mpl", "Pastels"}, {"/a/b/Pastels.mpl", "Pastels"},
            {"Charges.xlsx", "Charges."}, {"x/a.b", "x/a.b"}};
        for (const auto& [chemin, nom] : cas)
            QCOMPARE(Fichiers::Nom_Fichier(chemin), nom);
    }
};

QTEST_GUILESS_MAIN(TestFichiers)
#include "test_fichiers.moc"
