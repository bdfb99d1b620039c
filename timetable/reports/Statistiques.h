#pragma once

#include <QObject>

class PanneauStatistiques;
class Pupitre;
class QCheckBox;
class QComboBox;

// The room of the timetable window that opens the statistics panel, and lists the occupation of the rooms in it.
class Statistiques : public QObject
{
public:
    explicit Statistiques(Pupitre& pupitre);

private:
    void Ouvrir();
    void Offrir_Occupation();
    void Occupation_Salles();

    Pupitre& pupitre;
    PanneauStatistiques& panneau;
    QComboBox *choix_jour, *choix_seance;
    QCheckBox* seance_unique;
};
