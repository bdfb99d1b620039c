#pragma once

#include "common/school/Calendrier.h"
#include "common/school/Listes.h"

#include <QScrollArea>

class Colonnes;
class QComboBox;
class QKeyEvent;
class QToolButton;

// What the sections of the command panel are made of.
namespace Panneau
{
// A heading, with `fin` at its end, over the lines that are added to its QVBoxLayout.
QWidget* Section(const QString& nom, const QString& titre, const std::vector<QWidget*>& fin = {});
QComboBox* Liste(const QString& nom);   // it stays narrow

// Both fill a list without a signal. It shows `choisi`; if that is not among the names, its first entry.
void Remplir_Noms(QComboBox* liste, const std::vector<Listes::Nom>& noms, const QString& choisi);
void Remplir_Tranches(QComboBox* liste, const std::vector<Calendrier::Tranche>& tranches, Langue langue);
QStringList Noms(const QComboBox* liste);   // as they are stored

// What is typed over the week, or after the choice of whose it is, begins a name in the list of names.
bool Commence_Un_Nom(const QWidget* fenetre, const QKeyEvent* touche);
void Taper_Nom(QComboBox* liste, QKeyEvent* lettre);

QToolButton* Bouton_Verifier(const QString& nom);   // it stays down while the counts are shown
}

// The command panel: its sections stand below one another beside the grid, or side by side under it.
class PanneauCommandes : public QScrollArea
{
    Q_OBJECT

public:
    static constexpr int largeur = 200;   // of the screen that the grid does not cover
    static int Largeur(bool arabe);       // … with the grid's scroll bar, beside which the panel has its own in Arabic

    // Sections of one place follow one another as they were added.
    enum Place { Haut, Choix, Milieu, Bas };

    PanneauCommandes();
    void Ajouter(QWidget* section, Place place);

    void Disposer_Panneau_Droite(bool gauche);   // on the left of a mirrored horizontal grid
    void Disposer_Panneau_Bas();

signals:
    void Detache();   // taken by its ground, it follows the mouse and leaves its place: only where the window listens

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
