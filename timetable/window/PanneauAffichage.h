#pragma once

#include "common/sessions/Vue.h"
#include "timetable/window/Affichage.h"

#include <QWidget>

class QCheckBox;
class QGridLayout;
class QToolButton;
class QLabel;

// Panel section "Affichage": what the sessions and the grid show.
class PanneauAffichage : public QWidget
{
    Q_OBJECT

public:
    PanneauAffichage();
    void Disposer(bool bande);   // in the strip under the grid, or in the column beside it

    void Montrer(const Affichage& affichage);
    void Lire(Affichage& affichage) const;   // what the boxes say
    // The marks over the sessions. A teacher's can be hidden, and outside the attendance mode switched to the other kind.
    void Montrer_Marques(const QString& icone, const QString& mot, bool masquables, bool a_choisir);
    bool Choix() const;   // the marks over the sessions are shown
    bool Marques_Montrees(const Vue& vue) const { return Choix() || vue.genre != Vue::Enseignant; }
    void Ajouter(QWidget* bouton);   // at the end of the heading
    void Verrouiller(bool verrou);

signals:
    void Change();
    void Refus_Change();

private:
    std::vector<std::pair<QCheckBox*, bool Affichage::*>> boites;
    QGridLayout* lignes;
    QWidget* titre;
    QLabel* sous_titre;
    QCheckBox* avec_marques;
    QToolButton* changer_marques;
};
