#pragma once

#include "common/Contexte.h"

#include <QWidget>

// A reference table, one record at a time.
class XEnseignant : public QWidget
{
    Q_OBJECT

public:
    explicit XEnseignant(Contexte& contexte, const QString& table);
};
