#pragma once

#include "common/run/Contexte.h"
#include "common/school/Examens.h"

#include <QDialog>

namespace Vodura
{
// "Dates des Examens": the first days of the four weeks of a semester. "OK" hands them to `enregistrer`; when that fails the user
// is told, and the dialog stays.
class XDateExamen : public QDialog
{
    Q_OBJECT

public:
    XDateExamen(const Contexte& contexte, const DatesExamens& dates, SemaineExamen montree,
        std::function<void(const DatesExamens&)> enregistrer, QWidget* parent);

private:
    DatesExamens Dates;   // the working copy
};
}
