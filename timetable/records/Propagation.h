#pragma once

#include "platform/Base.h"

// Rows name teachers, subjects, rooms, classes and categories by their names. This carries a new name, or the end of one,
// into every table that holds it. Run it in the transaction that writes the record itself.
namespace Propagation
{
enum Genre { Aucun, Enseignant, Matiere, Salle, Classe, Categorie };

// Names count letter by letter, case included. Tables and columns that an older file lacks are passed over.
void Propager_Nom(Base& base, Genre genre, const QString& ancien, const QString& nouveau);

// A class takes its sessions with it, a teacher his assignments and specialities; other names are blanked where they stand.
void Supprimer_Cascade(Base& base, Genre genre, const QString& nom);
}
