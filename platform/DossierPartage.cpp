#include "platform/DossierPartage.h"

#include "platform/Traduction.h"

#include <QFile>
#include <QStringList>

#include <sqlite3.h>

#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <unistd.h>

namespace
{
// The kinds of mounts behind which other stations may work, by the system or by a helper ("fuse."), and whether they pass on locks.
struct Systeme
{
    const char* genre;
    bool verrous = true;
};
constexpr Systeme systemes_reseau[]
    = {{"nfs"}, {"nfs4"}, {"cifs"}, {"smb"}, {"smb3"}, {"smbfs"}, {"afs"}, {"9p"}, {"ceph"}, {"ceph-fuse"}, {"glusterfs"}, {"lustre"},
        {"sshfs", false}, {"davfs", false}, {"rclone", false}, {"smbnetfs", false}, {"gvfsd-fuse", false}, {"kio-fuse", false}};

// The bytes that SQLite locks: shared to read, exclusively to write into the file.
constexpr off_t debut_partage = 0x40000002, longueur_partage = 510;

// The system's own calls, or what a measurement has put in their place.
int (*verrouiller)(int, int, ...) = nullptr;
ssize_t (*lire)(int, void*, size_t, off_t) = nullptr;
int (*ouvrir)(const char*, int, int) = nullptr;

// A server that several stations write to is asked for each page by itself. So pages that are read near each other come several at a
// time. They are good for as long as the shared lock that they were read under, which keeps everybody from writing.
class Avance
{
public:
    // Before a lock changes. Of the two bytes that stand before the shared ones, the near one says only that somebody will write, and the
    // other one is given back by whoever begins to read.
    void Finir(int fichier, const struct flock& verrou)
    {
        const off_t rang = debut_partage - verrou.l_start;
        if (verrou.l_len == 1 && (rang == 1 || (rang == 2 && verrou.l_type == F_UNLCK)))
            return;
        const std::lock_guard seul(garde);
        if (verrou.l_type == F_UNLCK)   // another connection may have read under this lock
            proteges.clear();
        else
            proteges.erase(fichier);
    }

    void Commencer(int fichier)
    {
        const std::lock_guard seul(garde);
        proteges[fichier] = {};
    }

    ssize_t Lire(int fichier, void* octets, size_t taille, off_t place)
    {
        const std::lock_guard seul(garde);
        const off_t debut = place - place % taille_bloc;
        const auto protege = proteges.find(fichier);
        if (protege == proteges.end())
            return lire(fichier, octets, taille, place);
        Lecture& lecture = protege->second;
        const bool proche = std::abs(place - std::exchange(lecture.dernier, place)) <= voisinage;
        if (place + off_t(taille) > debut + taille_bloc)
            return lire(fichier, octets, taille, place);
        auto bloc = lecture.blocs.find(debut);
        if (bloc == lecture.blocs.end()) {
            if (!proche && ++lecture.seules <= patience)
                return lire(fichier, octets, taille, place);
            if (lecture.blocs.size() >= blocs_gardes)
                lecture.blocs.clear();
            bloc = lecture.blocs.emplace(debut, Bloc{std::make_unique_for_overwrite<char[]>(taille_bloc), 0}).first;
            bloc->second.longueur = lire(fichier, bloc->second.octets.get(), taille_bloc, debut);
        }
        if (place + off_t(taille) > debut + bloc->second.longueur)   // the end of the file, or a failure
            return lire(fichier, octets, taille, place);
        std::memcpy(octets, bloc->second.octets.get() + (place - debut), taille);
        return ssize_t(taille);
    }

private:
    static constexpr off_t taille_bloc = 131072, voisinage = 8 * taille_bloc;
    static constexpr size_t blocs_gardes = 256;
    static constexpr int patience = 16;   // whoever reads more pages here and there reads a scattered table

    struct Bloc
    {
        std::unique_ptr<char[]> octets;
        ssize_t longueur;
    };
    struct Lecture
    {
        std::map<off_t, Bloc> blocs;
        off_t dernier = -2 * voisinage;
        int seules = 0;
    };

    std::mutex garde;
    std::map<int, Lecture> proteges;   // the files that were locked for reading, until any lock is given back
};

Avance avance;

ssize_t Lire(int fichier, void* octets, size_t taille, off_t place)
{
    return avance.Lire(fichier, octets, taille, place);
}

// Some servers refuse the exclusive lock wherever any lock lies, one's own included. So it is asked for once more when the shared
// one has been given back. Nobody slips in: whoever gets that far holds the byte that keeps newcomers out.
int Verrouiller(int fichier, int commande, ...)
{
    va_list suite;
    va_start(suite, commande);
    void* objet = va_arg(suite, void*);
    va_end(suite);
    if (commande == F_SETLK)
        avance.Finir(fichier, *static_cast<struct flock*>(objet));
    const int fait = verrouiller(fichier, commande, objet);
    if (const auto* verrou = static_cast<struct flock*>(objet);
        fait == 0 && commande == F_SETLK && verrou->l_type == F_RDLCK && verrou->l_start == debut_partage)
        avance.Commencer(fichier);
    if (fait != 0 && errno == ENOLCK)
        errno = EIO;   // else SQLite would wait for another station
    if (fait == 0 || commande != F_SETLK || (errno != EACCES && errno != EAGAIN))
        return fait;
    auto* exclusif = static_cast<struct flock*>(objet);
    if (exclusif->l_type != F_WRLCK || exclusif->l_start != debut_partage || exclusif->l_len != longueur_partage)
        return fait;
    struct flock partage = *exclusif;
    partage.l_type = F_UNLCK;
    verrouiller(fichier, F_SETLK, &partage);
    if (verrouiller(fichier, F_SETLK, exclusif) == 0)
        return 0;
    const int raison = errno;
    partage.l_type = F_RDLCK;
    verrouiller(fichier, F_SETLK, &partage);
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
    for (ssize_t lus; (lus = lire(fichier, suite, sizeof suite, etat->st_size)) > 0;)
        etat->st_size += lus;
    return fait;
}

// Whoever may write the file must be able to write its journal, which outlives a save. SQLite gives it the owner and the group of the
// file, but only as root; others can give theirs to a group that they belong to.
uid_t Passer_Pour_Root()
{
    return 0;
}

int Ceder(int fichier, uid_t proprietaire, gid_t groupe)
{
    return ::fchown(fichier, ::geteuid() == 0 ? proprietaire : uid_t(-1), groupe);
}

// Some servers leave a journal to its maker alone. Who begins one has locked the file, so that nobody needs the old one: a new one takes
// its place. The name is there all the while: a station that misses it once goes on believing that there is no journal.
int Ouvrir(const char* chemin, int options, int droits)
{
    const int fichier = ouvrir(chemin, options, droits);
    if (fichier >= 0 || errno != EACCES || !(options & O_CREAT) || !std::string_view(chemin).ends_with("-journal"))
        return fichier;
    const std::string provisoire = chemin + std::to_string(::getpid());
    const int nouveau = ouvrir(provisoire.c_str(), options, droits);
    if (nouveau >= 0 && std::rename(provisoire.c_str(), chemin) == 0)
        return nouveau;
    if (nouveau >= 0)
        ::close(nouveau);
    ::unlink(provisoire.c_str());
    errno = EACCES;
    return -1;
}
}

void DossierPartage::Preparer()
{
    static const int fait = [] {
        sqlite3_vfs* systeme = sqlite3_vfs_find("unix");
        verrouiller = reinterpret_cast<decltype(verrouiller)>(systeme->xGetSystemCall(systeme, "fcntl"));
        // It reads with one of the two, as it was built; the other one is not there.
        const char* const lecture = systeme->xGetSystemCall(systeme, "pread64") ? "pread64" : "pread";
        lire = reinterpret_cast<decltype(lire)>(systeme->xGetSystemCall(systeme, lecture));
        systeme->xSetSystemCall(systeme, "fcntl", reinterpret_cast<sqlite3_syscall_ptr>(&Verrouiller));
        systeme->xSetSystemCall(systeme, lecture, reinterpret_cast<sqlite3_syscall_ptr>(&Lire));
        ouvrir = reinterpret_cast<decltype(ouvrir)>(systeme->xGetSystemCall(systeme, "open"));
        systeme->xSetSystemCall(systeme, "open", reinterpret_cast<sqlite3_syscall_ptr>(&Ouvrir));
        systeme->xSetSystemCall(systeme, "geteuid", reinterpret_cast<sqlite3_syscall_ptr>(&Passer_Pour_Root));
        systeme->xSetSystemCall(systeme, "fchown", reinterpret_cast<sqlite3_syscall_ptr>(&Ceder));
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
    for (const QString& ligne : montages.split('\n')) {
        if (ligne.section(' ', 2, 2) != appareil)
            continue;
        const QString suite = ligne.section(QStringLiteral(" - "), 1), genre = suite.section(' ', 0, 0).remove(QStringLiteral("fuse."));
        const auto systeme = std::ranges::find_if(systemes_reseau, [&](const Systeme& s) { return genre == QLatin1String(s.genre); });
        if (systeme == std::end(systemes_reseau))
            return {};
        Montage montage{.reseau = true, .sans_verrous = systeme->verrous ? QString() : genre};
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
