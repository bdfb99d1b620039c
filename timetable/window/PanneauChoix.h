#pragma once

#include "common/school/Calendrier.h"
#include "common/school/Listes.h"

#include <QObject>

class QCheckBox;
class QComboBox;
class QKeyEvent;
class QLabel;
class QListWidget;
class QRadioButton;
class QToolButton;
class QWidget;

// Panel sections "Emploi du Temps de", "Période :" and "Champs d'action :": whose timetable is shown, and when.
// Filling a list asks for nothing: only what the user does is told.
class PanneauChoix : public QObject
{
    Q_OBJECT

public:
    PanneauChoix(const Contexte& contexte, bool rattrapages, QObject* parent);

    void Disposer(bool bande);   // in the strip under the grid, or in the column beside it
    void Montrer_Genre(Vue::Genre genre);
    void Remplir_Noms(const std::vector<Listes::Nom>& noms, const QString& choisi);
    void Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches);
    void Montrer_Tranche(int rang, int ident);
    void Montrer_Semaine(const QString& semaine);            // "": the week cannot be chosen here
    void Montrer_Trouves(std::optional<qsizetype> nombre);   // teachers that the filter found, while it holds

    Listes::Filtre Filtre() const;
    QString Nom() const;
    QStringList Noms() const;            // all that the list offers, filled anew
    void Taper_Nom(QKeyEvent* lettre);   // the first one of a name, typed elsewhere
    void Montrer_Nom(const QString& nom);
    void Montrer_Souhaits(bool comptent);   // the entry dialog can change it, too
    void Verrouiller(bool verrou);          // while edits are not stored, nothing else can be shown

    void Ajouter(QWidget* bouton, Vue::Genre genre);        // at the end of the line of this option
    void Ajouter_Periode(QWidget* boite, QWidget* suite);   // beside "Période :", and under its list
    const std::vector<QWidget*>& Sections() const { return sections; }

signals:
    void Genre_Choisi(Vue::Genre genre);
    void Nom_Choisi(const QString& nom);
    void Noms_Demandes() const;   // another station may have added some since the list was filled
    void Tranche_Choisie(int rang);
    void Filtre_Change();
    void Souhaits(bool comptent);                    // refusals of teachers are conflicts
    void Noms_Restreints(const QStringList& noms);   // empty: all of them again
    void Selection_Demandee();                       // teachers by grade, status, types
    void Semaine_Demandee(int pas);                  // −1, +1; 0 is the week of today

private:
    QWidget* Semaines();
    QWidget* Emplois();
    QWidget* Periode();
    QWidget* Champs();
    QWidget* Choix_Zone();
    void Offrir_Selection();
    void Ouvrir_Selection(bool oui);
    void Restreindre();

    const Contexte& contexte;
    std::vector<QWidget*> sections;
    QWidget *section_emplois, *section_periode, *section_champs;
    std::array<QRadioButton*, 4> genres;
    std::array<QWidget*, 4> lignes_genre;
    QWidget *choix_genre, *zone;
    bool bande = false;
    int numero_zone = 0;
    QComboBox *choix_departement, *choix_nom, *choix_periode;
    QCheckBox *avec_souhaits, *du_departement, *avec_neutres;
    QLabel *numero_periode, *nombre_trouves, *semaine_montree = nullptr;
    QToolButton *filtrer_noms, *garder_noms;
    std::vector<QWidget*> semaines;
    QListWidget* selection;
};
