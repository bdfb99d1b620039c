#pragma once

#include "common/run/Contexte.h"
#include "common/run/LigneCommande.h"
#include "platform/Visionneuse.h"
#include "tools/import/Cible.h"

#include <QWidget>

class KiFlaXP;
class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;
class QRadioButton;

namespace Import
{
class CadreDestination;
class CadreSource;

// The window of the import: a source above, the table below. "Tester" builds the rows, "Valider" stores them.
class Importation : public QWidget
{
    Q_OBJECT

public:
    Importation(Contexte& contexte, const LigneCommande& ligne);

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    QLayout* Construire_Choix();
    QWidget* Construire_Options();
    QLayout* Construire_Commandes();
    QLayout* Construire_Pied();
    void Preparer_Grilles();
    void Suivre_Commande(const LigneCommande& ligne);

    void Lister_Tables();
    void Afficher_Champs_Table(const QString& table);

    QString Fichier_Texte() const;   // "" when the source is none
    void Choisir_Source();
    void Ouvrir_Source();
    void Apercu_Texte();
    void Lire_Tout();
    QString Choisir_Delimiteur(const QString& debut);
    bool Peut_Perdre_La_Source();

    std::optional<Rangees> Lignes_Source();   // nothing when the user gives up
    void Tester();
    bool Permise(const Liaisons& liaisons);
    void Lire_Enregistrements();
    void Montrer(Rangees nouvelles, Liaisons faites_avec, Rangees titres = {});
    void Donner(int colonne, const QString& valeur);
    void Valider();
    bool Est_Perimee(const Liaisons& liaisons) const;   // the source or its columns have changed since the rows were made
    bool Peut_Effacer(const Rangees& stockees, const Rangees& nouvelles, const Liaisons& liaisons);
    void Enregistrer();

    Contexte& contexte;
    std::optional<Cible> cible;
    Rangees rangees;                          // to be imported
    Rangees ecartees;                         // titles and totals that stood between them
    std::optional<Rangees> enregistrements;   // of the table, as they were read into the source grid
    Liaisons Colonnes_Source;                 // that they were built with
    Liaisons numeros_montres;                 // the numbers above them: a list before may have left them there
    int changements_montres = 0;              // of the source grid, when the rows were made
    int changements_gardes = 0;               // of the source grid, that were imported or written into a file
    Visionneuse Appli_Source;

    CadreSource* source = nullptr;
    CadreDestination* destination = nullptr;
    QString titre_destination;
    QLineEdit* champ_fichier = nullptr;
    QComboBox* choix_table = nullptr;
    QCheckBox *tout_lire = nullptr, *sans_guillemets = nullptr, *effacer_anciens = nullptr, *sauter_premiere = nullptr;
    std::vector<std::pair<QRadioButton*, QString>> delimiteurs;   // and the sign that each stands for
    KiFlaXP *valider = nullptr, *tester = nullptr, *lister_tables = nullptr, *affecter_table = nullptr, *lire_enregistrements = nullptr,
            *controler = nullptr, *fermer = nullptr;
    QLabel *lignes_a_importer = nullptr, *lignes_de_la_table = nullptr, *titre_non_conformes = nullptr, *non_conformes = nullptr,
           *conseil = nullptr;
};
}
