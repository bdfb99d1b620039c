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

// Looks once a second for the windows of the leave plan and the study plans, docks the first that appears under the main
// window, and stops.
class Ancrage : public QObject
{
    Q_OBJECT

public:
    // `place` gives the room under the main window; `ancree` gives it the focus back.
    Ancrage(std::function<QRect()> place, std::function<void()> ancree, QObject* parent = nullptr);

    void Demarrer() { Timer1.start(); }
    bool Cherche() const { return Timer1.isActive(); }

    // The whole width under a main window of this height, less 30 pixels at the bottom.
    static QRect Place(const QSize& ecran, int hauteur_fenetre)
    {
        return {0, hauteur_fenetre, ecran.width(), ecran.height() - hauteur_fenetre - 30};
    }

private:
    void Timer1_Timer();

    QTimer Timer1;
    std::function<QRect()> place;
    std::function<void()> ancree;
};
