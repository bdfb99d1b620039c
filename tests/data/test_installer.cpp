#include "tests/Banc.h"
#include "tests/Essai.h"

#include <QDir>
#include <QProcess>

#include <grp.h>
#include <sys/stat.h>
#include <unistd.h>

// The folder of a Banc stands for the build, and changes as a newer version would.
class TestInstaller : public QObject
{
    Q_OBJECT

    static int Installer(const Banc& suite, const QTemporaryDir& dossier)
    {
        const QString depuis_ici = QDir().relativeFilePath(suite.Chemin(""));   // as ./run names it
        return QProcess::execute(QCoreApplication::applicationDirPath() + "/installer", {depuis_ici, dossier.path()});
    }

private slots:
    void Garde_Ce_Que_L_Utilisateur_A_Change()
    {
        const Banc suite;
        const QTemporaryDir dossier;
        QDir(suite.Chemin("")).mkdir("Styles");
        const auto livrer = [&](const QByteArray& version) {
            for (const char* nom : {"Styles/Mien.qzv", "Styles/Livre.qzv", "Styles/Perdu.qzv", "Mirvate"})
                Fichiers::Ecrire(suite.Chemin(nom), version);
            QFile::setPermissions(suite.Chemin("Mirvate"), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
            return Installer(suite, dossier);
        };
        QCOMPARE(livrer("1"), 0);
        QVERIFY(QDir(dossier.path()).rename("Styles", "styles"));   // as another system may have written it
        for (const char* nom : {"styles/Mien.qzv", "Mirvate"})
            Fichiers::Ecrire(dossier.filePath(nom), "changé");
        QFile::remove(dossier.filePath("styles/Perdu.qzv"));
        QCOMPARE(livrer("22"), 0);
        QFile programme(dossier.filePath("Mirvate"));   // while the clock was ahead; that of the test may be behind (tests/jour)
        const QDateTime avance = std::max(QDateTime::currentDateTime(), QFileInfo(programme).lastModified()).addDays(1);
        QVERIFY(programme.open(QIODevice::ReadWrite) && programme.setFileTime(avance, QFileDevice::FileModificationTime));
        programme.close();
        QCOMPARE(livrer("33"), 0);
        const std::pair<const char*, const char*> attendus[]
            = {{"styles/Mien.qzv", "changé"}, {"styles/Livre.qzv", "33"}, {"styles/Perdu.qzv", "33"}, {"Mirvate", "33"}};
        for (const auto& [nom, contenu] : attendus)
            QCOMPARE(Fichiers::Lire(dossier.filePath(nom)), contenu);
        QVERIFY(QFileInfo(dossier.filePath("Mirvate")).isExecutable() && !QFileInfo::exists(dossier.filePath("Styles")));
    }

    void Une_Nouvelle_Ecole_Commence_Cette_Annee()
    {
        const Banc suite;
        const QTemporaryDir dossier;
        Base livre = Base::Fichier(suite.Chemin("Brox.mdb"));
        livre.Ecrire("UPDATE `Etablissement` SET `Année`=2020");
        livre.Ecrire("UPDATE `Tranche` SET `Debut`='2020-09-14', `Fin`='2021-01-30' WHERE `Ident`=1");
        Fichiers::Ecrire(dossier.filePath("Brox.mdb-journal"), "d'un emploi supprimé");
        QCOMPARE(Installer(suite, dossier), 0);
        QVERIFY(!QFile::exists(dossier.filePath("Brox.mdb-journal")));
        Base installe = Base::Fichier(dossier.filePath("Brox.mdb"));
        const int annee = QDate::currentDate().addMonths(-7).year();
        QCOMPARE(Compter(installe, QStringLiteral("Etablissement WHERE `Année`=%1").arg(annee)), 1);
        const Lignes semestre = installe.Lire("SELECT `Debut`, `Fin` FROM `Tranche` WHERE `Ident`=1");
        const QDate debut = semestre[0].Date(0);
        QVERIFY(debut.dayOfWeek() == 1 && std::abs(debut.daysTo(QDate(annee, 9, 14))) < 7);
        QCOMPARE(debut.daysTo(semestre[0].Date(1)), QDate(2020, 9, 14).daysTo(QDate(2021, 1, 30)));

        installe.Ecrire("UPDATE `Etablissement` SET `Année`=2019");   // from now on it is the school's
        QCOMPARE(Installer(suite, dossier), 0);
        QCOMPARE(Compter(installe, "Etablissement WHERE `Année`=2019"), 1);
    }

    void Complete_Les_Textes_Edites()
    {
        const Banc suite;
        const QTemporaryDir dossier;
        QCOMPARE(Installer(suite, dossier), 0);
        Base edites = Base::Fichier(dossier.filePath("Language.mdb")), livres = Base::Fichier(suite.Chemin("Language.mdb"));
        edites.Ecrire("UPDATE `Traduction` SET `English`='Lecturer' WHERE `French`='Enseignant'");
        livres.Ecrire("INSERT INTO `Traduction` (`French`, `English`) VALUES ('Inédit', 'Novel')");
        livres.Ecrire("INSERT INTO `Strings` (`Lang`, `Form`, `ControlName`, `Value`) VALUES ('English', 'Inédite', 'Label1', 'Novel')");
        for (int fois = 0; fois < 2; ++fois)
            QCOMPARE(Installer(suite, dossier), 0);
        QCOMPARE(Compter(edites, "Traduction WHERE English IN ('Lecturer', 'Novel')"), 2);
        for (const char* table : {"Traduction", "Strings", "Ressource"})
            QCOMPARE(Compter(edites, table), Compter(livres, table));

        // The others are those of the new version, also where an earlier one has noted none.
        const auto legende = [&](const char* bouton) {
            return edites.Lire("SELECT `Value` FROM `Strings` WHERE `Form`='MainFrm' AND `Lang`='French' AND `ControlName`=?", {bouton})[0]
                .Texte(0);
        };
        livres.Ecrire("UPDATE `Strings` SET `Value`='Chambres' WHERE `Form`='MainFrm' AND `Value`='Salles'");
        QCOMPARE(Installer(suite, dossier), 0);
        QCOMPARE(legende("KiFlaXP3"), "Chambres");
        QVERIFY(QFile::remove(dossier.filePath(".textes.sha256")));
        edites.Ecrire(
            "UPDATE `Strings` SET `Value`='Dido d''Etude' WHERE `Form`='MainFrm' AND `ControlName`='KiFlaXP14' AND `Lang`='French'");
        QCOMPARE(Installer(suite, dossier), 0);
        QCOMPARE(legende("KiFlaXP14"), "Plan d'Etudes");
        QCOMPARE(Compter(edites, "Traduction WHERE English IN ('Lecturer', 'Novel')"), 2);
    }

    void Deux_Postes_Installent_A_La_Fois()
    {
        const Banc suite;
        const QTemporaryDir dossier;
        QDir(suite.Chemin("")).mkdir("Manuel");
        for (int chapitre = 0; chapitre < 60; ++chapitre)
            Fichiers::Ecrire(suite.Chemin(QStringLiteral("Manuel/%1.fr.md").arg(chapitre)), "# Chapitre");
        QVERIFY(QFile::copy(suite.Chemin("Language.mdb"), dossier.filePath("Language.mdb")));
        Base edites = Base::Fichier(dossier.filePath("Language.mdb")), livres = Base::Fichier(suite.Chemin("Language.mdb"));
        edites.Ecrire("UPDATE `Strings` SET `Value`='Chambres' WHERE `Value`='Salles'");
        livres.Ecrire("INSERT INTO `Strings` (`Form`, `ControlName`) SELECT 'Inédite', rowid FROM `Strings`");
        Base::Fichier(suite.Chemin("Brox.mdb")).Ecrire("UPDATE `Etablissement` SET `Année`=2020");   // each station dates its copy
        QProcess postes[2];
        for (QProcess& poste : postes)
            poste.start(QCoreApplication::applicationDirPath() + "/installer", {suite.Chemin(""), dossier.path()});
        for (QProcess& poste : postes) {
            QVERIFY(poste.waitForFinished());
            QVERIFY2(poste.exitCode() == 0, poste.readAllStandardError());
        }
        QCOMPARE(QDir(dossier.filePath("Manuel")).count() - 2, 60);
        QCOMPARE(Compter(edites, "Strings"), Compter(livres, "Strings"));
    }

    void Chaque_Compte_Du_Groupe_Installe()
    {
        if (::geteuid() != 0)
            QSKIP("only root can play several accounts");
        const Banc suite;
        const QTemporaryDir dossier, outils;   // other accounts may not look into this machine's sources
        QDir(suite.Chemin({})).mkdir("Styles");
        const QString installer = outils.filePath("installer");
        QVERIFY(QFile::copy(QCoreApplication::applicationDirPath() + "/installer", installer));
        static constexpr gid_t bureau = 61000;
        for (const QString& chemin : {suite.Chemin({}), dossier.path(), outils.path()})
            QVERIFY(::chown(QFile::encodeName(chemin).constData(), 0, bureau) == 0
                && ::chmod(QFile::encodeName(chemin).constData(), 0775) == 0);
        for (const uid_t compte : {61001, 61002, 61001}) {
            Fichiers::Ecrire(suite.Chemin("Styles/Livre.qzv"), QByteArray::number(compte));
            QProcess poste;
            poste.setChildProcessModifier([compte] {
                ::umask(022);
                if (::setgroups(1, &bureau) != 0 || ::setgid(compte) != 0 || ::setuid(compte) != 0)
                    ::_exit(9);
            });
            poste.start(installer, {suite.Chemin({}), dossier.path()});
            QVERIFY(poste.waitForFinished());
            QCOMPARE(poste.readAllStandardError(), "");
            QCOMPARE(poste.exitCode(), 0);
            QCOMPARE(Fichiers::Lire(dossier.filePath("Styles/Livre.qzv")), QByteArray::number(compte));
        }
    }

    void Des_Textes_Abimes_N_Empechent_Pas_De_Partir()
    {
        const Banc suite;
        const QTemporaryDir dossier;
        Fichiers::Ecrire(dossier.filePath("Language.mdb"), "abîmé");
        QCOMPARE(Installer(suite, dossier), 0);
        QCOMPARE(Fichiers::Lire(dossier.filePath("Language.mdb")), "abîmé");
    }
};

ESSAI(TestInstaller)
#include "test_installer.moc"
