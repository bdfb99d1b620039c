#pragma once

#include "common/sessions/Temps.h"

#include <QDate>
#include <QLocale>

// How pages write days.
namespace Rapports
{
inline QString Texte_Date(const QDate& jour)
{
    return jour.toString(u"dd/MM/yyyy");
}

inline QString Nom_Du_Jour(const QDate& jour, Langue langue)   // "LUNDI"
{
    return Traduire_Jour(QLocale(QLocale::French).dayName(jour.dayOfWeek()), langue).toUpper();
}
}
