#pragma once

#include "platform/Base.h"
#include "tools/grades/Calcul.h"

#include <map>

// The tables of the grade program.
namespace Notes
{
std::map<int, Poids> Lire_Coefficients(const Base& base);   // by their number
// A coefficient that the record of a subject has, and no set yet, gets the six weightings behind the others.
void Completer_Coefficients(Base& base);

// A row of `Notes`: one student in one subject and period.
struct Releve
{
    int Id_N = 0;   // 0 while it is not stored
    int Id_Et = 0;
    QString Matiere = {};
    int Id_Coeff = 0;
    Marques marques = {};
    Note Moy = {};
    Rang rang = {};
    QString Apprecia = {};

    bool Est_Perime(const Poids& poids) const;   // its average is not that of its marks: the shares were corrected since
    bool operator==(const Releve&) const = default;
};

// Of all students of a class, in stored order; in one subject if it is named.
std::vector<Releve> Lire_Releves(const Base& base, const QString& classe, int periode, const std::optional<QString>& matiere = {});
void Ecrire_Releve(Base& base, int periode, const Releve& releve);
void Supprimer_Releve(Base& base, const Releve& releve);
}
