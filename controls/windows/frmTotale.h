#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class KiFlaXP;
class QLabel;
class QProgressBar;

// The progress of a run over many entries, with a button that stops it.
//
//     frmTotale avance(contexte, this, titre, noms.size());
//     for (const QString& nom : noms)
//         if (avance.Avancer(nom))
//             Imprimer(nom);
//
// Serie::Pour_Chacun does that, and lists the entries that failed.
class frmTotale : public QDialog
{
    Q_OBJECT

public:
    frmTotale(const Contexte& contexte, QWidget* parent, const QString& titre, int total);

    // The next entry begins, and is shown. False once the user has asked to stop: by the button, Escape, or closing the window.
    bool Avancer(const QString& nom = {});
    bool Arret_Demande() const { return arret; }
    void Expliquer(const QString& attendu);   // why the present entry takes so long

    void reject() override;

private:
    int fait = 0, total;
    bool arret = false;
    QProgressBar* barre;
    QLabel *pourcentage, *compte, *entree, *explication;
    KiFlaXP* annuler;
};

// For Patience: a batch tells of the wait in its own window, anything else in a small one that can cancel.
std::function<bool()> Faire_Patienter(const QString& attendu);
