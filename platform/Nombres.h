#pragma once

#include <QString>

// Numbers as the suite reads and writes them.
namespace Nombres
{
// The nearest whole number, halves to the even neighbour: 2.5 gives 2, 3.5 gives 4.
int Arrondir(double valeur);

// The number at the start of a text, 0 when there is none. Decimal comma and point are both read.
double Valeur(const QString& texte);

// A typed number with our figures and a point, whatever sign the key of the comma or the point gave: "12و5" (an Arabic layout) and "12?5"
// (a French one, with Shift still held) are 12.5. What is no number keeps its letters.
QString Tape(QString texte);

// As Valeur, rounded.
int Entier(const QString& texte);

// A stored number as text, at most 7 significant digits: 90 gives "90", 7801.2 gives "7801.2".
QString Texte(double valeur);

// The same for a reader: French windows write the comma, the others the point.
QString Montrer(double valeur);
QString Montrer(QString nombre);   // that is a text already

// The nearest value with 7 significant digits, as single-precision columns keep it. Fees are paid to the thousandth: theirs stay.
double Simple(double valeur);

// "True", "Vrai" and every number but 0, in any case. Everything else is false.
bool Vrai(const QString& texte);
}
