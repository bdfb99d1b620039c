#pragma once

#include "common/school/Examens.h"
#include "common/school/Listes.h"

#include <QObject>

class QCheckBox;
class QComboBox;
class QKeyEvent;
class QLabel;
class QRadioButton;
class QWidget;

namespace Vodura
{
// The panel sections that tell whose exams are shown, when, and with which teachers.
// Filling a list asks for nothing: only what the user does is told.
class PanneauChoix : public QObject
{
    Q_OBJECT

public:
    PanneauChoix(const Contexte& contexte, QObject* parent);

    void Montrer(const Vue& vue, int rang_tranche);   // what is chosen
    void Remplir_Noms(const std::vector<Listes::Nom>& noms, const QString& choisi);
    void Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches);
    void Taper_Nom(QKeyEvent* lettre);   // the first one of a name, typed elsewhere
    void Verrouiller(bool verrou);

    QString Nom() const;
    QString Nom_Tranche() const;                  // as it is shown
    QStringList Noms() const;                     // all that the list offers, as they are stored
    std::optional<QString> Departement() const;   // the one that the lists are narrowed to
    bool Souhaits() const;                        // teachers who refuse a session are not offered for it

    void Ajouter(QWidget* bouton, Vue::Genre genre);   // at the end of the line of this option
    void Ajouter_Role(QWidget* boite, bool OpResp);    // at the end of the line of "Surveillants" or "Responsables"
    const std::vector<QWidget*>& Sections() const { return sections; }

signals:
    void Genre_Choisi(Vue::Genre genre);
    void Nom_Choisi(const QString& nom);
    void Tranche_Choisie(int rang);
    void Semaine_Choisie(SemaineExamen semaine);
    void Role_Choisi(bool OpResp);
    void Filtre_Change();

private:
    QWidget* Emplois();
    QWidget* Periode();
    QWidget* Roles();
    QWidget* Champs();

    const Contexte& contexte;
    std::vector<QWidget*> sections;
    QWidget *section_emplois, *section_champs;
    std::array<QRadioButton*, 3> genres;
    std::array<QRadioButton*, 2> roles;   // supervisors, responsible teachers
    QComboBox *choix_departement, *choix_nom, *choix_semestre, *choix_semaine;
    QCheckBox *avec_souhaits, *du_departement;
    QLabel *numero_semestre, *numero_semaine;
};
}
