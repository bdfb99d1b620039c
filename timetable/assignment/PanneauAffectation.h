#pragma once

#include "timetable/assignment/Affecteur.h"

#include <QObject>

class KiFlaXP;
class Pupitre;
class QCheckBox;
class QComboBox;

// The commands that complete the proposals of the study plan; they are shown in its mode only.
class PanneauAffectation : public QObject
{
public:
    explicit PanneauAffectation(Pupitre& pupitre);

private:
    void Construire();
    void Permettre();
    void Remplir_Grades();
    void Completer(const char* phrase, const std::function<BilanPlacement()>& travail);
    bool Affecter(bool verrouiller, const std::function<int()>& travail);

    Pupitre& pupitre;
    Affecteur affecteur;
    QWidget* cadre;
    KiFlaXP *affecter_salles, *affecter_enseignants, *satisfaire_souhaits;
    QCheckBox* affectes_seuls;
    QComboBox* grade_exige;
};
