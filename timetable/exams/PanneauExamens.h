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
    QCheckBox* Chk_Exam;
    QWidget* FrameSem;
    QComboBox* Combo15;
    QLabel* Semn;
    QRadioButton* OpResp;
};
