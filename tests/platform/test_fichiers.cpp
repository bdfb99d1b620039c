#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <grp.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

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

    // What one account of the office prints, the next one prints again.
    void Chaque_Compte_Du_Groupe_Continue()
    {
        if (::geteuid() != 0)
            QSKIP("only root can play several accounts");
        static constexpr gid_t bureau = 61000, direction = 61009;
        const QTemporaryDir dossier;
        const QByteArray commun = QFile::encodeName(dossier.path());
        QVERIFY(::chown(commun.constData(), 0, bureau) == 0 && ::chmod(commun.constData(), 0775) == 0);
        const QString chemin = dossier.filePath("Data/P1/GL1 A.pdf"), reserve = dossier.filePath("Reserve.txt");
        Fichiers::Ecrire(reserve, "1");
        QVERIFY(::chown(QFile::encodeName(reserve).constData(), 0, direction) == 0
            && ::chmod(QFile::encodeName(reserve).constData(), 0640) == 0);
        for (const uid_t compte : {61001, 61002, 61001}) {
            const pid_t poste = ::fork();
            if (poste == 0) {
                ::umask(022);
                if (::setgroups(1, &bureau) != 0 || ::setgid(compte) != 0 || ::setuid(compte) != 0)
                    ::_exit(9);
                try {
                    EcritureSure::Faire_Dossier(dossier.filePath("Data/P1"));
                    Fichiers::Ecrire(chemin, QByteArray::number(compte));
                } catch (const Erreur&) {
                    ::_exit(1);
                }
                ::_exit(0);
            }
            int etat = 1;
            QVERIFY(::waitpid(poste, &etat, 0) == poste);
            QCOMPARE(etat, 0);
            QCOMPARE(Fichiers::Lire(chemin), QByteArray::number(compte));
        }
        Fichiers::Ecrire(reserve, "2");   // stays with those for whom it was
        struct stat etat
        {
        };
        QVERIFY(::stat(QFile::encodeName(reserve).constData(), &etat) == 0);
        QCOMPARE(etat.st_gid, direction);
        QCOMPARE(etat.st_mode & 0777, 0640U);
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
