#pragma once

#include "exam/reports/Devoirs.h"

#include <QWidget>

class KiFlaXP;
class QCheckBox;

namespace Vodura
{
// The panel section "Convocations :": which duties a letter or the list of loads tells, and the button that makes the letters.
class PanneauConvocations : public QWidget
{
public:
    PanneauConvocations();

    ChoixDevoirs Choix(int tranche) const;
    QString Restriction() const;   // the weeks and the duties that are listed, for behind a subtitle; "" for all

    KiFlaXP* const convoquer;
    QCheckBox *const tous, *const a_modifier;
    QCheckBox *const surveillants, *const responsables;   // they stand elsewhere, beside the options of the same names

private:
    QWidget* Construire_Details();

    std::array<QCheckBox*, 4> semaines;
    QCheckBox *avec_classe, *avec_matiere, *avec_duree, *avec_salle, *avec_grade;
};
}
