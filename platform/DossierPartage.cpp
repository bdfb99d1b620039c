#include "platform/DossierPartage.h"

#include "platform/Traduction.h"

#include <QFile>
#include <QStringList>

#include <sqlite3.h>

#include <cerrno>
#include <cstdarg>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <unistd.h>

namespace
{
// The bytes that SQLite locks: shared to read, exclusively to write into the file.
constexpr off_t debut_partage = 0x40000002, longueur_partage = 510;

// Some servers refuse the exclusive lock wherever any lock lies, one's own included. So it is asked for once more when the shared
// one has been given back. Nobody slips in: whoever gets that far holds the byte that keeps newcomers out.
int Verrouiller(int fichier, int commande, ...)
{
    va_list suite;
    va_start(suite, commande);
    void* objet = va_arg(suite, void*);
    va_end(suite);
    const int fait = ::fcntl(fichier, commande, objet);
    if (fait != 0 && errno == ENOLCK)
        errno = EIO;   // else SQLite would wait for another station
    if (fait == 0 || commande != F_SETLK || (errno != EACCES && errno != EAGAIN))
        return fait;
    auto* exclusif = static_cast<struct flock*>(objet);
    if (exclusif->l_type != F_WRLCK || exclusif->l_start != debut_partage || exclusif->l_len != longueur_partage)
        return fait;
    struct flock partage = *exclusif;
    partage.l_type = F_UNLCK;
    ::fcntl(fichier, F_SETLK, &partage);
    if (::fcntl(fichier, F_SETLK, exclusif) == 0)
        return 0;
    const int raison = errno;
    partage.l_type = F_RDLCK;
    ::fcntl(fichier, F_SETLK, &partage);
    errno = raison;
    return -1;
}

// What can be read behind the end that was told belongs to the file: another station has just let it grow.
int Mesurer(int fichier, struct stat* etat)
{
    const int fait = ::fstat(fichier, etat);
    if (fait != 0 || !S_ISREG(etat->st_mode))
        return fait;
    char suite[65536];
    for (ssize_t lus; (lus = ::pread(fichier, suite, sizeof suite, etat->st_size)) > 0;)
        etat->st_size += lus;
    return fait;
}
}

void DossierPartage::Preparer()
{
    static const int fait = [] {
        sqlite3_vfs* systeme = sqlite3_vfs_find("unix");
        systeme->xSetSystemCall(systeme, "fcntl", reinterpret_cast<sqlite3_syscall_ptr>(&Verrouiller));
        return systeme->xSetSystemCall(systeme, "fstat", reinterpret_cast<sqlite3_syscall_ptr>(&Mesurer));
    }();
    Q_UNUSED(fait);
}

DossierPartage::Montage DossierPartage::Situer(const QString& chemin)
{
    struct stat etat
    {
    };
    QFile montages(QStringLiteral("/proc/self/mountinfo"));
    if (::stat(QFile::encodeName(chemin).constData(), &etat) != 0 || !montages.open(QIODevice::ReadOnly))
        return {};
    return Lire_Montage(
        QString::fromLocal8Bit(montages.readAll()), QStringLiteral("%1:%2").arg(major(etat.st_dev)).arg(minor(etat.st_dev)));
}

// A line: number, parent, device, root, place, options, any number of fields, "-", kind, source, options of the kind.
DossierPartage::Montage DossierPartage::Lire_Montage(const QString& montages, const QString& appareil)
{
    static const QStringList options_sans = {"nobrl", "nolock", "local_lock=all", "local_lock=posix"};
    static const QStringList genres_sans = {"fuse.sshfs", "fuse.gvfsd-fuse"};
    for (const QString& ligne : montages.split('\n')) {
        if (ligne.section(' ', 2, 2) != appareil)
            continue;
        const QString suite = ligne.section(QStringLiteral(" - "), 1), genre = suite.section(' ', 0, 0);
        Montage montage;
        for (const char* reseau : {"nfs", "cifs", "smb", "fuse"})
            montage.reseau |= genre.startsWith(QLatin1String(reseau));
        if (!montage.reseau)
            return {};
        if (genres_sans.contains(genre))
            montage.sans_verrous = genre.section('.', 1);
        for (const QString& option : suite.section(' ', 2).split(','))
            if (options_sans.contains(option))
                montage.sans_verrous = option;
        return montage;
    }
    return {};
}

Erreur DossierPartage::Refus(const QString& chemin, const QString& sans_verrous)
{
    return Erreur(chemin + " : "
        + Traduit("Ce dossier du réseau ne transmet pas les verrous (%1) : deux postes y abîmeraient l'emploi.").arg(sans_verrous) + '\n'
        + Traduit("L'administrateur doit le monter autrement, comme le dit le manuel."));
}
