#pragma once

#include "common/run/Contexte.h"
#include "controls/forms/ChampsLies.h"
#include "controls/forms/Formulaire.h"

class KiFlaXP;

// Departments, chairs, class categories, classes and semesters, each with its navigator.
class ListesReference : public QWidget
{
    Q_OBJECT

public:
    explicit ListesReference(Contexte& contexte);

    void Ecrire();   // stores every row that was typed into
    void Relire_Tranches();

signals:
    void Semaines_Demandees();   // "Création /Semaine"

private:
    QWidget* Boutons(
        Fiche* fiche, const QString& ajouter, const QString& supprimer, const std::function<void()>& ajout = {}, KiFlaXP* autre = nullptr);
    QWidget* Departements();
    QWidget* Tranches();
    QWidget* Categories();
    void Ajouter_Classes(QVBoxLayout* contenu);

    void Supprimer(Fiche* fiche);
    void Choisir_Categorie(const QString& nom);
    void Nommer_Classe();
    void Ajouter_Classe_Suivante();
    void Actualiser_Listes();

    Base& base;
    Fiche *departements, *chaires, *categories, *classes, *tranches;
    QLineEdit* nom_classe;
    QComboBox *departement_chaire, *categorie_classe, *departement_categorie, *chaire_categorie, *numero_tranche, *annee_categorie;
};
