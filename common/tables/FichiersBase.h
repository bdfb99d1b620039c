#pragma once

#include "common/run/Contexte.h"
#include "common/school/Etablissement.h"

// The timetable file as a whole: open another one, new, copy, empty, back up, compact.
// A failure is an Erreur and leaves everything as it was.
namespace FichiersBase
{
// Goes over to another timetable file, notes it in the settings and makes its data folders. The login ends.
void Changer_Base(Contexte& contexte, const QString& chemin);

bool Est_Ouvert(const Base& base, const QString& chemin);   // under this name or any other
QString Sans_Extension(const QString& chemin);

// Where "Nouvel Emploi" puts the timetable of this name. A name that would leave the program folder is refused.
QString Chemin_Nouveau(const QString& nom);

// A copy of the open timetable. An existing file gets the new content, also while others have it open;
// a file that is no timetable stays as it is. The open file itself is refused. What a timetable of a program folder held is in "Backup".
void Copier_Emploi(const Base& base, const QString& chemin);

// Every act that takes or replaces many rows at once makes this safety copy first, outside of its transaction, and stops when it fails.
// One is numbered in "Backup" and stays there. The other stands beside the file, "Brox.Bak" ("Brox.Bak.Bak" while that one is open),
// and the next one replaces it. On a server there is none: the questions say so (Et_Copie, in Suppression.h).
// An act of every day has a numbered copy alone, "Brox_acte_000.mdb" …: the last 50 of these are kept.
// An act on another file than the open one leaves the ".Bak" alone, too: what is copied may come from there.
enum Acte { Rare, Courant, Ailleurs };
void Copier_Securite(const Base& base, Acte acte = Rare);

// Brings a timetable of this or a later version to the tables, columns and indexes that the suite reads, after a safety copy. Where it
// cannot be changed, or needs the whole upgrade (MiseAJour), they stand beside it for this run, and nothing can be written.
// False when nothing was missing.
bool Completer(Base& base, const Version& version);
// Lists in other languages were once stored as they came: a teacher's status gets the word of the record form.
void Accorder_Statuts(Base& base);

// Removes sessions, exams, make-ups, loads, absences, presences and lateness; reference tables stay.
void Vider_Emploi_Actuel(Base& base, bool notes = false);   // with the marks of the students
int Compter_Suites(const Base& base);                       // what goes with the sessions

// Marks, and the answer sheets of questionnaires, bear the number of a semester: next year's report cards would show them.
int Compter_Notes(const Base& base);

// The first free name "Backup/Brox_000.mdb" … "_998.mdb"; the last one when all are taken.
QString Nom_Backup(const QString& chemin);
QString Backup_Base(const Base& base);   // gives the file made
QString Compacter_Base(Base& base);      // gives the backup made before

// The timetable of which this file is a safety copy, a ".Bak" beside it or one of the folder "Backup"; "" for any other file.
QString Original_De(const QString& copie);
// Brings that timetable back to the state of its copy. What it held until now is kept: gives the backup made of it, if there was any.
QString Retablir(const QString& copie);
}
