#pragma once

#include "common/run/Contexte.h"
#include "controls/windows/Intervalle.h"

#include <QDialog>

class QDateEdit;

// "Intervalle": two dates. What was confirmed last is offered again.
class FrmInterval : public QDialog
{
    Q_OBJECT

public:
    FrmInterval(const Contexte& contexte, const Intervalle& propose, QWidget* parent = nullptr);

    Intervalle Choisi() const;
    void accept() override;   // only an interval

    // Opens the window on the interval confirmed before, the first time on the semester. False when it was closed without OK;
    // `confirme` then stays as it was.
    static bool Demander(const Contexte& contexte, QWidget* parent, const Intervalle& tranche, Intervalle& confirme);

private:
    QDateEdit *debut, *fin;
};
