#pragma once

#include "common/run/Utilisateur.h"
#include "common/sessions/Temps.h"

#include <QObject>
#include <QRect>
#include <QTimer>

#include <functional>

// What the other programs are told about this one.
struct EtatLancement
{
    Langue langue = Langue::Francais;
    bool Skin_Actif = false;
    QString Style_Courant;
    bool Locale = true;
    Utilisateur utilisateur;
};

// One start of another program from the bar or its menus.
struct Lancement
{
    QString programme;
    QString ligne;                 // its command line
    bool ferme_fenetres = false;   // our other windows are closed first (MainFrm.Fermer_Fenetres)
    bool ancre = false;            // its window is then docked under ours
    QString fenetre;               // not started while this window exists

    static QStringList Commandes();   // all buttons and entries that start a program

    // `commande` is the object name of the button or menu entry: "KiFlaXP10", "Dido_Cong". An unknown one is an Erreur.
    static Lancement De(const QString& commande, const EtatLancement& etat);

    // Starts it, unless it runs already. False when it cannot be started: nothing happens then.
    // `billet` tells it who has logged in here.
    bool Lancer(const QString& billet = {}) const;
};

// Looks once a second for the windows of the leave plan, the study plans and the exams, docks what appears under the main window,
// whose menus stay in reach, and stops.
class Ancrage : public QObject
{
    Q_OBJECT

public:
    // `place` gives the room under the main window; `ancree` gives it the focus back, but not from the exams.
    Ancrage(std::function<QRect()> place, std::function<void()> ancree, QObject* parent = nullptr);

    void Demarrer() { Timer1.start(); }
    bool Cherche() const { return Timer1.isActive(); }

    // What the desktop's own panels leave of the screen under a main window that ends there.
    static QRect Place(const QRect& libre, int bas_fenetre) { return {QPoint(libre.left(), bas_fenetre + 1), libre.bottomRight()}; }

private:
    void Timer1_Timer();

    QTimer Timer1;
    std::function<QRect()> place;
    std::function<void()> ancree;
};
