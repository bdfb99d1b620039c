#pragma once

#include "common/run/Contexte.h"
#include "tools/ramadan/TrancheRamadan.h"

#include <QWidget>

class KiFlaXP;
class QComboBox;
class QLineEdit;
class Tableau;

namespace Ramadan
{
// The program's one window. It does one thing a run: it makes the semester, or removes the one that is there.
class FrRam : public QWidget
{
public:
    explicit FrRam(Contexte& contexte);
    ~FrRam() override;

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QLayout* Construire_Periode();
    QLayout* Construire_Grilles(int tranche);
    void Montrer_Semestre(int tranche);
    void Suivre_Seances();
    Demande Lire_Demande() const;
    void Ajouter();
    void Retirer();

    Contexte& contexte;
    bool touchee = false;   // hours were typed that no semester has yet
    QLineEdit *TDebut = nullptr, *TFin = nullptr, *TxtDep = nullptr;
    Tableau *Flex1 = nullptr, *Flex2 = nullptr, *Flex3 = nullptr;   // starts, lengths, hours of the rows
    QComboBox *CbDur = nullptr, *CbHeur = nullptr;
    std::map<Tableau*, QHash<QString, QString>> tapees;   // new values by the old one
    QSet<int> horaires_tapes;                             // rows of Flex3
    KiFlaXP *CmdAdd, *CmdDel;
};
}
