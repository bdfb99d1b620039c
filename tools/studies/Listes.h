#pragma once

#include "common/school/NomsArabes.h"
#include "common/sessions/TypesSeance.h"
#include "common/tables/Domaine.h"

// What the lists of both windows offer. Each call reads the tables as they are now; names come in the order of the alphabet.
namespace Etudes
{
QStringList Noms_De(const Base& base, const QString& table);   // the column `Nom`, each once

// What a typed name leads to: its own record, or the only one that begins so, in whatever case and accents.
struct NomTape
{
    QString nom;          // stored; as it was typed when it is refused
    QString refus = {};   // why it leads to no record
};
// While there are no records of that kind, any name will do.
NomTape Completer_Nom(const Contexte& contexte, const QString& tape, const Domaine& domaine, Noms::Genre genre);

QStringList Classes_De(const Base& base, const QString& categorie);   // in stored order

// The values that suit a column of the grid. With `specialite`, only the teachers who can teach that subject.
QStringList Remplir_Liste_Edition(const Base& base, int colonne, const TypesSeance& types, const std::optional<QString>& specialite);
}
