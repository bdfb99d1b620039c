#pragma once

#include "common/look/AffichageSeance.h"
#include "timetable/styles/Themes.h"

#include <QFrame>

class Echantillon;
class QBoxLayout;
class QCheckBox;
class QLabel;
class QRadioButton;
class QScrollArea;
class QSlider;

// The colour panel: sliders that tint the ground of the window or its cells, a sample cell, and a box for each of its lines.
// It lies over the lower end of the command panel, so that the grid stays in sight and keeps its place.
class PanneauCouleurs : public QFrame
{
    Q_OBJECT

public:
    PanneauCouleurs(QWidget& fenetre, const QScrollArea& commandes, const QWidget& barre);
    void Ajouter(QWidget* ligne);   // below the heading

    bool Stick() const;   // the sliders are those of the cells, else of the ground
    Teinte Curseurs() const;
    void Poser(bool stick, const Teinte& teinte);   // without a signal
    void Montrer_Theme(const Themes::Theme& theme);
    void Montrer_Seance(const AffichageSeance& affichage, const Cellule& cellule);   // and the colours of its lines on their boxes
    void Montrer_Apercu(const QImage& face);                                         // the sample with another face

    std::array<QCheckBox*, 3> lignes;   // subject, teacher, room
    QCheckBox *avec_type, *fond_imprime, *etiquettes;
    QLabel* conseil;   // what the ground needs to be tinted

signals:
    void Curseur_Deplace();
    void Cible_Changee();
    void Ok();
    void Original();

protected:
    void showEvent(QShowEvent* evenement) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QLayout* Construire_Echantillon();
    QLayout* Construire_Curseurs();
    QLayout* Construire_Boutons();
    void Montrer_Valeurs();
    void Placer();

    const QScrollArea& commandes;
    const QWidget& barre;
    QBoxLayout* colonne;
    Echantillon* echantillon;
    QRadioButton *cible_fond, *cible_seances;
    std::array<QSlider*, 5> curseurs;
    std::array<QLabel*, 5> valeurs;
    std::array<QLabel*, 4> valeurs_theme;   // hue and saturation of the last theme: of the ground, of the cells
};
