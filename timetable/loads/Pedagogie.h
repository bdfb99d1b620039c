#pragma once

#include "platform/Base.h"

#include <algorithm>

// Teaching that has no place in the week, such as a project that a teacher supervises: a row of `Pédagogie`.
struct Supplement
{
    int type = 0;
    int tranche = 0;     // a semester; 0: the whole year
    double charge = 0;   // a week
    QString classe = {}, titre = {};
    QString coordi1 = {}, coordi2 = {};   // other teachers who share it
    std::vector<int> periodes = {};       // of this semester, as far as Lire_Tout gives them

    int Parts() const { return coordi1.isEmpty() ? 1 : coordi2.isEmpty() ? 2 : 3; }
    bool Vaut_En(int periode) const { return tranche == 0 || std::ranges::count(periodes, periode) > 0; }
    bool operator==(const Supplement&) const = default;
};
using Supplements = std::vector<Supplement>;

namespace Pedagogie
{
// Of every teacher, by folded name, in stored order. Rows without a type of session are left out.
QHash<QString, Supplements> Lire_Tout(const Base& base);

// What the editor shows at a time: a teacher's items of one type that hold in one semester.
struct Choix
{
    QString enseignant;
    int type = 0, tranche = 0;

    bool operator==(const Choix&) const = default;
};
Supplements Lire(const Base& base, const Choix& choix);

// Puts `nouveaux` in the place of `lus`, all or nothing. An Erreur when another station has changed these meanwhile.
void Enregistrer_Pedagogie(Base& base, const Choix& choix, const Supplements& lus, const Supplements& nouveaux);
}
