#pragma once

#include "common/school/Calendrier.h"
#include "tools/studies/Dido.h"
#include "tools/studies/Listes.h"

#include <QPointer>
#include <QWidget>

class KiFlaXP;
class QCheckBox;
class QComboBox;
class QLabel;
class QLayout;
class QRadioButton;
class Tableau;

namespace Etudes
{
struct Reconstruction;

// The window of the study plans. Row 0 of its grid belongs to no line: a double click there fills a column.
class FenetreEtudes : public QWidget
{
public:
    explicit FenetreEtudes(Contexte& contexte);

protected:
    void closeEvent(QCloseEvent* evenement) override;

private:
    // FenetreEtudesConstruction.cpp
    QWidget* Construire_Filtres();
    QLayout* Construire_Commandes();
    void Construire_Grille();
    void Construire_Menu();
    KiFlaXP* Commande(const QString& nom, const QString& icone, const std::function<void()>& acte);
    void Remplir_Periodes();

    bool Quitter_Les_Lignes();   // asks about those that wait; false: stay
    void Choisir(const Filtre& filtre);
    void Montrer_Filtre();
    void Remplir_Categories();
    void Remplir_Classes();
    QString Montree(int colonne, const QString& texte) const;   // a stored text in the user's language
    void Montrer_Lignes();
    void Aller_A(int ligne, int colonne);

    bool Modifiable(int ligne, int colonne) const;
    QStringList Choix(int ligne, int colonne) const;
    void Activer(int ligne, int colonne);
    void Poser(int ligne, int colonne, const QString& montre);

    bool Exiger_Categorie();
    void Ajouter();
    void Coller();
    void Supprimer(int premiere, int derniere);
    void Remplir_Colonne(int colonne);
    bool Relire_Apres(const std::function<void()>& travail);        // false when it failed, which the user was told
    bool Enregistrer(const std::function<Dido::Bilan()>& ecrire);   // false while a row waits
    void Reconstruire(const std::function<Reconstruction()>& lire);
    void Reconstruire_Depuis_Emploi();
    void Ouvrir_Specialites();

    Contexte& contexte;
    Dido dido;
    std::vector<Calendrier::Tranche> periodes;   // as in choix_periode
    NomsArabes noms;
    QStringList categories;   // as in choix_categorie
    QWidget* choix_affichage = nullptr;
    QComboBox *choix_periode = nullptr, *choix_categorie = nullptr, *choix_classe = nullptr;
    QCheckBox* afficher_tout = nullptr;
    QRadioButton* specialistes_seuls = nullptr;
    QLabel *total = nullptr, *texte_debut = nullptr, *texte_fin = nullptr, *texte_annee = nullptr;
    Tableau* lignes_du_plan = nullptr;
    QPointer<QWidget> specialites;
};
}
