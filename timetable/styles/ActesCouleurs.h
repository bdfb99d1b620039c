#pragma once

#include "timetable/styles/Themes.h"

#include <QObject>
#include <QPalette>

class ChoixTheme;
class PanneauCouleurs;
class Pupitre;

// The colours of the timetable window: its colour panel, its themes, and the colours of the lines of a session.
// None of it reads a session, so all of it works while edits wait.
class ActesCouleurs : public QObject
{
public:
    explicit ActesCouleurs(Pupitre& pupitre);

    void Reprendre_Theme();              // once the window wears its style and its skin: the chosen theme goes over them
    void Choisir_Couleur(size_t rang);   // of the subjects (0), teachers or rooms

private:
    void Ouvrir_Themes();
    void Relier_Cases();
    void Montrer_Logo();
    void Ouvrir_Panneau();

    void Changer_Cible();
    void Appliquer_Reglage();
    void Teinter_Fond();
    void Colorer_Cadres();
    void Appliquer_Teinte();
    void Appliquer_Theme(const QString& nom);
    void Rendre_Original();
    void Appliquer_Fonds();
    void Montrer_Echantillon();

    Pupitre& pupitre;
    PanneauCouleurs* const panneau;
    ChoixTheme* themes = nullptr;   // none without their file
    const QPalette origine;         // of the window, before any tint or skin

    Themes::Theme cibles;         // where the sliders stood for each target
    std::optional<Teinte> fond;   // none while the ground is as the style has it
    QImage apercu;                // the tinted face of the sample, until "Ok" gives it to the cells
};
