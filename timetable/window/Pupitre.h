#pragma once

#include "timetable/conflicts/Conflits.h"
#include "timetable/styles/StyleFenetre.h"
#include "timetable/window/Affichage.h"
#include "controls/week/Clavier.h"
#include "timetable/window/EmploiMontre.h"

class BarreEmploi;
class GrilleSemaine;
class PanneauAffichage;
class PanneauChoix;
class PanneauCommandes;
class PanneauStatistiques;
class TitreEmploi;

// The desk at which the rooms of the timetable window work: what is shown, the edit lock, places for their controls and keys, and
// the signals between them and the window. A room is made with it, and never sees the window's class or another room.
class Pupitre : public QObject
{
    Q_OBJECT

public:
    Pupitre(Contexte& contexte, bool rattrapages, QWidget& fenetre);

    Contexte& contexte;
    EmploiMontre emploi;
    Affichage affichage;
    StyleFenetre style;
    Conflits conflits;

    // The edit lock: while it is on, nothing else can be shown.
    void fLock() { Verrouiller(true); }
    void funLock() { Verrouiller(false); }
    bool Changed() const { return verrou; }

    // The shown week and the names, as other stations have stored them by now. Erreur when one of these has renamed or deleted whose week
    // it is, and no session bears the name any more.
    void Relire();

    QWidget& fenetre;   // parent of a room's dialogs and messages
    GrilleSemaine& grille;
    PanneauChoix& choix;
    PanneauCommandes& panneau;
    BarreEmploi& barre;
    TitreEmploi& titre;
    PanneauAffichage& vues;
    PanneauStatistiques& statistiques;
    Clavier clavier;

signals:
    // What the rooms are told.
    void Emploi_Affiche();    // the stored week was read: another name, semester or week, or the same one afresh
    void Semaine_Montree();   // the grid shows the week as it stands: after each reading and each edit
    void Verrou_Change(bool verrou);
    void Fond_Change();    // `affichage.Couleur_Fond`
    void Quitter_Dido();   // the study plan is in the way

    // What a room asks of the window, which does it at once and tells the user of a failure.
    void Montrer_Semaine();   // as it stands, edits included
    void Afficher_Emploi();   // from the stored sessions; like the next two, nothing under the edit lock
    void Raf_Seances();       // … with the teacher's picture: only cells that differ are painted again
    void Raf_Memoire();       // … and with the titles and layout; the names to choose from stay as they are
    void Choisir(Vue::Genre genre, const QString& nom);
    void Choisir_Examens(int Semn, bool OpResp);   // week 0: the sessions again
    void Disposer();                               // `affichage`, `style` or the hours have changed
    void Rendre_Style();
    void Montrer_Emp_Ens(const QString& enseignant);
    void Enregistre();   // other stations should read again

private:
    void Verrouiller(bool oui);

    bool verrou = false;
};
