#pragma once

#include "platform/Base.h"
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
    Cible(Base& base, const QString& table);   // throws Erreur when there is no such table

    const QString& Nom_Table() const { return nom; }
    const std::vector<Colonne>& Colonnes() const { return colonnes; }
    bool Secret(int colonne) const;   // it holds passwords
    bool Nomme(int colonne) const;    // a record, by what other rows know it by

    // How many of the first source rows are titles: all as far as one that gives a record the name of its own column, such as "Nom".
    // `langue` has these names in all languages: the file need not speak that of the window.
    std::ptrdiff_t Titres(const Rangees& source, const Liaisons& liaisons, const Base& langue) const;
    // One text for each column. Empty source rows give none.
    Rangees Construire(const Rangees& source, const Liaisons& liaisons, bool guillemets) const;
    // The text that a column gets in place of a cell of such a row: the default, else the running number, else the cell.
    QString Retenir(int colonne, const Liaison& liaison, const QString& cellule, int Numero_Auto) const;

    Rangees Relire() const;   // the stored rows, without their passwords
    int Compter() const;

    int Code_Type_Seance(const QString& nom_court) const;   // from 1; 1 for an unknown name

private:
    QString Coder(int colonne, const QString& texte) const;

    Base& base;
    QString nom;
    std::vector<Colonne> colonnes;
    int colonne_type = -1;     // of a study plan: sources give the short name, the table keeps the number
    int colonne_duree = -1;    // … "1h30", and minutes
    int colonne_statut = -1;   // of the teachers
    QStringList Types_Seance;
};
}
