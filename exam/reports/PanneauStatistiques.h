#pragma once

#include "controls/output/PanneauRapport.h"

class KiFlaXP;
class QComboBox;

namespace Vodura
{
class Pupitre;

// The report panel of the exam window: the buttons and options of its reports, and where its list is printed and exported.
class PanneauStatistiques : public PanneauRapport
{
public:
    enum Rapport { Aucun, Verification, Charges, Occupation };

    PanneauStatistiques(Pupitre& pupitre);

    // In place of the last one, with the chooser that belongs to it.
    void Montrer(Rapport rapport, const QString& titre, const QStringList& lignes = {}, const QString& sous_titre = {});
    void Offrir_Jours();   // those of the shown week. The chosen one stays where it has it
    int Tranche() const;   // whose duties are listed; 0 for the whole year

    KiFlaXP *const verifier, *const lister_charges, *const lister_occupation, *const ouvrir_planning;
    QComboBox *const choix_enseignant, *const choix_jour, *const choix_seance;
    QCheckBox *const toute_l_annee, *const toutes_les_semaines, *const seance_unique, *const avec_classeur;

protected:
    QString Dossier_Fichiers() const override;
    QString Exporter() override;

private:
    Pupitre& pupitre;
};
}
