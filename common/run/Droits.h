#pragma once

#include "common/run/Contexte.h"

// What somebody may do, beyond what Contexte and Utilisateur tell of the timetable itself.
namespace Droits
{
// "Invité" and students only look; teachers have their wishes and marks.
bool Peut_Ecrire(const Contexte& contexte);
// Passwords are given by the administrator. Who has a local installation to himself needs no login for it.
bool Administre(const Contexte& contexte);
// Bank accounts, identity numbers, private addresses and fee rates of a teacher: for the direction, and for himself.
bool Voit_Le_Prive(const Contexte& contexte, const QString& enseignant = {});

// From now on the connection changes nothing, whatever button was forgotten, or it does again.
void Proteger(Base& base, bool oui);
// What the program itself has to write, whoever works here.
void D_Office(Base& base, const std::function<void()>& travail);
}
