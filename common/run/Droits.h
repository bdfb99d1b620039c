#pragma once

#include "common/run/Contexte.h"

// What somebody may do, beyond what Contexte and Utilisateur tell of the timetable itself.
namespace Droits
{
// "Invité" and students only look; teachers have their wishes and marks.
bool Peut_Ecrire(const Contexte& contexte);
// Before something leaves or is replaced that no connection protects. Erreur tells a guest so.
void Exiger_Ecriture(const Contexte& contexte);
// Letter templates and other files of the program folder belong to all: on a network its own timetable tells who may change them.
bool Change_Le_Dossier(const Contexte& contexte);
void Exiger_Le_Dossier(const Contexte& contexte);
// Passwords are given by the administrator. Who has a local installation to himself needs no login for it.
bool Administre(const Contexte& contexte);
// The loads and fees of all teachers: for the direction, after a login even where none is asked for.
bool Voit_Les_Charges(const Contexte& contexte);
// Bank accounts, identity numbers, private addresses and fee rates of a teacher: for the direction, and for himself.
bool Voit_Le_Prive(const Contexte& contexte, const QString& enseignant = {});
// Students' identity numbers and addresses, which tell namesakes apart: for all of the staff.
bool Voit_Les_Etudiants(const Contexte& contexte);
// What is private of either, as the tables call it.
extern const QStringList colonnes_privees;
// Whether a whole table may be read, with all that is private in it.
bool Voit_La_Table(const Contexte& contexte, const QString& table);

// From now on the connection changes nothing, whatever button was forgotten, or it does again.
void Proteger(Base& base, bool oui);
// Changes a table of people, unless no administrator who can log in would remain: the next one to come would choose his password.
void Garder_Un_Administrateur(Base& base, const QString& table, const std::function<void()>& travail);
// What the program itself has to write, whoever works here.
void D_Office(Base& base, const std::function<void()>& travail);
}
