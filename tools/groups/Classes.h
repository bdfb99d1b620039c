#pragma once

#include "platform/Base.h"

namespace Quindor
{
struct Classe
{
    QString nom;         // as stored
    QString etiquette;   // what its rows show: the name without the category
};

// "2" for the class GC2 of the category GC, "0" for a class that is named as its category, "" for a class of another one: GC10 is none
// of GC1.
QString Suffixe_Classe(const QString& categorie, const QString& nom);

// The classes of a category, in the order of their names. One whose record names no category belongs where its name tells.
std::vector<Classe> Choisir_Classes(const Base& base, const QString& categorie);

QStringList Lire_Categories(const Base& base);
}
