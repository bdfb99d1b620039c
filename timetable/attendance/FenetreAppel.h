#pragma once

#include "common/run/Contexte.h"
#include "timetable/attendance/Appel.h"

#include <QDialog>

class QTableWidget;
class QTableWidgetItem;

// The roll call sheet of a session.
class EtudiantDialog : public QDialog
{
    Q_OBJECT

public:
    EtudiantDialog(Contexte& contexte, const SeancePointee& seance, QWidget* parent = nullptr);

    // Opens the sheet at the pointer and waits for the answer. `verifier` throws when the session is no longer what was clicked; nothing is
    // stored then.
    static void Ouvrir(
        Contexte& contexte, const SeancePointee& seance, QWidget* parent, const std::function<void()>& verifier = [] {});

    void reject() override;   // by its frame or with Escape: several ticks are not lost unasked

private:
    enum Colonne { Justifs, Absences };

    void Construire_Liste();
    QLayout* Boutons_Hauteur();
    void Remplir();
    void Suivre(QTableWidgetItem* touche);
    void Cocher_Tous();
    void Enregistrer();

    Contexte& contexte;
    Appel appel;
    std::function<void()> verifier = [] {};
    bool corriger;   // may take absences back, and excuse
    QTableWidget* liste_etudiants;
};
