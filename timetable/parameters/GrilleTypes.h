#pragma once

#include "common/sessions/TypesSeance.h"

#include <QGroupBox>

class QLineEdit;
class Pastille;

// The ten session types: two colours, short and long name, coefficient.
class GrilleTypes : public QGroupBox
{
    Q_OBJECT

public:
    explicit GrilleTypes(Base& base);
    void Enregistrer_Types_Seances();

signals:
    void Retouchee();

private:
    struct Ligne
    {
        TypeSeance type;
        Pastille* Picture1;
        QLineEdit *Text15, *Text16, *Text24;
    };
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void Colorer(const Ligne& ligne);
    void Choisir_Couleur(Ligne& ligne, QRgb TypeSeance::*couleur);

    Base& base;
    std::vector<Ligne> lignes;
};
