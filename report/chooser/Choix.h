#pragma once

#include "controls/output/Serie.h"
#include "report/viewer/FrmData.h"

#include <QElapsedTimer>

#include <deque>

class QComboBox;

namespace Rapports
{
class OptionsGenerales;
class PanneauOptions;

// The chooser, the main window of the report program: "OK" turns its choices into a request, and sends the report to the viewer,
// the printer or the mail.
class Choix : public QWidget
{
public:
    explicit Choix(Contexte& contexte);

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    void Choisir_Rapport();
    void Relire();
    void Valider();
    void Travailler(const std::function<void()>& travail);
    void Arreter();
    void Regler_Boutons();
    bool Avancer(int rang, int total, const QString& nom);

    void Annoncer_Lecture();
    void Montrer_Suivante();
    void Expedier_Tout(const std::vector<Demande>& demandes);
    void Faire_Classeurs(const Demande& demande);
    bool Fermer_Vue();   // false when the reader keeps it open

    Contexte& contexte;
    OptionsGenerales* generales;
    PanneauOptions* options;
    QComboBox* choix_rapport;
    KiFlaXP *valider, *annuler;
    QLabel *compte, *message;   // how far the work has come; what it is at, or what came of it
    std::unique_ptr<FrmData> vue;
    std::optional<Code> choisi;   // the report that the options were set for

    std::deque<Demande> a_montrer;   // of a run through the viewer: the next one opens when the last is closed
    int Compteur_Auto = 0;           // how many of them were shown
    bool Gr_Classe = false;          // see Generales
    Serie::Tache tache{this, [this] { Regler_Boutons(); }};
    QElapsedTimer depuis_evenements;
};
}
