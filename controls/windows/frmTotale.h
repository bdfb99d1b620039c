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

    void reject() override;

private:
    int fait = 0, total;
    bool arret = false;
    QProgressBar* PBar1;
    QLabel *Percent1, *Percent2, *Entree;
    KiFlaXP* Command1;
};
