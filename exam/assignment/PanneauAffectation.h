#pragma once

#include <QWidget>

class KiFlaXP;
class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;

namespace Vodura
{
// The panel section "Affectation": a heading that unfolds it, then subjects, supervisors and rooms, each with its list and its
// button, and the coefficient of the quotas. It only lays its controls out; they keep their state while it is folded.
class PanneauAffectation : public QWidget
{
public:
    // While it is unfolded these sections give way, so that the class can still be chosen on a small screen.
    explicit PanneauAffectation(const std::vector<QWidget*>& recouvertes);

    QCheckBox *const Chk_An, *const Chk_Ens_Libres, *const Chk_Salles_Libres;
    QComboBox *const CbMat, *const CbEns, *const Cb_Salle;
    QLabel* const Label17;
    QLineEdit* const TxtCoef;
    KiFlaXP *const Cmd_Effacer, *const Command1, *const Command2;   // subjects: clear, list, place
    KiFlaXP *const Command3, *const Command5;                       // supervisors: list, assign
    KiFlaXP *const Command7, *const Command6;                       // rooms: list, assign
    KiFlaXP *const Command4, *const Appli_Cof;
};
}
