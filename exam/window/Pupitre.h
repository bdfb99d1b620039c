#pragma once

#include "controls/week/Clavier.h"
#include "exam/window/ExamensMontres.h"

class BarreEmploi;
class GrilleSemaine;
class PanneauCommandes;
class TitreEmploi;

namespace Vodura
{
class PanneauAffichage;
class PanneauChoix;

// The desk at which the rooms of the exam window work: what is shown, the edit lock, places for their controls and keys, and the
// signals between them and the window. A room is made with it, and never sees the window's class or another room.
class Pupitre : public QObject
{
    Q_OBJECT

public:
    Pupitre(Contexte& contexte, QWidget& fenetre);

    Contexte& contexte;
    ExamensMontres emploi;
    Affichage affichage;

    // Only `contexte.Locale` edits. Who does not see everything sees his own duties and their classes.
    bool Voit_Tout() const { return Listes::Completes(contexte); }

    // The edit lock: while it is on, nothing else can be shown, and "Valider" and "Annuler" can be pressed.
    void fLock() { Verrouiller(true); }
    void funLock() { Verrouiller(false); }
    bool Changed() const { return verrou; }
    // For what must agree with the stored exams: throws Erreur while edits wait, and takes the lock so that the user can settle them.
    void Exiger_Enregistre();

    // Stores what is pending and releases the lock; false when that failed, as the user knows. The room that saves sets it, and
    // the window calls it for "Valider" and for a Yes to its question.
    std::function<bool()> Valider;

    QWidget& fenetre;   // parent of a room's dialogs and messages
    GrilleSemaine& grille;
    PanneauChoix& choix;
    PanneauCommandes& panneau;
    BarreEmploi& barre;
    TitreEmploi& titre;
    PanneauAffichage& vues;
    Clavier clavier;

signals:
    // What the rooms are told, in this order.
    void Examens_Lus();       // the stored week was read: another name, week or semester, or "Annuler". Nothing is pending any more
    void Semaine_Remplie();   // the cells were filled and have no marks: rooms set theirs in `emploi.semaine`
    void Semaine_Montree();   // the grid shows them
    void Verrou_Change(bool verrou);
    void Menu_Demande(QPoint ecran);   // the right button was pressed on the ground

    // What a room asks of the window, which does it at once and tells the user of a failure.
    void Montrer_Semaine();                 // fills the cells from `emploi.brouillon`: after an edit
    void Recouvrir(const Semaine& autre);   // the grid shows this until the next filling; `emploi` does not hear of it
    void Afficher_Examens();                // reads afresh; like the next one, nothing under the edit lock
    void Choisir(Vue::Genre genre, const QString& nom);
    void Disposer();   // a size or the font in `affichage` has changed; what has a box is set by `vues.Regler`
    void Zoom_Demande();
    void Horaires_Demandes(bool controle);   // the hours of the exam weeks, or of the control weeks

private:
    void Verrouiller(bool oui);

    bool verrou = false;
};
}
