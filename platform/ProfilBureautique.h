#pragma once

#include <QStringList>
#include <QUrl>

// Starts an office suite whose settings lie in this folder. The cache that it otherwise shares with all users of the machine
// belongs to whoever used an office suite first: when that was root, nobody else could start one.
inline QStringList Profil_Bureautique(const QString& dossier)
{
    const QString adresse = QUrl::fromLocalFile(dossier).toString(QUrl::FullyEncoded);
    return {"-env:UserInstallation=" + adresse, "-env:UNO_SHARED_PACKAGES_CACHE=" + adresse + "/commun"};
}
