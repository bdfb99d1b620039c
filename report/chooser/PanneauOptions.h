#pragma once

#include "report/main/Demande.h"

#include <QGroupBox>

class QAbstractButton;
class QCheckBox;
class QComboBox;
class QDateEdit;
class QDoubleSpinBox;
class QFormLayout;
class QLabel;
class QLineEdit;
class QRadioButton;
class QSpinBox;

namespace Rapports
{
class OptionsGenerales;

// The options of the chosen report: a row for each, of which it shows those that Options_Montrees names.
class PanneauOptions : public QGroupBox
{
public:
    PanneauOptions(Contexte& contexte, OptionsGenerales& generales);

    void Commencer(Code code);   // with the first choices of this report
    void Choisir_Rapport(Code code);
    void Remplir_Listes();   // the department may be another
    // The same once records have changed. What is chosen and typed stays; an Erreur tells which name has gone.
    void Relire_Listes();
    void Fixer_Periode();   // the dates, by the kind of period
    void Lire_Seuils();     // who is barred, as the school's settings have it now, unless something else was typed

    Demande Demandee() const;   // with the general options
    bool Pour_Tous() const;     // "Tous" is offered and ticked
    void Enregistrer();         // the settings that were changed

private:
    void Creer_Listes();
    void Creer_Absences();
    void Creer_Plans();
    void Creer_Bilan();
    void Creer_Tournee();
    void Remplir_Choix();
    void Relier_Controles();
    QLabel* Ajouter(unsigned options, const char* etiquette, std::initializer_list<QWidget*> controles);

    void Lire_Choix(Demande& demande) const;
    void Remplir_Entrees();
    void Choisir_Entree();
    void Suivre_Date();
    void Poser_Dates(const Periode& periode);
    void Actualiser();

    Contexte& contexte;
    OptionsGenerales& generales;
    Code code = Code::Tous_Enseignants;
    QFormLayout* rangees;
    std::vector<unsigned> options_rangees;   // a row shows when one of its options does
    unsigned contenu_groupe = 0;             // Option::Categorie or Option::Classe
    Empreinte lues;                          // the lists of names
    std::vector<Etudiant> etudiants;
    std::vector<std::pair<QAbstractButton*, bool>> premiers_choix;
    QDate date_montree;
    QDate date_tapee;           // the first date: its week, month or day is meant from then on, not today's
    bool condense_lu = false;   // as the settings had it
    int semaines_lues = 0;
    double taux_lu = 0;

    QComboBox *choix_entree, *choix_groupe, *choix_etudiant;
    QComboBox *quels_enseignants, *choix_grade, *quelles_matieres, *choix_type, *choix_matiere;
    QComboBox *choix_type_distribue, *regroupement, *departement_distribue, *matiere_du_plan, *choix_zone;
    QComboBox* sorte_periode;
    QCheckBox *selon_sexe, *seances_groupees, *noms_seuls, *supplementaires_seuls, *absences, *rattrapages, *devoirs, *ecriture_condensee;
    QCheckBox *par_salle, *masquer_sans_enseignant, *masquer_classes, *avec_enseignant, *pour_tous, *par_courriel;
    QRadioButton *choix_feminin, *choix_masculin, *forme_normale, *selon_plan, *selon_matieres;
    QDateEdit *champ_debut, *champ_fin;
    QSpinBox* champ_semaines;
    QDoubleSpinBox* champ_taux;
    QLineEdit* champ_adresse;
    QLabel *titre_seuil, *titre_entree, *titre_groupe, *titre_debut, *nom_du_jour, *sans_option;
};
}
