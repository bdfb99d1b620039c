#pragma once

#include "common/run/Contexte.h"
#include "tools/import/Source.h"

#include <QSet>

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

// How the records that a column names are written, whatever a list has for them: other letters or figures, or an Arabic name. A class is
// also known without its accents and blanks, and "1re A" as "1ère A".
class NomsConnus
{
public:
    explicit NomsConnus(bool de_classes) : de_classes(de_classes) {}
    void Ajouter(const QString& lu, const QString& nom) { noms[Cle(lu)].insert(nom); }
    void Completer(const NomsConnus& autres);   // with those by which nobody is known yet

    bool Vide() const { return noms.isEmpty(); }
    QString Trouver(const QString& lu) const;   // "" when no record is called so, or two
    QString Ecrire(const QString& lu) const;    // as it is read, then

private:
    QString Cle(const QString& lu) const;

    bool de_classes;
    QHash<QString, QSet<QString>> noms;
};

// The table that is filled, and the rows as they would go into it.
class Cible
{
public:
    Cible(Contexte& contexte, const QString& table);   // throws Erreur when there is no such table

    const QString& Nom_Table() const { return nom; }
    const std::vector<Colonne>& Colonnes() const { return colonnes; }
    int Position(const QString& colonne) const;   // -1 when there is none
    int Position(const std::function<bool(const Colonne&)>& critere) const;
    bool Secret(int colonne) const;   // it holds passwords
    bool Nomme(int colonne) const;    // a record, by what other rows know it by
    // Columns that hold one of a list: what is stored, by the French word for it.
    const std::map<int, std::vector<std::pair<QString, QString>>>& Mots() const { return mots; }
    int Colonne_Type() const { return colonne_type; }   // of sessions, by number; -1 for none
    int Colonne_Duree() const { return colonne_duree; }
    // By column. Lists of an Arabic office name classes and subjects in Arabic, those of a ministry write the grades out.
    std::map<int, NomsConnus> Noms_Connus() const;

    // What a column, or the record of a table, is called: its name first, then its captions in each language.
    QStringList Legendes(const QString& nom_colonne) const;
    // One text for each column. Empty source rows give none.
    Rangees Construire(const Rangees& source, const Liaisons& liaisons, bool guillemets) const;
    // The text that a column gets in place of a cell of such a row: the default, else the running number, else the cell.
    QString Retenir(int colonne, const Liaison& liaison, const QString& cellule, int Numero_Auto) const;

    Rangees Relire() const;   // the stored rows, without their passwords
    int Compter() const;

private:
    QString Coder(int colonne, const QString& texte) const;

    Contexte& contexte;
    QString nom;
    std::vector<Colonne> colonnes;
    int colonne_type = -1;
    int colonne_duree = -1;   // of a study plan, else -1: sources give "1h30", the table keeps minutes
    std::map<int, std::vector<std::pair<QString, QString>>> mots;
};
}
