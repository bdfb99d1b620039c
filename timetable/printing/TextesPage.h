#pragma once

#include "common/output/Entete.h"
#include "timetable/printing/ChargeImprimee.h"
#include "timetable/printing/MiseEnPage.h"
#include "timetable/window/EmploiMontre.h"

#include <QDateTime>

// All that a printed timetable says around its grid, in the language of the interface. An empty text is not printed.
struct TextesPage
{
    Langue langue = Langue::Francais;
    QStringList institution;   // ministry and university, establishment, direction and department
    Logo logo;
    QString annee, periode, imprime_le;
    QStringList validite;   // from, to
    QString departement, annonce, titre, detail, message;

    // Of a teacher
    QStringList charge;       // the eleven boxes, or none
    QStringList signatures;   // in the order of reading
    QString charge_pedagogique;

    QString notice;

    static TextesPage Lire(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
        const std::optional<ChargeImprimee>& charge, const QDateTime& maintenant = QDateTime::currentDateTime());
};

// "14 septembre", with the month in each of the three languages.
QString Date_Imprimee(const QDate& date, Langue langue);
