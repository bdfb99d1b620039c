#pragma once

#include "common/school/NomsArabes.h"
#include "common/sessions/TypesSeance.h"

// What the lists of both windows offer. Each call reads the tables as they are now; names come in the order of the alphabet.
namespace Etudes
{
QStringList Noms_De(const Base& base, const QString& table);          // the column `Nom`, each once
QStringList Classes_De(const Base& base, const QString& categorie);   // in stored order

// The values that suit a column of the grid. With `specialite`, only the teachers who can teach that subject.
QStringList Remplir_Liste_Edition(const Base& base, int colonne, const TypesSeance& types, const std::optional<QString>& specialite);
}
