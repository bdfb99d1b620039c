#pragma once

#include "controls/Bandeau.h"

#include <QWidget>

// The day header of the week grid.
class Tasouira : public QWidget
{
    Q_OBJECT

public:
    explicit Tasouira(QWidget* parent = nullptr);

    void Montrer(const Bandeau& nouveau);
    const Bandeau& Montre() const { return bandeau; }

    QSize sizeHint() const override { return {800, 30}; }

protected:
    void paintEvent(QPaintEvent*) override;

private:
    Bandeau bandeau;
};
