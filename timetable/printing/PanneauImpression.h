#pragma once

#include "common/run/Contexte.h"

#include <QWidget>

class QCheckBox;
class QRadioButton;

// Panel section "Impression :": where timetables go. Its choices hold while it is hidden.
class PanneauImpression : public QWidget
{
public:
    explicit PanneauImpression(Contexte& contexte);

    // A box that is disabled keeps its tick, and does not count.
    bool En_Fichier() const;
    bool Avec_Mail() const;
    bool Avec_Bmp() const;
    bool En_Classeur() const;   // a workbook takes the place of the page; no picture and no mail go with it

private:
    QRadioButton* en_fichier;
    QCheckBox *par_courriel, *en_image, *en_classeur;
};
