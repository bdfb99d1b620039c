#pragma once

#include "common/run/Contexte.h"

// To whom the program writes, and what goes with each message.
namespace Ostrevy
{
struct Destinataire
{
    QString nom, adresse, departement;   // the code of it
};

std::vector<Destinataire> Lire_Enseignants(const Base& base);
QStringList Noms_De(const std::vector<Destinataire>& enseignants);

// The folder of the teachers' weekly timetables, from the setting Chemin7.
QString Trouver_Dossier_Enseignants(const QString& chemin7);
// The file that the main program has saved there for this teacher, "" when there is none. `tous`: the names of all teachers.
QString Emploi_De(const QString& enseignant, const QStringList& tous, const QString& dossier);

// Tells when that file was printed, if the teacher's week has changed since; "" otherwise. One from before the files told of what they
// were made has its date once the timetable was stored later.
QString Age_Emploi(Contexte& contexte, const QString& enseignant, const QString& fichier);

// The paths of a list parted by ";". A name may hold that sign itself.
QStringList Pieces_Jointes(const QString& liste);
}
