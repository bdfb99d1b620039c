#include "platform/FichierBase.h"

#include "platform/DossierPartage.h"
#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "platform/PiloteFichier.h"

#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>

#include <sys/stat.h>
#include <unistd.h>

namespace
{
void Etablir(const QString& chemin, const std::function<void(const QString&)>& faire)
{
    const QString provisoire = chemin + ".part";
    const auto ranger = [&] {
        QFile::remove(provisoire);
        QFile::remove(provisoire + "-journal");
    };
    ranger();
    const auto finir = qScopeGuard(ranger);
    try {
        faire(provisoire);
    } catch (const ErreurBase& erreur) {
        throw ErreurBase(erreur.cause, erreur.objet, erreur.Texte().replace(provisoire, chemin));
    } catch (const Erreur& erreur) {
        throw Erreur(erreur.Texte().replace(provisoire, chemin));
    }
    FichierBase::Placer(provisoire, chemin);
}
}

void FichierBase::Garder_Droits(const Base& base, const QString& copie)
{
    struct stat modele
    {
    };
    const bool meme_groupe = ::stat(QFile::encodeName(base.Chemin()).constData(), &modele) == 0
        && ::chown(QFile::encodeName(copie).constData(), uid_t(-1), modele.st_gid) == 0;
    QFile::Permissions droits = QFile::permissions(base.Chemin()) | QFile::WriteOwner;
    if (!meme_groupe && !(droits & QFile::ReadOther))
        droits &= ~(QFile::ReadGroup | QFile::WriteGroup);
    QFile::setPermissions(copie, droits);
}

void FichierBase::Creer(const QString& chemin, const std::function<void(Base&)>& remplir)
{
    if (QFileInfo::exists(chemin))
        throw Erreur(QStringLiteral("Le fichier existe déjà : %1").arg(chemin));
    Etablir(chemin, [&](const QString& provisoire) {
        Fichiers::Ecrire(provisoire, {});
        Base base = Base::Fichier(provisoire);
        base.Ecrire("PRAGMA journal_mode=MEMORY");
        base.Ecrire(QStringLiteral("PRAGMA page_size=%1").arg(PiloteFichier::taille_page));
        remplir(base);
    });
}

void FichierBase::Placer(const QString& provisoire, const QString& chemin)
{
    // The journal of a program that was killed belongs to the file that gives way. It would be played back into the new one.
    if (QFile journal(chemin + "-journal"); journal.exists() && !journal.remove())
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, journal.errorString()));
    EcritureSure::Mettre_En_Place(provisoire, chemin);
}

void FichierBase::Remplacer(const Base& base, const QString& chemin)
{
    Etablir(chemin, [&](const QString& provisoire) {
        Fichiers::Ecrire(provisoire, {});
        base.Copier_Vers(provisoire);
        Garder_Droits(base, provisoire);
    });
}

void FichierBase::Extraire(Base& base, const QString& chemin)
{
    Etablir(chemin, [&](const QString& provisoire) {
        base.Ecrire(QStringLiteral("PRAGMA page_size=%1").arg(PiloteFichier::taille_page));
        base.Ecrire("VACUUM INTO ?", {provisoire});
        Garder_Droits(base, provisoire);
    });
}

void FichierBase::Partager(Base& base)
{
    const QString chemin = base.Chemin();
    const DossierPartage::Montage montage = DossierPartage::Situer(chemin);
    if (!montage.sans_verrous.isEmpty())
        throw DossierPartage::Refus(chemin, montage.sans_verrous);
    // A station believes for a while that there is no journal, where it has seen none. So there is one before any station works.
    if (!montage.reseau || QFileInfo(chemin + "-journal").size() > 0 || !QFileInfo(chemin).isWritable())
        return;
    try {
        base.Transaction([&] { base.Ecrire("PRAGMA user_version=" + base.Lire("PRAGMA user_version")[0].Texte(0)); });
    } catch (const ErreurBase&) {   // the server lets this station only look, or the disk is full: nothing is written either
    }
}
