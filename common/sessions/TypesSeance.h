#pragma once

#include "common/run/Textes.h"

#include <QRgb>

#include <array>

// One kind of session: a lecture, a tutorial …
struct TypeSeance
{
    QString nom;       // short: "TD"; "" when the institution doesn't use it
    QString libelle;   // "Travaux Dirigés"
    QRgb couleur = 0;
    QRgb couleur2 = 0;   // on paper and for fills
    double coefficient = 0;
};

// The kinds of session of the institution, by number: 1 to 10, 0 for none.
class TypesSeance
{
public:
    static constexpr int nombre = 10;

    TypesSeance();   // the built-in colours
    // What the table does not tell keeps its built-in colour.
    static TypesSeance Lire(const Base& base);

    const TypeSeance& operator[](int numero) const { return types[numero < 0 || numero > nombre ? 0 : size_t(numero)]; }
    // With the names of the interface.
    TypesSeance Traduits() const;

    int Nombre_Lus() const { return lus; }   // the highest number in the table
    int Numero(const QString& nom) const;    // 0 when there is none

private:
    std::array<TypeSeance, nombre + 1> types;
    int lus = 0;
};
