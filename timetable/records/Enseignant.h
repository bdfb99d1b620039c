#pragma once

#include "common/Contexte.h"

#include <QWidget>

// A reference table as a grid.
class EnseignantEditor : public QWidget
{
    Q_OBJECT

public:
    explicit EnseignantEditor(Contexte& contexte, const QString& table);
};
