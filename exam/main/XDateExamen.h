#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"

#include <QDialog>

namespace Vodura
{
// "Dates des Examens": the first days of the four weeks of a semester. "OK" hands them to `enregistrer`. When that fails the
// user is told, and the dialog stays; so it does when two of the weeks would share their days and the user thinks better of it.
class XDateExamen : public QDialog
{
    Q_OBJECT

public:
    XDateExamen(const Contexte& contexte, const DatesExamens& dates, SemaineExamen montree,
        std::function<void(const DatesExamens&)> enregistrer, QWidget* parent);

private:
    QString Dire_Ensemble(const DatesExamens& avant) const;   // two weeks that a change has brought together

    DatesExamens Dates;   // the working copy
};
}
