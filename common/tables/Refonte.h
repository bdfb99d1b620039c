#pragma once

#include "common/tables/Schema.h"

// Gives one table of an older file the layout that the suite reads: columns, their order, widths and constraints.
namespace Refonte
{
// What the rows did not allow: the column as it is stored, and a sentence.
struct Reste
{
    QString colonne, quoi;
    bool perte = true;   // else only a constraint gave way
};

// Makes the table when it is missing and rebuilds it when it is made otherwise. No row and no column is lost. Belongs in a transaction.
std::vector<Reste> Refaire(Base& base, const Schema::Table& modele);
QString Trouver_Table(const Base& base, const QString& nom);   // the name that the file gives it, maybe an older one; "" without it

// The highest number that the counter of a table ever gave out. It goes when the table is dropped: whoever replaces a table
// hands it on, so that a new row never inherits what referred to a deleted one.
int Dernier_Numero(const Base& base, const QString& table);
void Reserver_Numeros(Base& base, const QString& table, int dernier);
}
