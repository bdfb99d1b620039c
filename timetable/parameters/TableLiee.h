#pragma once

#include "platform/Base.h"

// The rows of one table, one of them current, as a window with a navigator edits them.
// What is typed waits until the row is left. A row that somebody else has changed meanwhile is not overwritten.
class TableLiee
{
public:
    TableLiee(Base& base, const QString& table);

    void Relire();   // what waits is dropped; the current row stays current

    int Nombre() const { return int(lignes.size()); }
    int Rang() const { return rang; }   // from 0; -1 in an empty list
    QString Texte(const QString& colonne) const { return rang < 0 ? QString() : Texte(rang, colonne); }
    QString Texte(int ligne, const QString& colonne) const;   // dates as dd/mm/yyyy
    QStringList Textes(const QString& colonne) const;
    bool Contient(const QString& colonne) const;   // an older file may lack it
    int Taille(const QString& colonne) const;   // most characters, 0 for numbers

    void Changer(const QString& colonne, const QString& texte);
    void Ecrire();   // stores what waits; an added row that nothing was typed into is dropped
    void Aller(int ligne);   // stores, then moves; a number outside the list means its nearest end
    void Ajouter();   // stores, then begins a new last row
    void Supprimer();   // the next row becomes current, or the last one

private:
    struct Rangee
    {
        QVariant ident;   // rowid, null while the row is new
        QVariantList valeurs;   // as stored
        QStringList lus;   // as they were shown first
        QStringList textes;   // as they are shown now
    };
    size_t Indice(const QString& colonne) const;
    Rangee& Courante() { return lignes[size_t(rang)]; }
    QString Condition(const Rangee& rangee, QVariantList& valeurs) const;

    Base& base;
    QString table;
    std::vector<Colonne> colonnes;
    std::vector<Rangee> lignes;
    int rang = -1;
};
