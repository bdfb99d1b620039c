#pragma once

#include "common/run/Contexte.h"
#include "common/school/Alphabet.h"
#include "common/sessions/Vue.h"

// What a window with a week grid lets the user choose from.
namespace Listes
{
struct Filtre
{
    std::optional<QString> departement;   // only elements of this department
    bool neutres = false;                 // … and those that belong to none; classes always belong to one
    int zone = 0;                         // rooms of this zone, or of the department; 0 for every zone
};

// A name as it is stored and as it is shown.
struct Nom
{
    QString nom, montre;
};

// Who sees everything. Others see their own timetable and those of their classes.
bool Completes(const Contexte& contexte);

// In the order of the shown names. For a restricted user: a student's class, or a teacher and his classes.
std::vector<Nom> Noms_Offerts(Contexte& contexte, Vue::Genre genre, const Filtre& filtre, int tranche);

// The stored names that pass the filter, in that order, whoever the user is.
QStringList Tous(const Contexte& contexte, Vue::Genre genre, const Filtre& filtre);

// These names in the order of how they are shown.
std::vector<Nom> Montres(const Contexte& contexte, const QStringList& noms, Vue::Genre genre);

std::vector<Nom> Departements(const Contexte& contexte);

// Puts stored names, or what bears them, into the order in which an Arabic window shows them. In Latin letters they keep their own.
template <typename Elements, typename Stocke = std::identity>
void Ranger(const Contexte& contexte, Elements& elements, Noms::Genre genre, const Stocke& nom = {})
{
    if (contexte.textes.Mode_Arabe())
        Ranger_Par(elements, [&](const auto& element) { return contexte.noms.Traduire_Nom(std::invoke(nom, element), genre); });
}
}
