#pragma once

#include "platform/Base.h"

// The file of a database as a whole. What makes a new one makes it beside its place and moves it there when it is whole.
namespace FichierBase
{
// A new file with what `remplir` writes. An existing one is refused.
void Creer(const QString& chemin, const std::function<void(Base&)>& remplir);
// A copy that takes the place of whatever stood there: nobody may have that open (else see Base::Copier_Vers).
void Remplacer(const Base& base, const QString& chemin);
// The last step of it: the whole file that stands beside takes that place.
void Placer(const QString& provisoire, const QString& chemin);
void Extraire(Base& base, const QString& chemin);   // such a copy, and compact
// The copy of a timetable that is open to some only is not open to all.
void Garder_Droits(const Base& base, const QString& copie);

// Before several stations work in this file. Throws where they would not notice each other.
void Partager(Base& base);
}
