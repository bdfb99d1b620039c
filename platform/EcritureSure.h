#pragma once

#include "platform/Erreur.h"

#include <QByteArray>

#include <map>

// How a file that was called written outlives a kill and a power cut. Fichiers::Ecrire goes this way; here is what others need of it.
namespace EcritureSure
{
// A whole file takes the place of another one. Throws Erreur, and then removes it.
void Mettre_En_Place(const QString& provisoire, const QString& chemin);

// The same with this content, also where the old file belongs to another account: the folder alone must be open to us.
void Remplacer(const QString& chemin, const QByteArray& contenu);

// A folder, with those above it that are missing. Whoever may write the one in which it is made may write it, and the files that come
// there: other accounts of the same office go on with them. False where there is none.
bool Faire_Dossier(const QString& chemin);
// The same for a file that is being written, before it takes its place; one that stands there keeps its group.
void Partager(int fichier, const QString& chemin);

// Several files of one folder, all or none. What a kill interrupts is finished by Achever_Ensembles, which every start calls.
void Ecrire_Ensemble(const std::map<QString, QByteArray>& fichiers);
void Achever_Ensembles(const QString& dossier);

// The disk keeps what was written into an open file, and the names of the folder in which a file lies. Network folders that cannot be
// asked are forgiven; false means that the file is not whole.
bool Retenir(int fichier);
void Retenir_Dossier(const QString& chemin);

// A failure of the system (errno), in words for the user.
Erreur Echec(const QString& chemin, int code);
}
