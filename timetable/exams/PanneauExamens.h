#pragma once

#include "common/run/Utilisateur.h"

#include <QObject>

class Pupitre;
class QCheckBox;
class QComboBox;
class QLabel;
class QRadioButton;

// The box that turns the window to the exams, and the choice of their week. The exams are only looked at here: for as long as they
// are shown, the whole program has the rights of a station on a network.
class PanneauExamens : public QObject
{
public:
    explicit PanneauExamens(Pupitre& pupitre);
    ~PanneauExamens() override;

private:
    QWidget* Construire_Semaine();
    void Montrer();
    void Suspendre_Droits();
    void Rendre_Droits();

    struct Droits
    {
        bool Locale_Initiale;
        Utilisateur utilisateur;
    };

    Pupitre& pupitre;
    std::optional<Droits> suspendus;
    QCheckBox* Chk_Exam;
    QWidget* FrameSem;
    QComboBox* Combo15;
    QLabel* Semn;
    QRadioButton* OpResp;
};
