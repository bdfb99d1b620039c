#pragma once

#include <QScrollArea>

class Colonnes;

// The command panel: its sections stand below one another beside the grid, or side by side under it.
class PanneauCommandes : public QScrollArea
{
    Q_OBJECT

public:
    static constexpr int largeur = 198;   // of the screen that the grid does not cover
    static int Largeur(bool arabe);       // … with the grid's scroll bar, beside which the panel has its own in Arabic

    // Sections of one place follow one another as they were added.
    enum Place { Haut, Choix, Milieu, Bas };

    PanneauCommandes();
    void Ajouter(QWidget* section, Place place);

    void Disposer_Panneau_Droite(bool gauche);   // on the left of a mirrored horizontal grid
    void Disposer_Panneau_Bas();

signals:
    void Detache();   // taken by its ground, it follows the mouse and leaves its place in the window

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Loger_Barre();
    void Detacher();
    void Peindre_Filets();

    Colonnes* sections;
    QMargins marges;               // of the column, while it does not scroll
    std::vector<Place> places;     // of the sections, in their order
    std::optional<QPoint> prise;   // where the mouse holds it, in its own place
};
