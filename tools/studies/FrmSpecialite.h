#pragma once

#include "common/run/Contexte.h"
#include "tools/studies/Listes.h"
#include "tools/studies/Service.h"

#include <QWidget>

class QButtonGroup;
class QComboBox;
class QGridLayout;
class QLabel;
class QLayout;
class QLineEdit;

namespace Etudes
{
// The subjects and the classes of one teacher at a time. What is picked is stored at once, what is typed when its box is left.
class FrmSpecialite : public QWidget
{
public:
    // With the name of a teacher, no other one can be chosen.
    explicit FrmSpecialite(Contexte& contexte, const QString& enseignant = {}, QWidget* parent = nullptr);

protected:
    void changeEvent(QEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;

private:
    QLayout* Construire_Commandes();
    QLayout* Construire_Choix();
    QLayout* Construire_Cases();
    void Construire_Matiere(QGridLayout* grille, int place);
    void Construire_Classe(QGridLayout* grille, int place);
    void Construire_Listes();
    void Remplir_Enseignants(const QString& impose);
    void Etendre(bool etendue);

    void Choisir_Enseignant(int rang);
    void Choisir_Matiere(int place);
    void Remplir_Matieres(int place);
    void Remplir_Classes(int place);
    void Ouvrir_Liste(QComboBox* liste, QLineEdit* sur);
    bool Peut_Enlever(const std::vector<Affectation>& affectations);   // asks, and names them
    void Prendre_Saisies();                                            // an Erreur tells which names were refused
    bool Enregistrer();                                                // false when the user was told why not
    void Compter_Libres();
    void Montrer();

    Contexte& contexte;
    NomsArabes noms;
    QStringList enseignants;          // as in choix_enseignant
    std::optional<Service> service;   // none without a teacher
    int enseignant_montre = -1, matiere_montree = 0;
    int Indice_Courant = 0;   // the slot or the class box that a list lies over

    QComboBox *choix_enseignant = nullptr, *liste_matieres = nullptr, *liste_classes = nullptr;
    QLineEdit* champ_prenom = nullptr;
    QLabel *classes_libres = nullptr, *specialite_actuelle = nullptr, *matiere_des_classes = nullptr;
    QButtonGroup* choix_matiere = nullptr;
    QWidget *cases = nullptr, *bouton_etendre = nullptr, *bouton_reduire = nullptr;
    std::vector<QLineEdit*> champs_matieres, champs_classes;
    QWidgetList des_classes;   // usable while a subject is selected
    QWidgetList du_bas;        // hidden in the reduced window
};
}
