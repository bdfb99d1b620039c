#pragma once

#include <QObject>

class Pupitre;
class QCheckBox;
class QComboBox;
class QLabel;
class QRadioButton;

// The box that turns the window to the exams, and the choice of their week. They are only looked at here.
class PanneauExamens : public QObject
{
public:
    explicit PanneauExamens(Pupitre& pupitre);

private:
    QWidget* Construire_Semaine();
    void Montrer();

    Pupitre& pupitre;
    QCheckBox* avec_examens;
    QWidget* cadre_semaine;
    QComboBox* choix_semaine;
    QLabel* numero_semaine;
    QRadioButton* par_responsable;
};
