#pragma once

#include <QString>

// A teacher's load as the printed timetable tells it. Each figure is a text of hours, "C / TD / TP"; the page drops the last
// one where practical hours are not shown.
struct ChargeImprimee
{
    QString Due;
    QString Semestre1, Semestre2, Annuelle;   // taught
    QString Annuelle_Supplementaire;

    QString Pedagogique = QStringLiteral("0");   // supplementary pedagogical load; "0" for none
    bool Toute_Annee = true;                     // … of the year, else of the semester

    QString note = {};   // why figures are missing
};
