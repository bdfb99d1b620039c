#pragma once

#include "report/main/Demande.h"

#include <QGroupBox>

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

    void Choisir_Rapport(Code code);   // its list is filled anew
    void Fixer_Periode();              // the dates, by the kind of period
    void Lire_Seuils();                // who is barred, as the school's settings have it now, unless something else was typed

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
    void Actualiser();

    Contexte& contexte;
    OptionsGenerales& generales;
    Code code = Code::Tous_Enseignants;
    QFormLayout* rangees;
    std::vector<unsigned> options_rangees;   // a row shows when one of its options does
    unsigned contenu_combo11 = 0;            // Option::Categorie or Option::Classe
    std::vector<Etudiant> etudiants;
    bool condense_lu = false;   // as the settings had it
    int semaines_lues = 0;
    double taux_lu = 0;

    QComboBox *Combo10, *Combo11, *Combo12;                        // the report's list; a category or class; a student
    QComboBox *Combo4, *Combo5, *Combo3, *Combo8, *Combo17;        // which teachers, grade; which subjects, type, subject
    QComboBox *Combo15, *Combo16, *Cb_Dep2, *Combo4Bis, *CbZone;   // distribution: type, grouping, department; plans
    QComboBox* CbNotes;
    QCheckBox *Check2, *CheckG, *Chk_MatOnly, *ChK_Pos, *Chk_Absence, *Chk_Ratrapage, *Chk_Ds, *Chk_Condense;
    QCheckBox *Check3, *Chk_SENS, *Chk_Nom_Classes, *Chk_Ens, *Chk_Tous, *ChK_Mail;
    QRadioButton *Option1, *Option2, *Option4, *OptEtude, *OptMatiere;
    QDateEdit *Text1, *Text2;
    QSpinBox* Nbr_SemT2;
    QDoubleSpinBox* Taux_PMT2;
    QLineEdit* Adresse;
    QLabel *Lab_Entree, *Lab_Groupe, *Lab_Debut, *Cjour, *Sans_Option;
};
}
