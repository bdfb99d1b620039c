#pragma once

#include "platform/Base.h"

#include <set>
#include <span>

namespace Distribution
{
// The name by which rows know a record, and the one for the Arabic interface.
struct Intitule
{
    QString nom, nom_arabe = {};

    const QString& Montre(bool arabe) const { return arabe && !nom_arabe.isEmpty() ? nom_arabe : nom; }
};
// As the window shows it.
const QString& Montre_Ici(const Intitule& intitule);

// Of the classes or the subjects: each name once, in the order of the alphabet.
std::vector<Intitule> Lire_Intitules(const Base& base, const QString& table);
// An Erreur when one of these is no longer in the table: the main program renames and deletes while the grids are open.
void Exiger_Noms(const Base& base, const QString& table, const QStringList& noms);

using Marques = std::set<int>;   // the marked columns of a row

// The classes or subjects across a grid. A stored row may name others too: they are not seen, and are never lost.
class Colonnes
{
public:
    Colonnes() = default;
    explicit Colonnes(std::vector<Intitule> intitules);

    int Nombre() const { return int(intitules.size()); }
    const Intitule& operator[](int colonne) const { return intitules.at(size_t(colonne)); }
    int Trouver(const QString& nom) const { return rangs.value(Base::Plier(nom.trimmed()), -1); }
    QStringList Titres(bool arabe) const;
    QStringList Noms(const Marques& marques) const;

    Marques Marquees(std::span<const QString> places) const;
    // These places get the names of theirs that have no column, then the marked columns. False when there are more than they take.
    bool Ranger(std::span<QString> places, const Marques& marques) const;

private:
    std::vector<Intitule> intitules;
    QHash<QString, int> rangs;   // by folded name
};
}
