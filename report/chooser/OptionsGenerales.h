#pragma once

#include "report/main/Demande.h"

#include <QWidget>

class QCheckBox;
class QComboBox;

namespace Rapports
{
// The options that stand beside every report: what it covers, how its pages look, where they go.
class OptionsGenerales : public QWidget
{
    Q_OBJECT

public:
    explicit OptionsGenerales(Contexte& contexte);

    void Lire(Demande& demande) const;

    void Choisir_Un_Semestre();
    void Suivre_Date(const QDate& jour);   // to its semester, if it has one
    void Enregistrer();                    // the settings that were changed

signals:
    void Departement_Change();
    void Tranche_Changee();

private:
    void Remplir_Listes();

    Contexte& contexte;
    QCheckBox *Check1, *Chk_Dep, *Chk_Gr, *Chk_Group;
    QCheckBox *Chk_Rep, *Chk_Def, *ChK_Fr, *ChK_Ar, *Chk_Double;
    QCheckBox *Chk_Auto, *Chk_PDF;
    QComboBox *Combo9, *Combo2;
    bool double_initial;
};
}
