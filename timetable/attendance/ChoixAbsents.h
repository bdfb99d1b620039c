#pragma once

#include "common/run/Contexte.h"
#include "timetable/attendance/PartAbsente.h"

#include <QDialog>

class QListWidget;

// Which teachers of a session are concerned, when it has several.
class Abs_Ens : public QDialog
{
    Q_OBJECT

public:
    Abs_Ens(const Contexte& contexte, const PartAbsente::Enseignants& proposes, QWidget* parent = nullptr);

    PartAbsente::Enseignants Choisis() const;

    // Opens the window at a point of the screen: who is absent, or present? Nothing when it was closed without "Ok".
    static std::optional<PartAbsente::Enseignants> Demander(
        const Contexte& contexte, const PartAbsente::Enseignants& proposes, bool presents, QPoint ecran, QWidget* parent);

private:
    PartAbsente::Enseignants proposes;
    QListWidget* liste_enseignants;
};
