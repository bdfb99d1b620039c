#pragma once

#include "platform/Base.h"

#include <QDate>

#include <map>

namespace Conges
{
// A day of any year: the plan knows no years.
struct Jour
{
    int mois = 0, jour = 0;

    static Jour De(const QDate& date) { return {date.month(), date.day()}; }
    static std::optional<Jour> De_Texte(const QString& texte);   // "15/09"; nothing for what is no day of a leap year
    QString Texte() const;
    auto operator<=>(const Jour&) const = default;
};

// The school-start day and the name of each day of leave, with the changes that wait to be saved.
class PlanConges
{
public:
    static constexpr int longueur_nom = 50;

    // Without a readable school-start day, today stands in.
    PlanConges(Base& base, const QDate& aujourdhui);

    void Charger_Conges();   // as they are stored; changes are given up
    QString Texte(const Jour& jour) const;
    void Set_Caption(const QString& texte, const Jour& jour) { Conges_Texte[jour] = texte; }
    bool Modifie() const;

    // Writes what was changed, all or nothing. When another station has changed the same days, nothing is written and they are
    // given; the next save replaces them.
    QStringList Sauver_Dido();

    Jour Date_Rentree;

private:
    using Noms = std::map<Jour, QString>;

    QString Lire_Rentree() const;
    Noms Lire_Noms() const;
    Noms Changements() const;

    Base& base;
    const Jour aujourdhui;
    Noms Conges_Texte, Conges_Texte_Lu;
    QString texte_rentree;   // as it is stored
    Jour rentree_lue;
};

// The name of a leave that has no kind. It is stored in French, spelt as ever, and shown in the user's language.
inline constexpr const char* non_precise = "Congé non precisé";
QString Montrer_Conge(const QString& nom);

// A kind of leave, as table `TConges` holds it.
struct TypeConge
{
    QString Nom;
    bool Ferie = false;
};
std::vector<TypeConge> Charger_Types(const Base& base);   // by name
void Ajouter_Type(Base& base, const TypeConge& type);     // unless its name is there
}
