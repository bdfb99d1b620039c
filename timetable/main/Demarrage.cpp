#include "timetable/main/Demarrage.h"

#include "platform/Fichiers.h"

#include <QFileInfo>
#include <QStorageInfo>

namespace
{
const QString source_langue = QStringLiteral("MaLangue");
const QString source_emplois = QStringLiteral("MonBrox");

constexpr const char* systemes_reseau[] = {"nfs", "nfs4", "cifs", "smb3", "smbfs", "fuse.sshfs", "fuse.davfs", "afs", "9p"};
}

bool Demarrage::Installation_Locale(const Commande& commande, const QString& dossier_programme)
{
    const QByteArray systeme = QStorageInfo(dossier_programme).fileSystemType();
    const bool partage = std::any_of(std::begin(systemes_reseau), std::end(systemes_reseau), [&](const char* s) { return systeme == s; });
    return !commande.Net && !partage;
}

bool Demarrage::Definir_Sources(const Commande& commande, Reglages& reglages)
{
    const QString emplois = Fichiers::Chemin("Brox.mdb");
    if ((commande.Setup || !reglages.Lire(Cles::Setup)) && QFileInfo(emplois).isFile()) {
        Sources::Definir(source_emplois, emplois);
        reglages.Ecrire(Cles::Base, source_emplois);
        reglages.Ecrire(Cles::Setup, true);
        reglages.Ecrire(Cles::Path, emplois);
    }
    const QString langue = Fichiers::Trouver("Language.mdb");
    if (langue.isEmpty())
        return false;
    Sources::Definir(source_langue, langue);
    reglages.Ecrire(Cles::LangueBase, source_langue);
    return true;
}
