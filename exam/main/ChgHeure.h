#pragma once

#include "common/run/Contexte.h"
#include "exam/main/HorairesExamens.h"

#include <QDialog>

class QGridLayout;
class QLabel;
class QLineEdit;

namespace Vodura
{
// Sets how many sessions the days have, their hours and the start of the afternoon: for the exam weeks, or for the control weeks.
// It is accepted once they are stored.
class ChgHeure : public QDialog
{
    Q_OBJECT

public:
    ChgHeure(Contexte& contexte, bool controle, QWidget* parent);

    void reject() override;

private:
    struct Rangee
    {
        QLabel* etiquette;
        QLineEdit *debut, *fin;
    };

    QLayout* Construire_Nombres();
    QLayout* Construire_Heures();
    void Montrer_Rangees();
    HorairesExamens Saisis() const;
    void Valider();

    Contexte& contexte;
    const bool controle;
    HorairesExamens lus;   // what the user knows to be stored
    std::array<QLineEdit*, 6> champs_nombres;
    std::array<Rangee, HorairesExamens::rangees> rangees;
    QLineEdit* champ_apres_midi;
};
}
