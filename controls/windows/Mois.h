#pragma once

#include "controls/look/Apparence.h"

#include <QCalendarWidget>

// A month in white figures on black, in which a week is chosen: it shows as one band.
class Mois : public QCalendarWidget
{
public:
    static constexpr QRgb noir = Couleurs::Encre;

    enum Bande { Semaine_Du_Jour, Depuis_Le_Jour };   // the week that holds the chosen day, or the one that begins with it

    Mois(int premier_jour, Bande bande);

protected:
    void paintCell(QPainter* peintre, const QRect& place, QDate jour) const override;

private:
    int premier_jour;
    Bande bande;
};
