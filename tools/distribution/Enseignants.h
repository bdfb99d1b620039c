#pragma once

#include "tools/distribution/Colonnes.h"

// The teachers down both grids, and the lists of names that are pasted over them.
namespace Distribution
{
struct Enseignant : Intitule
{
    int ident = 0;
    QString specialite, grade;
    QStringList matieres = {};   // those that his record names besides
};
std::vector<Enseignant> Lire_Enseignants(const Base& base);   // all, in the order of the alphabet

// Those of the rows of a grid.
template <typename Rangee>
std::vector<Enseignant> Enseignants_De(const std::vector<Rangee>& rangees)
{
    std::vector<Enseignant> enseignants;
    std::ranges::transform(rangees, std::back_inserter(enseignants), &Rangee::enseignant);
    return enseignants;
}

// A pasted text with a name on each line. Only a line that ends counts: a word that happens to lie on the clipboard is no list.
struct NomsColles
{
    explicit NomsColles(const QString& texte);

    QStringList noms;        // one for each line; "" where it holds no name
    QStringList remarques;   // on the lines that were not taken as they stand

    bool Vide() const { return noms.count(QString()) == noms.size(); }
};

struct Renommage
{
    int ligne = 0;   // of the text, from 1
    Enseignant enseignant;
    QString nom;
};
// The teachers who would get another name if the lines were written over these rows.
std::vector<Renommage> Renommages(const QStringList& noms, const std::vector<Enseignant>& rangees);
// Name and Arabic name, in every table of the suite; all or none. An Erreur tells the line.
void Renommer(Base& base, const std::vector<Renommage>& renommages);
// These teachers get the subject as their speciality; those who do not exist are made.
void Nommer_Specialistes(Base& base, const QStringList& noms, const QString& matiere);
}
