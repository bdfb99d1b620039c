#pragma once

#include "common/run/LigneCommande.h"
#include "tools/occupation/Dessin.h"

#include <QWidget>

class ChoixPalette;
class ChoixPeriode;
class KiFlaXP;
class QCheckBox;
class QComboBox;
class QDateEdit;
class QLabel;
class QLayout;
class QRadioButton;
class QSpinBox;
class Toile;

namespace Zedara
{
// The program's one window: the choices, and under them a page of rooms.
class FenetreOccupation : public QWidget
{
public:
    explicit FenetreOccupation(
        Contexte& contexte, const LigneCommande& ligne = LigneCommande(), const QDate& aujourdhui = QDate::currentDate());

    const std::vector<Zone>& Zones() const { return zones; }

protected:
    void keyPressEvent(QKeyEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;

private:
    // PlClasseConstruction.cpp
    QCheckBox* Option(const QString& nom, bool cochee = false);   // a box that only asks for a redraw
    QLayout* Construire_Choix();
    QWidget* Construire_Semaine();
    QWidget* Construire_Couleurs();
    QWidget* Construire_Departement();

    void Lire_Options();
    Aspect Aspect_Choisi() const;
    void Offrir_Jours();   // those of the chosen period
    void Montrer_Choix();
    void Effacer_Marques();
    void Afficher_Occupation();
    void Peindre();

    void Choisir_Lignes(int nombre);
    void Choisir_Fonte();
    void Remplir_Matieres();
    void Imprimer();
    const Zone* Zone_Sous(const QPoint& point) const;
    QString Bulle_Sous(const QPoint& point) const;
    void Cliquer(const QPoint& point, Qt::KeyboardModifiers touches);
    void Noter_Absence(const Case& touchee, bool classes, bool etudiants);
    std::optional<Case> Choisir_Semaine(const Case& touchee, bool classes, bool etudiants);
    bool Peut_Retirer(const Case& une, bool classes, bool etudiants);

    Contexte& contexte;
    ChoixPeriode* periode;
    ChoixPalette* palette;
    Toile* toile;
    Occupation occupation;
    std::optional<Planche> planche;   // as it was drawn last; nothing after a failure
    std::vector<Zone> zones;
    QString police = Aspect().police;
    QList<int> reglages_lus;   // as the program found them

    QComboBox *choix_jour = nullptr, *choix_zone = nullptr, *choix_matiere = nullptr, *choix_departement = nullptr;
    QCheckBox *montrer_classes = nullptr, *montrer_enseignants = nullptr, *montrer_matieres = nullptr, *montrer_responsables = nullptr,
              *montrer_types = nullptr;
    QCheckBox *colorer = nullptr, *avec_grille = nullptr, *seances_groupees = nullptr, *montrer_capacites = nullptr, *a_une_date = nullptr;
    QCheckBox *comptage = nullptr, *une_seule_matiere = nullptr, *du_departement = nullptr, *avec_neutres = nullptr, *en_fichier = nullptr;
    QRadioButton *semaine_a = nullptr, *semaine_b = nullptr;
    QDateEdit* choix_date = nullptr;
    QSpinBox* lignes_par_page = nullptr;
    KiFlaXP *page_precedente = nullptr, *page_suivante = nullptr;
    QLabel* numero_page = nullptr;
};
}
