#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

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

    // The memory of a process opens like a file, and fails at its first byte.
    void Ne_Prend_Pas_Une_Panne_Pour_Un_Fichier_Vide() { QVERIFY_THROWS_EXCEPTION(Erreur, Fichiers::Lire("/proc/self/mem")); }

    // A small text waits in a buffer, so its failure comes later than that of a large one.
    void Garde_L_Ancien_Sur_Un_Disque_Plein()
    {
        QTemporaryDir dossier;
        const QString chemin = dossier.filePath("Contenu.txt");
        Fichiers::Ecrire(chemin, "ancien");
        for (const int taille : {10, 100000}) {
            const DisquePlein plein;
            QVERIFY_THROWS_EXCEPTION(Erreur, Fichiers::Ecrire(chemin, QByteArray(taille, 'x')));
        }
        QString raison;
        try {
            const DisquePlein a_mi_chemin(30000);
            Fichiers::Ecrire(chemin, QByteArray(100000, 'x'));
        } catch (const Erreur& erreur) {
            raison = erreur.Texte();
        }
        QCOMPARE(raison, chemin + " : " + qt_error_string(EFBIG));
        QCOMPARE(Fichiers::Lire(chemin), "ancien");
        QCOMPARE(QDir(dossier.path()).entryList(QDir::Files | QDir::Hidden), {"Contenu.txt"});
    }

    // As a kill leaves them: all are written beside their places, and some have taken them.
    void Acheve_Un_Ensemble_Interrompu()
    {
        QTemporaryDir dossier;
        const auto chemin = [&](const char* nom) { return dossier.filePath(nom); };
        EcritureSure::Ecrire_Ensemble({{chemin("a"), "1"}, {chemin("b"), "1"}});
        QCOMPARE(QDir(dossier.path()).entryList(QDir::Files), QStringList({"a", "b"}));
        Fichiers::Ecrire(chemin("a"), "2");
        Fichiers::Ecrire(chemin("b.nouveau"), "2");
        Fichiers::Ecrire(chemin("a.ensemble"), "a\nb");
        EcritureSure::Achever_Ensembles(dossier.path());
        QCOMPARE(Fichiers::Lire(chemin("b")), "2");
        QCOMPARE(QDir(dossier.path()).entryList(QDir::Files), QStringList({"a", "b"}));
    }

    void Nomme_Sans_Dossier_Ni_Fin()
    {
        const std::pair<const char*, const char*> cas[] = {{"C:\\Suite\\Styles\\Pastels.mpl", "Pastels"}, {"/a/b/Pastels.mpl", "Pastels"},
            {"Charges.xlsx", "Charges."}, {"x/a.b", "x/a.b"}};
        for (const auto& [chemin, nom] : cas)
            QCOMPARE(Fichiers::Nom_Fichier(chemin), nom);
    }
};

ESSAI(TestFichiers)
#include "test_fichiers.moc"
