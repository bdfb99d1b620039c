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

    KiFlaXP* const KiFlaXP10;
    QCheckBox *const Tous, *const Chk_Modif;
    QCheckBox *const Chk_Sur, *const Chk_Res;   // they stand elsewhere, beside the options of the same names

private:
    QWidget* Construire_Details();

    std::array<QCheckBox*, 4> Chk_SS;
    QCheckBox *Chk_Classe, *Chk_Matiere, *Chk_indH, *Chk_Salle, *Chk_GR;
};
}
