#pragma once

#include "tools/studies/Dido.h"

// New rows for the grid, derived from what the timetable file holds elsewhere. Nothing is written.
namespace Etudes
{
struct Reconstruction
{
    std::vector<Cellules> lignes;
    QStringList ecartes = {};   // hours that stand for no rhythm: "Analyse TD 12"
};

// A row for each kind of session of each module of the primary plan.
Reconstruction Depuis_Dido_Primaire(const Base& base, const Filtre& filtre);
// A row for each different session that a class has in any semester. The filter only labels the rows.
Reconstruction Depuis_Emploi(const Base& base, const QString& classe, const Filtre& filtre, const TypesSeance& types);
}
