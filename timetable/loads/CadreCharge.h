#pragma once

#include "timetable/printing/ChargeImprimee.h"

#include <QWidget>

#include <array>

class QLabel;

// The shown teacher's loads, in the bar under his week: due, taught in each semester and over the year, overtime.
class CadreCharge : public QWidget
{
public:
    CadreCharge();

    // An `anomalie` stands in the place of the due load.
    void Montrer(const ChargeImprimee& charge, bool TP_Visible, const QString& anomalie);

protected:
    void paintEvent(QPaintEvent*) override;

private:
    std::array<QLabel*, 5> valeurs;
};
