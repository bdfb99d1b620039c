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
    bool touchee = false;    // hours were typed that no semester has yet
    bool presente = false;   // the timetable has a Ramadan
    QLineEdit *champ_debut = nullptr, *champ_fin = nullptr, *semestre_copie = nullptr;
    Tableau *table_debuts = nullptr, *table_durees = nullptr, *table_horaires = nullptr;
    QComboBox *choix_duree = nullptr, *choix_heure = nullptr;
    std::map<Tableau*, QHash<QString, QString>> tapees;   // new values by the old one
    QSet<int> horaires_tapes;                             // rows of table_horaires
    KiFlaXP *ajouter, *retirer;
};
}
