#pragma once

#include "platform/Fichiers.h"
#include "platform/Outil.h"
#include "tests/Pdf.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

#include <csignal>
#include <sys/prctl.h>

// A print service of a test's own. It has no queue to begin with; its queues are stopped, so that jobs stay to be looked at.
class Imprimerie
{
public:
    Imprimerie()
    {
        // As root the service works under another account, which must get into the folder.
        QFile::setPermissions(dossier.path(), QFile::Permissions(0x7755));
        const QByteArray ici = dossier.path().toUtf8();
        Fichiers::Ecrire(dossier.filePath("cupsd.conf"),
            "Listen " + ici + "/prise\nBrowsing No\nDefaultAuthType None\nDirtyCleanInterval 0\n"
                + "<Policy default>\n<Limit All>\nOrder deny,allow\n</Limit>\n</Policy>\n");
        QByteArray lieux = "FileDevice Yes\nServerRoot " + ici + '\n';
        for (const QByteArray lieu : {"RequestRoot", "StateDir", "CacheDir", "TempDir"}) {
            QDir(dossier.path()).mkdir(lieu);
            lieux += lieu + ' ' + ici + '/' + lieu + '\n';
        }
        for (const QByteArray journal : {"AccessLog", "ErrorLog", "PageLog", "Printcap"})
            lieux += journal + ' ' + ici + '/' + journal + '\n';
        Fichiers::Ecrire(dossier.filePath("cups-files.conf"), lieux);
        service.setChildProcessModifier([] { ::prctl(PR_SET_PDEATHSIG, SIGKILL); });
        service.start("/usr/sbin/cupsd", {"-f", "-c", dossier.filePath("cupsd.conf"), "-s", dossier.filePath("cups-files.conf")});
        if (!QTest::qWaitFor([&] { return QFile::exists(dossier.filePath("prise")); }, 30'000))
            throw Erreur(QStringLiteral("cupsd does not start: ") + service.readAllStandardError());
        qputenv("CUPS_SERVER", ici + "/prise");
    }
    ~Imprimerie()
    {
        service.kill();
        service.waitForFinished();
    }

    void Ajouter(const QString& nom, bool par_defaut = false) const
    {
        Lancer_Outil("/usr/sbin/lpadmin", {"-p", nom, "-v", "file:///dev/null"});
        Lancer_Outil("/usr/sbin/cupsaccept", {nom});
        if (par_defaut)
            Lancer_Outil("/usr/sbin/lpadmin", {"-d", nom});
    }
    void Refuser(const QString& nom) const { Lancer_Outil("/usr/sbin/cupsreject", {nom}); }

    int Travaux(const QString& nom) const { return int(Lancer_Outil("lpstat", {"-o", nom}).count('\n')); }
    // Jobs count from 1, over all queues.
    QByteArray Document(int travail) const { return Fichiers::Lire(dossier.filePath(QString::asprintf("RequestRoot/d%05d-001", travail))); }
    QString Texte(int travail) const { return Lire_Pdf(Document(travail)); }
    bool A_Pour_Titre(int travail, const QString& titre) const
    {
        const QString fiche = dossier.filePath(QString::asprintf("RequestRoot/c%05d", travail));
        return QTest::qWaitFor([&] { return QFile::exists(fiche) && Fichiers::Lire(fiche).contains(titre.toUtf8()); }, 10'000);
    }

private:
    QTemporaryDir dossier;
    QProcess service;
};
