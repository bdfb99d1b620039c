#pragma once

#include <QDate>

// Two dates, both included.
struct Intervalle
{
    QDate debut, fin;

    bool Valide() const { return debut.isValid() && fin.isValid(); }
    bool operator==(const Intervalle&) const = default;
};

inline QDate Debut_Mois(const QDate& date)
{
    return {date.year(), date.month(), 1};
}
inline QDate Fin_Mois(const QDate& date)
{
    return {date.year(), date.month(), date.daysInMonth()};
}
