#pragma once

#include "common/run/Contexte.h"
#include "common/tables/Domaine.h"
#include "tools/import/Source.h"

namespace Import
{
// What feeds one column of the table.
struct Liaison
{
    static constexpr int Automatique = 99;   // as a source: the running number

    int source = 0;        // field of the source row, from 1; 0 for none
    QString defaut = {};   // takes the place of the source in every row

    static int Numero(const QString& tape);   // the source that a typed text names
};
using Liaisons = std::vector<Liaison>;   // one for each column

// The table that is filled, and the rows as they would go into it.
class Cible
{
public:
    Cible(Contexte& contexte, const QString& table);   // throws Erreur when there is no such table

    const QString& Nom_Table() const { return nom; }
    const std::vector<Colonne>& Colonnes() const { return colonnes; }
    int Position(const QString& colonne) const;   // -1 when there is none
    int Position(const std::function<bool(const Colonne&)>& critere) const;
    bool Nomme(int colonne) const;   // a record, by what other rows know it by
    const Domaine& Domaine_De(int colonne) const;
    void Relire_Domaines() { domaines.clear(); }        // somebody may have made the classes that a list names
    int Colonne_Type() const { return colonne_type; }   // of sessions, by number; -1 for none
    QString Depart(int colonne) const;                  // what a new record begins with where the list says nothing
    int Colonne_Duree() const { return colonne_duree; }
    // What a column, or the record of a table, is called: its name first, then its captions in each language.
    QStringList Legendes(const QString& nom_colonne) const;
    // One text for each column. Empty source rows give none.
    Rangees Construire(const Rangees& source, const Liaisons& liaisons, bool guillemets) const;
    // The text that a column gets for a cell of such a row: the default, else the running number, else what the cell stands for.
    QString Retenir(int colonne, const Liaison& liaison, const QString& cellule, int Numero_Auto) const;

    QString Coder(int colonne, const QString& texte) const;   // as it is stored, or as it is read

    Rangees Relire() const;   // the stored rows, without their passwords
    int Compter() const;

private:
    Contexte& contexte;
    QString nom;
    std::vector<Colonne> colonnes;
    int colonne_type = -1;
    int colonne_duree = -1;                    // of a study plan, else -1: sources give "1h30", the table keeps minutes
    mutable std::map<int, Domaine> domaines;   // of those that were asked for
};
}
