#pragma once

#include <QStringList>

// What the duplicator does to files. A failure is an Erreur; like a kill, it leaves the destination as it was.
// `mot_de_passe` is that of the destination's administrator, where its users would be replaced (Exportation::Exige_Connexion).
namespace Veriruruv
{
inline const QStringList utilisateurs{QStringLiteral("Privileges")};

QStringList Tables_De(const QString& fichier);   // by what the user calls them, then those of the database engine
bool Meme_Fichier(const QString& a, const QString& b);

void Transferer(const QString& source, const QString& destination, const QString& table, const QString& mot_de_passe = {});

// The source stays as it is. A destination that is in use, or is no database, is refused.
void Compacter(const QString& source, const QString& destination, const QString& mot_de_passe = {});
}
