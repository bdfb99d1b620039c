#pragma once

#include "timetable/entry/OffreSaisie.h"

#include <QDialog>
#include <QTimer>

class Edition;
class FiltreSaisie;
class KiFlaXP;
class ListeChoix;
class PagePartie;
class QCheckBox;
class QComboBox;
class QLabel;
class QLineEdit;
class QListWidget;
class QStackedWidget;
class QTabWidget;
class QToolButton;
class UpDown;

// The dialog that enters one session. It stores nothing: it changes the week that it was given.
class XSaisie : public QDialog
{
    Q_OBJECT

public:
    // Runs the dialog and hands the result to the edits of the week. True: there is something to store.
    static bool Ouvrir(
        Contexte& contexte, OffreSaisie& offre, Edition& edition, const DemandeSaisie& demande, Semaine& semaine, QWidget* parent);

    XSaisie(Contexte& contexte, OffreSaisie& offre, const DemandeSaisie& demande, const Semaine& semaine, QWidget* parent = nullptr);

    const Cellule& Resultat() const { return cellule; }          // the cell after "Valider"
    const QStringList& Communes() const { return communes; }     // other classes that share the session
    const QStringList& Partantes() const { return partantes; }   // those that shared it, and no longer do
    bool Effacee() const { return effacee; }                     // the session goes away …
    bool Toutes() const;                                         // … for these classes too

    void Valider();
    void Effacer();

protected:
    void showEvent(QShowEvent* evenement) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    PagePartie* Page_Montree() const;
    void Montrer_Page(int bloc);
    void Commencer_Par_La_Matiere();
    void Construire();
    QLayout* Ligne_Haut();
    QWidget* Onglet_Semaine(int semaine);
    QLayout* Ligne_Groupes(int semaine);
    QWidget* Onglets_Groupes(int semaine);
    QWidget* Avec_Filtres(QWidget* page);
    void Relier_Premiere_Partie();
    QLayout* Ligne_Horaire();
    QLayout* Ligne_Places();
    QLayout* Ligne_Boutons();
    void Charger_Textes();

    void Remplir_Depuis_Cellule();
    void Remplir_Listes();
    void Refaire_Listes();    // for other hours or weeks; what was chosen stays
    void Montrer();           // the session in the controls
    void Relever();           // what the controls say
    Cellule Ecrite() const;   // the cell with what was entered
    bool Inchangee() const;
    bool Manque_Matiere(bool en_semaine_b);
    void Expliquer_Absents();

    void Choisir_Semaine(bool toutes);
    void Choisir_Groupes(int rang_semaine);
    void Accorder_Groupes(int rang_semaine);
    void Montrer_Type(ListeChoix* liste, int type);
    int Type_De(const ListeChoix* liste) const;
    void Choisir_Type(ListeChoix* liste);
    void Changer_Minutes();
    void Changer_Duree(int pas);
    void Changer_Debut(int pas);
    void Suivre_Debut();
    bool Seance_Occupee();
    bool Verifier_Debut();

    std::optional<int> Type_Usuel() const;
    void Choisir_Matiere();
    void Montrer_Libelle();
    void Lister_Specialistes();
    void Passer_A_La_Matiere();
    void Choisir_Specialiste();
    QString Dire_Occupe(const QString& enseignant) const;
    void Choisir_Salle();
    void Copier_Partie(int de, int vers);
    void Marquer_Charge(ListeChoix* liste);

    void Choisir_Commune();
    void Remplir_Liste_Classes();
    void Refaire_Liste_Classes();
    void Lister_Classes(const ClassesCommunes& trouvees, const QStringList& cochees);
    QStringList Cochees() const;
    void Decocher_Classes();
    void Montrer_Liste_Classes(bool ouverte);
    void Relever_Communes();
    bool Relever_Partantes();
    void Dissocier();
    void Inverser_Categorie(const QString& classe);
    void Verifier_Places();

    void Ouvrir_Filtre(int genre);

    Contexte& contexte;
    OffreSaisie& offre;
    DemandeSaisie demande;
    const Semaine semaine;
    Cellule cellule;
    Saisie saisie, a_l_ouverture;
    Creneau horaire_liste;   // the hours that the lists were made for
    QStringList communes, partantes, communes_a_l_ouverture;
    bool ajustee = false;   // at the opening: a date lies in one week, and its room may be taken
    bool effacee = false;
    bool classes_listees = false;
    bool celon_dido = false;   // the box "Selon le Plan": off until the criteria of the subjects are opened
    bool montree = false;
    std::optional<int> type_usuel;               // of the subject that the type goes with
    QString enseignant_avant, enseignant_avec;   // before and after the last subject was chosen

    QCheckBox *toutes_les_semaines, *seance_commune, *devoir_surveille, *toutes_les_classes;
    ListeChoix *choix_classe, *classe_proposee, *type_a, *type_b, *type_debut;
    std::array<QComboBox*, 2> groupes;   // how many groups the class has in week A, in week B
    QTabWidget* onglets_semaines;
    std::array<QTabWidget*, 2> pages_groupes;
    std::array<PagePartie*, 6> pages;
    QStackedWidget *page_semaine_a, *corps;
    std::array<FiltreSaisie*, 3> filtres;
    KiFlaXP* valider;
    QToolButton *ouvrir_classes, *fermer_classes, *nombre_communes;
    QListWidget* liste_classes;
    QLabel *titre_groupes, *numero_type_a, *numero_type_b, *numero_type_debut, *secondes, *nombre_listees, *numero_seance;
    QLineEdit *champ_duree, *champ_debut, *champ_minutes;
    UpDown *pas_duree, *pas_debut;
    QLabel *nombre_etudiants, *capacite_classes, *places_salle, *depassement;
    QTimer clignotement;
};
