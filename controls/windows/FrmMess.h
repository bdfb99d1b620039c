#pragma once

#include "common/look/Couleurs.h"
#include "common/school/BilanPlacement.h"

#include <QColor>
#include <QLabel>
#include <QTimer>

// A short notice at the foot of the screen, between the buttons that windows have at both ends. It fades and goes away by itself.
class FrmMess : public QLabel
{
    Q_OBJECT

public:
    struct Aspect
    {
        QColor fond = QColor(Couleurs::Marine);
        int pas = 300;   // milliseconds between two steps of fading
    };

    FrmMess(const QString& texte, const Aspect& aspect);

    void Placer_Fenetre(const QString& texte);

private:
    void Palir();

    QTimer Timer1, fin;
    int alpha = 255;
};

// Tells the user how something went, without waiting for an answer. While a notice is shown, its text is replaced.
void Afficher_Message(const QString& texte, const FrmMess::Aspect& aspect = {});
// How many of how many were done, in a phrase with %1 and %2, and the first of those that were not.
void Afficher_Bilan(const char* phrase, const BilanPlacement& bilan);
