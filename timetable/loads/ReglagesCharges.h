#pragma once

#include "timetable/loads/Charges.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QLineEdit;
class QRadioButton;

// In the statistics panel: how sessions and overtime are counted, for every station, and the file of the complementary load.
class ReglagesCharges : public QWidget
{
    Q_OBJECT

public:
    ReglagesCharges(Charges& charges, QWidget& fenetre);

    void Montrer_Options();   // as the timetable file holds them

signals:
    void Changes();

private:
    void Construire();
    void Changer(const QString& colonne, int choix);
    void Choisir_Complement();

    Charges& charges;
    QComboBox* choix_methode;
    QRadioButton *en_heures, *en_seances;
    QCheckBox* alternees_entieres;
    QLineEdit* fichier_complement;
};
