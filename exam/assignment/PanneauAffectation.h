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

    QCheckBox *const annuelles, *const enseignants_libres, *const salles_libres;
    QComboBox *const choix_matiere, *const choix_enseignant, *const choix_salle;
    QLabel* const surveillances;
    QLineEdit* const champ_coefficient;
    KiFlaXP *const effacer_matieres, *const lister_matieres, *const placer_matieres;
    KiFlaXP *const lister_enseignants, *const affecter_enseignants;
    KiFlaXP *const lister_salles, *const affecter_salles;
    KiFlaXP *const valider, *const changer_coefficient;
};
}
