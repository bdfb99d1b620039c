#pragma once

#include "common/run/Contexte.h"
#include "common/tables/Domaine.h"
#include "timetable/attendance/EnteteSeance.h"
#include "timetable/attendance/RetardEnseignant.h"

#include <QDialog>

class KiFlaXP;
class QComboBox;
class QSpinBox;

// How many minutes a teacher came late to a session or left early.
class RetardDialog : public QDialog
{
    Q_OBJECT

public:
    RetardDialog(Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent = nullptr);

    // Opens the window at the pointer and waits for the answer, which `enregistrer` stores, or gives false.
    static void Ouvrir(
        Contexte& contexte, const SeancePointee& seance, const QStringList& enseignants, QWidget* parent, const Enregistreur& enregistrer);

    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Choisir_Enseignant();
    void Relire();
    void Montrer(const RetardEnseignant& retard);
    void Valider(const RetardEnseignant& retard);
    bool Enregistrer(const RetardEnseignant& retard);

    Contexte& contexte;
    SeancePointee seance;
    Enregistreur enregistrer = Aussitot(contexte.base);
    const Domaine connus{contexte.base, "Retard", "Nom"};
    QStringList noms;         // of all teachers
    QString enseignant;       // chosen, or typed: a stranger's, too
    RetardEnseignant connu;   // what the user saw of the record
    QComboBox* choix_enseignant;
    KiFlaXP *valider, *effacer;
    QSpinBox *minutes_retard, *minutes_avant;
};
