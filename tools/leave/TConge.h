#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class KiFlaXP;
class QComboBox;
class QLineEdit;
class QRadioButton;

namespace Conges
{
// "Type du Congé": the user picks the name of a day, or enters a new kind of leave.
class TConge : public QDialog
{
    Q_OBJECT

public:
    TConge(Contexte& contexte, const QDate& date, const QString& Fete, QWidget* parent);   // `Fete`: the name that the day has

    QString Texte() const;   // after OK

private:
    void Construire(const QDate& date);
    void Prendre_Type(const QString& nom, bool ferie);
    void Choisir_Mode(bool nouveau);
    bool Valider_Nouveau();
    void Montrer_Genre();

    Contexte& contexte;
    QComboBox* choix_conge;
    QLineEdit* nouveau_nom;
    QRadioButton *est_conge, *est_ferie;
    KiFlaXP *annuler, *ajouter;
    bool Mode_Nouveau = false;
};
}
