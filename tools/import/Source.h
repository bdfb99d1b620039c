#pragma once

#include "common/tables/TableLue.h"

// Outside texts, cut into rows and fields.
namespace Import
{
struct Rangee
{
    int numero = 0;   // line of the file or row of the grid, from 1: what the user is told
    QStringList champs;
    QStringList doubles = {};   // other cards under which a pupil is stored: an older import numbered him, or entered him twice
    bool courte = false;        // it lacks what the others have: it may be a title, or who signs

    QString Champ(int n) const { return champs.value(n - 1); }   // from 1; "" when there is none
};
using Rangees = std::vector<Rangee>;

enum class Sorte { Texte, Classeur, Document };
Sorte Sorte_De(const QString& fichier);   // by its ending

// Lines end in LF, CR LF or CR, and each of `separateurs` parts two fields; but neither does between the double quotes that enclose
// a field. The quotes stay.
Rangees Decouper(const QString& texte, const QString& separateurs);

// Without the quotes that enclose it. Brackets belong to the value.
QString Soustraire_Guillemets(const QString& valeur);

using Champs::Racine;

// The date that a list gives as 12/3/2010, 12.3.10, 2010-03-12, "12 mars 2010", or 40249, which is a spreadsheet's own number for it. None
// if the text is no date.
QDate Date_Ecrite(const QString& texte, bool mois_d_abord = false);
// A list from an English spreadsheet has 3/12/2010 for it: only one that goes beyond the 12th tells so.
bool Mois_D_Abord(const QStringList& dates);

// Each empty cell takes the last text above it.
QStringList Uniformiser(QStringList colonne);
// Cells that equal `cherche`, letter for letter.
QStringList Remplacer(QStringList colonne, const QString& cherche, const QString& remplacant);
}
