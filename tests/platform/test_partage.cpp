// The timetable file between several stations. This program stands in for a server that refuses an exclusive lock where its own
// shared one lies: it puts itself between SQLite and the system. Started as "poste FILE" it is another station, as "poste FILE ACCOUNT"
// one with an account of its own, as "ouvre" one that starts, as "copie FILE" one that makes safety copies, as "meurt FILE" one that dies.

#include "common/tables/FichiersBase.h"
#include "platform/AttenteBase.h"
#include "platform/DossierPartage.h"
#include "platform/FichierBase.h"
#include "tests/Banc.h"

#include <QDir>
#include <QProcess>
#include <QTest>

#include <cstdarg>
#include <cstring>
#include <fcntl.h>
#include <grp.h>
#include <set>
#include <sqlite3.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace
{
bool severe = false;
int refus = 0;
std::set<int> partages;   // descriptors that hold a shared lock

int Verrou_Severe(int fichier, int commande, void* objet)
{
    auto* verrou = static_cast<struct flock*>(objet);
    const bool pose = severe && commande == F_SETLK;
    if (pose && verrou->l_type == F_WRLCK && verrou->l_len > 1 && partages.contains(fichier))
        return ++refus, errno = EACCES, -1;
    const int fait = int(::syscall(SYS_fcntl, fichier, commande, objet));
    if (pose && fait == 0 && verrou->l_len != 1)
        verrou->l_type == F_RDLCK ? void(partages.insert(fichier)) : void(partages.erase(fichier));
    return fait;
}

// As for somebody who may not write to any file.
int Ouvrir_En_Lecture(const char* chemin, int options, int droits)
{
    return (options & O_ACCMODE) == O_RDONLY ? ::open(chemin, options, droits) : (errno = EACCES, -1);
}

int Enregistrer(const QString& fichier)
{
    return Base::Fichier(fichier).Ecrire("INSERT INTO `Salle` (`Nom`) SELECT 'S' || count(*) FROM `Salle`") - 1;
}

// As offices have them: everybody belongs to the office's group, but first of all to one of his own.
constexpr gid_t bureau = 61000;
bool Devenir(uid_t compte)
{
    return ::setgroups(1, &bureau) == 0 && ::setgid(compte) == 0 && ::setuid(compte) == 0;
}

// The usual patience is over before its turn comes.
int Demarrer()
{
    const int usuelle = std::exchange(AttenteBase::patience, 100);
    Contexte contexte;
    contexte.Installation_Locale = true;
    contexte.Ouvrir_Base("MonBrox");
    AttenteBase::patience = usuelle;
    return Enregistrer(contexte.base.Chemin()) + contexte.base.Ecrire("UPDATE `Panier` SET `Nom`='A' WHERE `Ident`=1") - 1;
}

int Copier(const QString& fichier)
{
    const Base base = Base::Fichier(fichier);
    for (int n = 0; n < 10; ++n)
        FichiersBase::Copier_Securite(base, n % 2 ? FichiersBase::Courant : FichiersBase::Ailleurs);
    return 0;
}

// What a station leaves behind that dies in the middle of a save, when a part of it is already in the file.
[[noreturn]] void Mourir(const QString& fichier)
{
    Base base = Base::Fichier(fichier);
    base.Lire("PRAGMA cache_size=5");
    base.Transaction([&] {
        base.Ecrire("UPDATE `Essai` SET `n`=-1, `t`=`t` || 'y'");
        ::_exit(0);
    });
    std::abort();
}
}

extern "C" int fcntl64(int fichier, int commande, ...)
{
    va_list suite;
    va_start(suite, commande);
    void* objet = va_arg(suite, void*);
    va_end(suite);
    return Verrou_Severe(fichier, commande, objet);
}

extern "C" int fcntl(int fichier, int commande, ...)
{
    va_list suite;
    va_start(suite, commande);
    void* objet = va_arg(suite, void*);
    va_end(suite);
    return Verrou_Severe(fichier, commande, objet);
}

class TestPartage : public QObject
{
    Q_OBJECT

private slots:
    void Enregistre_Sur_Un_Serveur_Severe()
    {
        Banc banc;
        severe = true;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        severe = false;
        QVERIFY(refus > 0);
        QCOMPARE(Compter(Base("DSN=MonBrox"), "`Salle`"), 1);
    }

    void Chaque_Compte_Du_Groupe_Enregistre()
    {
        if (::geteuid() != 0)
            QSKIP("only root can play several accounts");
        const Banc banc;
        const QString fichier = banc.Chemin("Brox.mdb"), journal = fichier + "-journal";
        const auto partager = [](const QString& chemin, mode_t droits) {
            return ::chown(QFile::encodeName(chemin).constData(), 0, bureau) == 0
                && ::chmod(QFile::encodeName(chemin).constData(), droits) == 0;
        };
        QVERIFY(partager(banc.Chemin({}), 0775) && partager(fichier, 0664));
        QFile::remove(journal);
        const auto enregistrer = [&](uid_t compte) {
            QProcess poste;
            poste.start(QCoreApplication::applicationFilePath(), {"poste", fichier, QString::number(compte)});
            return poste.waitForFinished() && poste.exitCode() == 0 ? QString() : QString::fromUtf8(poste.readAllStandardError());
        };
        for (const uid_t compte : {61001, 61002, 61003, 61001})
            QCOMPARE(enregistrer(compte), "");
        QCOMPARE(Compter(Base::Fichier(fichier), "`Salle`"), 4);

        // One that a server has left to its maker alone.
        const auto reserver = [&] { return ::chown(QFile::encodeName(journal).constData(), 61001, 61001) == 0; };
        QVERIFY(reserver());
        QCOMPARE(enregistrer(61002), "");
        QVERIFY(reserver() && partager(banc.Chemin({}), 0755));
        QVERIFY(enregistrer(61002).contains("Brox.mdb-journal : Vous n'avez pas le droit d'écrire ici."));

        // The copy of a timetable that is for the direction only is for nobody else.
        constexpr gid_t direction = 61009;
        QVERIFY(partager(banc.Chemin({}), 0775) && partager(fichier, 0660));
        QVERIFY(::chown(QFile::encodeName(fichier).constData(), 0, direction) == 0);
        FichierBase::Remplacer(Base::Fichier(fichier), banc.Chemin("Copie.mdb"));
        QCOMPARE(QFileInfo(banc.Chemin("Copie.mdb")).groupId(), direction);
    }

    // Who finds a file that lacks something brings it up to date.
    void Apres_Une_Mise_A_Jour_Tous_Entrent()
    {
        const Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("DROP TABLE `Panier`");
        base.Ecrire("BEGIN EXCLUSIVE");
        QProcess postes[3];
        for (QProcess& poste : postes)
            poste.start(QCoreApplication::applicationFilePath(), {"ouvre"});
        QTest::qWait(1500);
        base.Ecrire("COMMIT");
        for (QProcess& poste : postes)
            QVERIFY2(poste.waitForFinished() && poste.exitCode() == 0, poste.readAllStandardError());
        QCOMPARE(Compter(base, "`Salle`"), 3);
        QVERIFY(!Base::Fichier(banc.Chemin("Brox.Bak")).Table_Existe("Panier"));   // as it was before
        QCOMPARE(QDir(banc.Chemin({})).entryList({"Brox.Bak.*"}), QStringList());
    }

    void Chaque_Poste_Garde_Ses_Copies()
    {
        const Banc banc;
        QProcess postes[4];
        for (QProcess& poste : postes)
            poste.start(QCoreApplication::applicationFilePath(), {"copie", banc.Chemin("Brox.mdb")});
        for (QProcess& poste : postes)
            QVERIFY2(poste.waitForFinished() && poste.exitCode() == 0, poste.readAllStandardError());
        const QFileInfoList copies = QDir(banc.Chemin("Backup")).entryInfoList({"*.mdb"});
        QCOMPARE(copies.size(), 40);
        for (const QFileInfo& copie : copies)
            QVERIFY(Base::Fichier(copie.filePath()).Table_Existe("Etablissement"));
    }

    // The reads of an act keep others from writing for a moment only, and what they write is seen at once.
    void Une_Lecture_N_Arrete_Personne()
    {
        Banc banc;
        const Base base("DSN=MonBrox");
        for (int n = 1; n <= 3; ++n) {
            const Empreinte avant = base.Marque({"Salle"});
            QCOMPARE(Compter(base, "`Salle`"), n - 1);
            QCOMPARE(QProcess::execute(QCoreApplication::applicationFilePath(), {"poste", base.Chemin()}), 0);
            QVERIFY(!(base.Marque({"Salle"}) == avant));
            QCOMPARE(Compter(base, "`Salle`"), n);
        }
    }

    // Pages are read ahead; with a small cache some are written, and read again, before the transaction ends.
    void Lit_Ce_Qui_Vient_D_Etre_Ecrit()
    {
        Banc banc;
        Base bases[] = {Base("DSN=MonBrox"), Base("DSN=MonBrox")};
        bases[0].Ecrire("CREATE TABLE `Essai` (`n` INTEGER, `t` TEXT)");
        bases[0].Ecrire_Tout("INSERT INTO `Essai` VALUES (0, ?)", std::vector<QVariantList>(32, {QString(4000, 'x')}));
        for (const Base& base : bases)
            base.Lire("PRAGMA cache_size=5");
        const auto lu = [](const Base& base) { return base.Lire("SELECT min(`n`) || ' ' || max(`n`) FROM `Essai`")[0].Texte(0); };
        for (int n = 1; n <= 10; ++n) {
            Base &ici = bases[n % 2], &autre = bases[1 - n % 2];
            const QString voulu = QStringLiteral("%1 %1").arg(n);
            ici.Transaction([&] {
                lu(ici);
                ici.Ecrire("UPDATE `Essai` SET `n`=-1");
                QCOMPARE(lu(ici), "-1 -1");
                ici.Ecrire("UPDATE `Essai` SET `n`=?", {n});
                QCOMPARE(lu(ici), voulu);
            });
            QCOMPARE(lu(autre), voulu);
            QCOMPARE(lu(ici), voulu);
        }
    }

    // An older timetable is read through such tables (Schema::Suppleer).
    void Une_Table_De_Travail_Survit_Au_Lien()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("CREATE TEMPORARY TABLE `Salle` (`Nom` TEXT, `Etage` INT)");
        base.Ecrire_Tout("INSERT INTO `Salle` VALUES (?, 2)", std::vector<QVariantList>(500, {QString(100, 'x')}));
        base.Ecrire("PRAGMA query_only=1");
        const int sourd = ::open("/dev/null", O_WRONLY);
        for (const QFileInfo& ouvert : QDir("/proc/self/fd").entryInfoList(QDir::Files | QDir::System))
            if (ouvert.symLinkTarget() == base.Chemin())
                ::dup2(sourd, ouvert.fileName().toInt());
        ::close(sourd);
        QVERIFY_EXCEPTION_THROWN(Compter(base, "`Enseignant`"), ErreurBase);
        QCOMPARE(Compter(base, "`Salle` WHERE `Etage`=2"), 500);
        QVERIFY_EXCEPTION_THROWN(base.Ecrire("DELETE FROM `Salle`"), ErreurBase);
    }

    void Une_Moitie_N_Est_Lue_Par_Personne()
    {
        Banc banc;
        const QString fichier = banc.Chemin("Brox.mdb");
        {
            Base base("DSN=MonBrox");
            base.Ecrire("CREATE TABLE `Essai` (`n` INTEGER, `t` TEXT)");
            base.Ecrire_Tout("INSERT INTO `Essai` VALUES (0, ?)", std::vector<QVariantList>(64, {QString(4000, 'x')}));
        }
        const QByteArray avant = Fichiers::Lire(fichier);
        QCOMPARE(QProcess::execute(QCoreApplication::applicationFilePath(), {"meurt", fichier}), 0);
        QVERIFY(Fichiers::Lire(fichier) != avant);

        sqlite3_vfs* systeme = sqlite3_vfs_find("unix");
        systeme->xSetSystemCall(systeme, "open", reinterpret_cast<sqlite3_syscall_ptr>(&Ouvrir_En_Lecture));
        QString dit;
        try {
            Base::Fichier(fichier);
        } catch (const Erreur& erreur) {
            dit = erreur.Texte();
        }
        systeme->xSetSystemCall(systeme, "open", nullptr);
        QVERIFY2(dit.contains("inachevé"), qUtf8Printable(dit));
        QCOMPARE(Compter(Base::Fichier(fichier), "`Essai` WHERE `n`=0 AND length(`t`)=4000"), 64);
    }

    void Reconnait_Un_Dossier_Sans_Verrous_data()
    {
        QTest::addColumn<QString>("montage");
        QTest::addColumn<QString>("sans_verrous");
        QTest::addColumn<bool>("reseau");
        QTest::newRow("disk") << "ext4 /dev/sda1 rw,nolock"
                              << "" << false;
        QTest::newRow("smb") << "cifs //s/partage rw,vers=3.1.1,cache=strict"
                             << "" << true;
        QTest::newRow("smb without locks") << "cifs //s/partage rw,nobrl,cache=strict"
                                           << "nobrl" << true;
        QTest::newRow("nfs") << "nfs4 s:/partage rw,hard,local_lock=none"
                             << "" << true;
        QTest::newRow("nfs without locks") << "nfs s:/partage rw,nolock,local_lock=all"
                                           << "local_lock=all" << true;
        QTest::newRow("own disk, encrypted") << "fuse.gocryptfs /home/x rw,user_id=0"
                                             << "" << false;
        QTest::newRow("file manager") << "fuse.gvfsd-fuse gvfsd-fuse rw,user_id=0"
                                      << "gvfsd-fuse" << true;
        QTest::newRow("ssh") << "fuse.sshfs s:/partage rw,user_id=0"
                             << "sshfs" << true;
    }

    void Reconnait_Un_Dossier_Sans_Verrous()
    {
        QFETCH(const QString, montage);
        const QString montages
            = "22 1 8:1 / / rw shared:1 - ext4 /dev/sda2 rw\n36 22 0:45 / /mnt/x rw,relatime shared:2 - " + montage + '\n';
        const DossierPartage::Montage lu = DossierPartage::Lire_Montage(montages, "0:45");
        QTEST(lu.sans_verrous, "sans_verrous");
        QTEST(lu.reseau, "reseau");
    }
};

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    try {
        if (argc >= 3 && !std::strcmp(argv[1], "poste"))
            return argc == 3 || Devenir(uid_t(std::atoi(argv[3]))) ? Enregistrer(argv[2]) : 1;
        if (argc == 2 && !std::strcmp(argv[1], "ouvre"))
            return Demarrer();
        if (argc == 3 && !std::strcmp(argv[1], "copie"))
            return Copier(argv[2]);
    } catch (const Erreur& erreur) {
        std::fputs(erreur.what(), stderr);
        return 1;
    }
    if (argc == 3 && !std::strcmp(argv[1], "meurt"))
        Mourir(argv[2]);
    TestPartage essai;
    return QTest::qExec(&essai, argc, argv);
}
#include "test_partage.moc"
