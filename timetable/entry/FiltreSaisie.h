#pragma once

#include "timetable/entry/OffreSaisie.h"

#include <QWidget>

class KiFlaXP;
class QCheckBox;
class QComboBox;
class QRadioButton;

// The panel that narrows one kind of list. It takes the place of the page until it is answered.
class FiltreSaisie : public QWidget
{
    Q_OBJECT

public:
    enum Genre { Matieres, Salles, Enseignants };

    FiltreSaisie(Genre genre, OffreSaisie& offre, Reglages& reglages);

    void Preparer();   // shows the criteria as they stand; Enter confirms them

    QCheckBox* option = nullptr;   // subjects: "Selon le Plan"; teachers: "Tenir Compte des Souhaits des Enseignants"

signals:
    void Fini(bool change);

protected:
    void paintEvent(QPaintEvent*) override;
    void keyPressEvent(QKeyEvent* evenement) override;

private:
    void Construire_Criteres();
    void Enregistrer();
    void Activer();

    Genre genre;
    OffreSaisie& offre;
    Reglages& reglages;
    QRadioButton *tous, *avec_selection;
    QWidget* cadre;
    KiFlaXP* valider;
    std::vector<QComboBox*> criteres;
    std::vector<QCheckBox*> boites;   // of the criteria
};
