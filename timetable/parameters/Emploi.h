#pragma once

#include "common/Contexte.h"

#include <QWidget>

// The parameters window: institution, reference lists, hours, settings.
class Emploi : public QWidget
{
    Q_OBJECT

public:
    explicit Emploi(Contexte& contexte);
};
