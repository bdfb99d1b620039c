#pragma once

#include "platform/Base.h"

// Classes are named after their category: "1GE" has "1GE01", "1GE02" …
namespace Classes
{
// What a class takes over from its category.
struct Categorie
{
    QString Departement, Chaire, Annee;
};
std::optional<Categorie> Lire_Categorie(const Base& base, const QString& nom);

// The name after those of the stored classes of a category; names in use are passed over.
QString Nom_Suivant(const Base& base, const QString& categorie);
}
