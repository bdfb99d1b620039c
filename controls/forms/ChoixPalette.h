#pragma once

#include "common/look/TableCouleurs.h"
#include "platform/Reglages.h"

#include <QWidget>

class QLabel;

// Names the palette of a sheet and lets the user take another one. It begins with the palette of the settings.
class ChoixPalette : public QWidget
{
    Q_OBJECT

public:
    // Without a palette the colours are those of the file `defaut`, or drawn by lot.
    explicit ChoixPalette(Reglages& reglages, const QString& defaut = {});

    TableCouleurs couleurs;

    void Enregistrer();   // into the settings, if it is another one than at the start

signals:
    void Changee();

private:
    void Changer_Palette();
    void Charger_Palette(const QString& chemin);

    Reglages& reglages;
    QString defaut, Palette_Initiale, Palette_Courante;
    QLabel* nom_palette;
};
