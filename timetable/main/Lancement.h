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
    const char* commande;   // object name of the button or menu entry: "KiFlaXP10", "Dido_Cong"
    QString programme;
    bool ferme_fenetres;                                // our other windows are closed first (MainFrm.Fermer_Fenetres)
    bool ancre;                                         // its window is then docked under ours
    QString (*ligne)(const EtatLancement&) = nullptr;   // its command line

    static const std::vector<Lancement>& Tous();

    // Starts it, or brings it to the front if it allows no second of its kind. False when it cannot be started: nothing happens then.
    // `billet` tells it who has logged in here.
    bool Lancer(const EtatLancement& etat, const QString& billet = {}) const;
};

// Looks once a second for the windows of the leave plan, the study plans and the exams, docks what appears under the main window,
// whose menus stay in reach, and stops.
class Ancrage : public QObject
{
    Q_OBJECT

public:
    // `place` gives the room under the main window; `ancree` gives it the focus back, but not from the exams.
    Ancrage(std::function<QRect()> place, std::function<void()> ancree, QObject* parent = nullptr);

    void Demarrer() { horloge.start(); }
    bool Cherche() const { return horloge.isActive(); }

    // What the desktop's own panels leave of the screen under a main window that ends there.
    static QRect Place(const QRect& libre, int bas_fenetre) { return {QPoint(libre.left(), bas_fenetre + 1), libre.bottomRight()}; }

private:
    void Ancrer();

    QTimer horloge;
    std::function<QRect()> place;
    std::function<void()> ancree;
};
