#pragma once

#include <QString>

#include <array>
#include <optional>
#include <span>

// The seven days, Monday first, under the French names that position codes and day columns always use.
inline constexpr std::array<const char16_t*, 8> jours_francais
    = {u"", u"Lundi", u"Mardi", u"Mercredi", u"Jeudi", u"Vendredi", u"Samedi", u"Dimanche"};

// A place of the week grid: day 1 (Monday) to 7 and row 1 to 10. Stored as "Lundi3".
struct Position
{
    int jour = 0;
    int rangee = 0;

    static Position De_Code(const QString& code);   // jour 0 when the code names no day
    QString Code() const;
    int Numero() const { return 10 * (rangee < 10 ? jour : jour - 1) + rangee; }   // 13 for "Lundi3", 20 for "Mardi10"
    QString Jour() const { return QString::fromUtf16(jours_francais[size_t(jour)]); }
    bool Valide() const { return jour >= 1 && jour <= 7 && rangee >= 1 && rangee <= 10; }

    auto operator<=>(const Position&) const = default;
};

// A span of one day, in minutes since midnight.
struct Creneau
{
    static constexpr int minuit = 24 * 60;   // where the day ends

    int debut = 0;
    int duree = 0;

    static Creneau Entre(int debut, int fin) { return {debut, fin - debut}; }
    int fin() const { return debut + duree; }

    // Spans that only touch do not overlap; one that starts at the same minute does, whatever its length.
    bool Chevauche(const Creneau& autre) const { return debut == autre.debut || (debut < autre.fin() && autre.debut < fin()); }

    bool operator==(const Creneau&) const = default;
};

// Which part of a session a block of columns holds.
struct Partie
{
    int semaine;   // 0 every week, 1 week A, 2 week B
    int groupe;    // 0 the whole class, 1 to 3
    int bloc;      // 0 to 5
};

// How a session is shared between weeks and groups. Stored as "01/02".
enum class CodeSemaine { Entiere, Deux_Groupes, Trois_Groupes, Semaines_AB, AB_Deux_Groupes, AB_Trois_Groupes, Fusionnee };

struct FormeSemaine
{
    CodeSemaine code;
    const char16_t* texte;
    int nombre;
    std::array<Partie, 6> parties;

    std::span<const Partie> Parties() const { return std::span(parties).first(size_t(nombre)); }   // those that it has
};

inline constexpr std::array<FormeSemaine, 7> formes_semaine = {{
    {CodeSemaine::Entiere, u"00", 1, {{{0, 0, 0}}}},
    {CodeSemaine::Deux_Groupes, u"01/02", 2, {{{0, 1, 0}, {0, 2, 1}}}},
    {CodeSemaine::Trois_Groupes, u"01/02/03", 3, {{{0, 1, 0}, {0, 2, 1}, {0, 3, 2}}}},
    {CodeSemaine::Semaines_AB, u"10/20", 2, {{{1, 0, 0}, {2, 0, 3}}}},
    {CodeSemaine::AB_Deux_Groupes, u"11/12/21/22", 4, {{{1, 1, 0}, {1, 2, 1}, {2, 1, 3}, {2, 2, 4}}}},
    {CodeSemaine::AB_Trois_Groupes, u"11/12/13/21/22/23", 6, {{{1, 1, 0}, {1, 2, 1}, {1, 3, 2}, {2, 1, 3}, {2, 2, 4}, {2, 3, 5}}}},
    {CodeSemaine::Fusionnee, u"11/12/21/22Z", 4, {{{1, 1, 0}, {1, 2, 1}, {2, 1, 3}, {2, 2, 4}}}},
}};

const FormeSemaine& Forme(CodeSemaine code);
const FormeSemaine& Forme(const QString& texte);   // an unknown text counts as "00"
