#pragma once

#include "common/tables/TableLue.h"

// The rows of one table, one of them current, as a window with a navigator edits them.
// What is typed waits until the row is left. A row that somebody else has changed meanwhile is not overwritten.
class TableLiee
{
public:
    TableLiee(Base& base, const QString& table, const QString& tri = {});   // by the column `tri`, "" for stored order

    void Relire();   // what waits is dropped; the current row stays current

    int Nombre() const { return table.Nombre() + nouvelle; }
    int Rang() const { return rang; }   // from 0; -1 in an empty list
    QString Texte(const QString& colonne) const { return rang < 0 ? QString() : Texte(rang, Indice(colonne)); }
    QStringList Textes(const QString& colonne) const;
    bool Est_Cle(const QString& colonne) const { return table.Est_Cle(Indice(colonne)); }
    int Longueur(const QString& colonne) const;                         // most characters that can be typed
    bool En_Saisie() const { return !saisie.empty(); }                  // something waits
    bool Renomme() const;                                               // what waits is a new name, which will change rows of other tables
    bool Emporte() const { return Stockee() && table.Emporte(rang); }   // so would Supprimer
    bool Stockee() const { return rang >= 0 && !nouvelle; }             // the current row; an added one is not yet
    QString Nom_Courant() const { return Stockee() ? table.Nom_De(rang) : QString(); }
    QString Nom_De(int ligne) const { return ligne < table.Nombre() ? table.Nom_De(ligne) : QString(); }
    QString Suites() const { return Stockee() ? table.Suites(rang) : QString(); }   // as for TableLue

    void Changer(const QString& colonne, const QString& texte);
    void Ecrire();           // stores what waits; an added row that nothing was typed into is dropped
    void Aller(int ligne);   // stores, then moves; a number outside the list means its nearest end
    void Ajouter();          // stores, then begins a new last row
    void Supprimer();        // the next row becomes current, or the last one

private:
    int Indice(const QString& colonne) const;
    QString Texte(int ligne, int colonne) const;
    void Modifier(const std::function<void()>& acte);
    void Oublier();

    TableLue table;
    QString tri;
    TableLue::Saisie saisie;   // typed into the current row
    bool nouvelle = false;     // the last row, the current one, is not stored yet
    int rang = -1;
};
