#pragma once

#include "common/Contexte.h"

#include <QWidget>

// The main window: the bar from which everything else is opened.
class MainFrm : public QWidget
{
    Q_OBJECT

public:
    explicit MainFrm(Contexte& contexte);

private:
    Contexte& contexte;
};
