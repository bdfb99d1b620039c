#pragma once

#include "timetable/loads/Charges.h"

// The loads of many teachers at once: as lines to read, in the table `Charges`, and in files for a spreadsheet.
namespace ListeCharges
{
inline const QString Fichier = QStringLiteral("Charges.txt");

enum Stockage {
    Aucun,
    Periode,     // the listed load of each teacher
    Annee,       // … and those of the semesters
    Remplacer,   // … and no row of anybody else stays
};

struct Liste
{
    QStringList lignes;      // the title, then a block for each teacher
    QString exportee;        // what Charges.txt is to hold
    QStringList anomalies;   // teachers whose grade cannot be used, and why; sessions without a type
};

// `tranche` is a semester's number or Charge::Annee. A failure stores nothing.
Liste Lister_Charges(Contexte& contexte, Charges& charges, const QStringList& noms, int tranche, Stockage stockage);

// The row of the list at which a teacher's block begins, -1 when there is none.
int Trouver(const Contexte& contexte, const QStringList& lignes, const QString& enseignant);

// Charges.txt, if there is one, as a workbook of the semester; the whole table as a text and as a workbook of the year.
// `epoque` says for what time Charges.txt was listed, "" when that is not known.
void Exporter_Charges_Annuelles(const Contexte& contexte, const Dossiers& dossiers, const QString& epoque);
}
