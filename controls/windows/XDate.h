#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class QCalendarWidget;

// "Semaine Actuelle": the user picks a day, the answer is its week.
class XDate : public QDialog
{
    Q_OBJECT

public:
    XDate(const Contexte& contexte, const QDate& date_semaine, QWidget* parent = nullptr);

    QDate Date_Semaine() const { return date; }   // first day of the chosen week, after OK

private:
    QDate date;
    QCalendarWidget* calendrier;
};
