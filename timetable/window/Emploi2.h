#pragma once

#include "common/Contexte.h"

#include <QWidget>

// The timetable window, in its normal or its attendance mode.
class Emploi2 : public QWidget
{
    Q_OBJECT

public:
    explicit Emploi2(Contexte& contexte, bool rattrapages);
};
