#pragma once

#include "common/run/Contexte.h"
#include "platform/Page.h"
#include "tools/leave/Aspect.h"
#include "tools/leave/PlanConges.h"

#include <bitset>

// A month as a strip, for screen and paper, and the year on one page.
namespace Conges
{
// A month on 37 columns that begin with a Monday, so that the weeks of all months stand one under the other.
struct Mois
{
    static constexpr int colonnes = 37;

    Mois() = default;
    Mois(const QDate& date, const PlanConges& plan);   // the month of this date

    QDate Value;                            // its first day
    std::array<QString, 32> Textes_Jours;   // by day
    std::bitset<32> marques;                // by day: those with a text, and those that were only clicked
    int rentree = 0, aujourdhui = 0;        // the day that bears this sign; 0 for none

    int Premier_Jour_Mois() const { return Value.dayOfWeek(); }   // Monday is 1
    int Nombre_Jours() const { return Value.daysInMonth(); }
    int Colonne(int jour) const { return Premier_Jour_Mois() + jour - 2; }   // from 0
    int Jour_En(int colonne) const;                                          // 0 where the month has none
    QString Abreviation(Langue langue) const;
    QStringList Liste_Conges() const;   // "24:Vacances": a run of days is named once
};

// Number of the school week in a column of a month. The week of `rentree` is 1, the one before it 52.
int Numero_Semaine(const Mois& mois, int colonne, const QDate& rentree);

// Twelve months from that of `premier` on.
using Annee = std::array<Mois, 12>;
Annee Disposer_Mois(const QDate& premier, const PlanConges& plan);
QString Titre_Annee(const Annee& annee);

// Where the parts of a strip lie, in any unit. In Arabic the columns run from the right.
struct Bande
{
    QRect place;
    Langue langue = Langue::Francais;
    int colonnes = Mois::colonnes;   // that are shown

    QRect Rangee(Aspect::Rangee rangee) const;
    QRect Case(Aspect::Rangee rangee, int colonne) const;
    int Colonne_Sous(int x) const;   // -1 beside the strip
};

void Dessiner_Mois(Page& page, const Bande& bande, const Mois& mois, const Aspect& aspect);   // twips
Page Imprimer_Plan(const Contexte& contexte, const Annee& annee, const Aspect& aspect, const QDateTime& maintenant);
}
