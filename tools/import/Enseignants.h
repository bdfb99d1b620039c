#pragma once

#include "tools/import/Cible.h"

// By what names lists know teachers: a session has nothing but the name of the record.
namespace Import
{
// "Mme Zidi Mona" is Zidi Mona, and a lady, where a list names most of them so. Who is stored with his title keeps it in his name.
void Separer_Les_Civilites(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons);

// Gives teachers of one family name the beginning of their first names: "Ben Ali M." is told from "Ben Ali S." everywhere. Who is stored
// keeps his name. Says who gets a new one.
QStringList Distinguer_Les_Homonymes(const Base& base, const Cible& cible, Rangees& rangees);

// Who would get a second record: a list has "Zidi Mona", whose record says Zidi and, apart, Mona.
QStringList Sous_Un_Autre_Nom(const Base& base, const Cible& cible, const Rangees& rangees);
}
