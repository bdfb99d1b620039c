#include "platform/EcritureSure.h"

#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>
#include <QSet>
#include <QUuid>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
void Renommer(const QString& provisoire, const QString& chemin)
{
    if (std::rename(QFile::encodeName(provisoire).constData(), QFile::encodeName(chemin).constData()) != 0)
        throw EcritureSure::Echec(chemin, errno);
}

const QString fin_brouillon = QStringLiteral(".nouveau"), fin_ensemble = QStringLiteral(".ensemble");

// A program that starts meanwhile may have been quicker.
void Placer_Brouillon(const QString& chemin)
{
    try {
        Renommer(chemin + fin_brouillon, chemin);
    } catch (const Erreur&) {
        if (QFileInfo::exists(chemin + fin_brouillon) || !QFileInfo::exists(chemin))
            throw;
    }
}
}

Erreur EcritureSure::Echec(const QString& chemin, int code)
{
    const auto raison = [&] {
        switch (code) {
        case ENOSPC:
        case EDQUOT: return Traduit("Le disque est plein : rien n'a été enregistré.");
        case EACCES:
        case EPERM:
        case EROFS: return Traduit("Vous n'avez pas le droit d'écrire ici.");
        case ENOENT: return Traduit("Ce dossier n'existe pas.");
        default: return qt_error_string(code);
        }
    };
    return Erreur(QStringLiteral("%1 : %2").arg(chemin, raison()));
}

// A network folder tells only now that it is full. Some cannot be asked at all.
bool EcritureSure::Retenir(int fichier)
{
    return ::fsync(fichier) == 0 || errno == EINVAL || errno == ENOTSUP;
}

void EcritureSure::Mettre_En_Place(const QString& provisoire, const QString& chemin)
{
    const auto ranger = qScopeGuard([&] { QFile::remove(provisoire); });
    QFile fichier(provisoire);
    if (!fichier.open(QIODevice::ReadOnly) || !Retenir(fichier.handle()))
        throw Echec(chemin, errno);
    fichier.close();
    Renommer(provisoire, chemin);
    Retenir_Dossier(chemin);
}

void EcritureSure::Remplacer(const QString& chemin, const QByteArray& contenu)
{
    const QString provisoire = chemin + '.' + QUuid::createUuid().toString(QUuid::Id128) + ".part";
    Fichiers::Ecrire(provisoire, contenu);
    Mettre_En_Place(provisoire, chemin);
}

bool EcritureSure::Faire_Dossier(const QString& chemin)
{
    const QString dessus = QFileInfo(chemin).path();
    if (QFileInfo(chemin).isDir())
        return true;
    if (dessus == chemin || !Faire_Dossier(dessus))
        return false;
    struct stat modele
    {
    };
    const QByteArray fait = QFile::encodeName(chemin);
    if (!QDir().mkdir(chemin))
        return QFileInfo(chemin).isDir();   // another station has been quicker
    if (::stat(QFile::encodeName(dessus).constData(), &modele) == 0 && ::chown(fait.constData(), uid_t(-1), modele.st_gid) == 0)
        ::chmod(fait.constData(), modele.st_mode & 07777);
    return true;
}

void EcritureSure::Partager(int fichier, const QString& chemin)
{
    struct stat ancien
    {
    }, dossier{}, nouveau{};
    const bool remplace = ::stat(QFile::encodeName(chemin).constData(), &ancien) == 0;
    if (::fstat(fichier, &nouveau) != 0 || ::stat(QFile::encodeName(QFileInfo(chemin).path()).constData(), &dossier) != 0)
        return;
    if (::fchown(fichier, uid_t(-1), remplace ? ancien.st_gid : dossier.st_gid) == 0 && !remplace && (nouveau.st_mode & S_IRGRP))
        ::fchmod(fichier, (nouveau.st_mode & 07777) | (dossier.st_mode & S_IWGRP));
}

// Every file is written beside its place. Then a list of them says that they are whole, and they take their places.
void EcritureSure::Ecrire_Ensemble(const std::map<QString, QByteArray>& fichiers)
{
    auto ranger = qScopeGuard([&] {
        for (const auto& [chemin, contenu] : fichiers)
            QFile::remove(chemin + fin_brouillon);
    });
    QStringList noms;
    for (const auto& [chemin, contenu] : fichiers) {
        if (const QFileInfo ancien(chemin); ancien.exists() && (ancien.isDir() || !ancien.isWritable()))
            throw Echec(chemin, EACCES);
        try {
            Fichiers::Ecrire(chemin + fin_brouillon, contenu);
        } catch (const Erreur& erreur) {
            throw Erreur(erreur.Texte().remove(fin_brouillon));
        }
        noms << QFileInfo(chemin).fileName();
    }
    const QString liste = fichiers.begin()->first + fin_ensemble;
    Fichiers::Ecrire(liste, noms.join('\n').toUtf8());
    ranger.dismiss();
    for (const auto& [chemin, contenu] : fichiers)
        Placer_Brouillon(chemin);
    Retenir_Dossier(liste);
    QFile::remove(liste);
}

void EcritureSure::Achever_Ensembles(const QString& dossier)
{
    for (const QString& nom : QDir(dossier).entryList({'*' + fin_ensemble}, QDir::Files)) {
        const QString liste = dossier + '/' + nom;
        try {
            for (const QString& fichier : QString::fromUtf8(Fichiers::Lire(liste)).split('\n', Qt::SkipEmptyParts))
                if (const QString place = dossier + '/' + QFileInfo(fichier).fileName(); QFileInfo::exists(place + fin_brouillon))
                    Placer_Brouillon(place);
            Retenir_Dossier(liste);
            QFile::remove(liste);
        } catch (const Erreur&) {   // left to somebody who may write here
        }
    }
}

void EcritureSure::Retenir_Dossier(const QString& chemin)
{
    static thread_local QSet<QString> retenus;
    QString nom = QFileInfo(chemin).absolutePath();
    // A folder that was made for the file is itself a name in the one above it.
    for (bool peut_etre_neuf = true; peut_etre_neuf; nom = QFileInfo(nom).absolutePath()) {
        peut_etre_neuf = !retenus.contains(nom) && !QDir(nom).isRoot();
        const int dossier = ::open(QFile::encodeName(nom).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (dossier < 0)
            continue;
        ::fsync(dossier);
        ::close(dossier);
        retenus << nom;
    }
}
