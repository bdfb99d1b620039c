#pragma once

#include "controls/windows/Intervalle.h"
#include "timetable/loads/ListeCharges.h"

#include <QObject>

class KiFlaXP;
class PanneauStatistiques;
class Pupitre;
class QCheckBox;
class QComboBox;
class ReglagesCharges;

// What the statistics panel offers about loads: the list of all teachers with its exports, and each teacher's documents.
class CommandesCharges : public QObject
{
public:
    CommandesCharges(Pupitre& pupitre, Charges& charges, std::function<bool()> Mode_PDF);

    bool Toute_Annee() const;
    // The window shows another teacher: an open list of loads follows it.
    void Suivre(const ChargesEnseignant& enseignant);

private:
    void Placer_Controles();
    void Ouvrir();
    void Remplir_Enseignants();
    void Proposer_Enseignant_Montre();
    void Charge_Des_Enseignants();
    void Lister_Charges(ListeCharges::Stockage de_tous);
    void Choisir_Enseignant();
    void Recalculer();
    void Exporter();
    void Tirer_Documents();
    bool Demander_Intervalle();
    void Dire_Anomalies(const QStringList& anomalies);

    int Periode() const;
    QString Epoque() const;
    QString Choisi() const;

    Pupitre& pupitre;
    Contexte& contexte;
    Charges& charges;
    std::function<bool()> Mode_PDF;   // timetables go into files, and so does a copy of each workbook
    PanneauStatistiques& panneau;
    KiFlaXP *calculer_charges, *tirer_documents;
    QComboBox* choix_enseignant;
    QCheckBox *tous_les_enseignants, *toute_l_annee, *avec_bilan, *avec_details;
    ReglagesCharges* reglages;
    Intervalle intervalle;     // of the last statement
    QString epoque_exportee;   // of the list in Charges.txt
    bool en_cours = false;     // documents are being made
};
