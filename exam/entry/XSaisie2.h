#pragma once

#include "common/school/NomsArabes.h"
#include "exam/editing/Edition.h"
#include "exam/entry/OffreSaisie.h"
#include "exam/entry/Saisie.h"

#include <QDialog>

class ListeChoix;
class QCheckBox;
class QGroupBox;
class QLabel;
class QLineEdit;
class QListWidget;
class QListWidgetItem;

namespace Vodura
{
// The dialog that enters, changes or clears the exam of one cell. Accepted: the edit is pending.
// Its list of classes is the one thing that writes to the file at once.
class XSaisie2 : public QDialog
{
    Q_OBJECT

public:
    XSaisie2(Contexte& contexte, const ExamensMontres& emploi, Edition& edition, const Edition::Cible& cible, bool RefEns, QWidget* parent);

signals:
    void Dupliquee();   // a class was given the exam

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    // XSaisie2Construction.cpp
    void Construire();
    QLayout* Champs_Examen();
    QWidget* Cadre_Enseignants();
    QWidget* Cadre_Salles();
    QLayout* Colonne_Classes();
    QLayout* Ligne_Boutons();

    // XSaisie2.cpp
    Seine Seine_Cellule() const;
    OffreSaisie::Options Options() const;
    Saisie Lire_Boites() const;
    void Remplir_Listes();
    void Changer_Offre();
    void Remplir_Gens(const OffreSaisie::Listes& listes);
    void Suivre_Horaire();
    void Placer_Valeurs(const Saisie& saisie);
    void Choisir_Matiere();
    void Choisir_Classe();
    void Expliquer_Absents();
    void Colorer_Enseignant(ListeChoix* boite);
    void Cocher_Classes_Seance();
    void Suivre_Coche(QListWidgetItem* classe);
    void Dupliquer_Seance(QListWidgetItem* classe);
    bool Inchangee(const Saisie& saisie) const;
    bool Coche_Sans_Examen();
    void Valider();
    void Effacer();

    Contexte& contexte;
    const ExamensMontres& emploi;
    Edition& edition;
    const Edition::Cible cible;
    const OffreSaisie offre;
    NomsArabes arabes;
    std::optional<OffreSaisie::Listes> tous;   // taken or not, once letters have led to nobody
    Creneau horaire_liste;                     // at which supervisors and rooms are free
    int Type_Courant = 0, duree_minimum = Saisie::duree_minimum;
    bool matiere_retiree = false;   // by the choice of a class, not by the user
    bool coche_suivie = false;

    ListeChoix *choix_classe, *choix_matiere;
    std::array<ListeChoix*, 3> surveillants;
    std::array<ListeChoix*, Examen::salles> salles;
    QLineEdit *champ_duree, *champ_debut, *champ_responsables;
    QCheckBox *toute_l_annee, *seance_commune;
    QLabel *compte_matieres, *compte_enseignants, *compte_salles, *conseil;
    QGroupBox* cadre_enseignants;
    QListWidget* liste_classes;
};
}
