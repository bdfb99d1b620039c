#include "exam/window/PanneauChoix.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/week/PanneauCommandes.h"
#include "exam/window/ExamensMontres.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QRadioButton>

namespace Vodura
{
namespace
{
// An option on a line of its own, at whose end a room may put a control.
QRadioButton* Option(QWidget* section, QButtonGroup* exclusives, const QString& nom, const QString& texte)
{
    auto* option = Nomme<QRadioButton>(nom, texte);
    exclusives->addButton(option, int(exclusives->buttons().size()));
    auto* ligne = new QHBoxLayout(new QWidget);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->setSpacing(2);
    ligne->addWidget(option, 1);
    section->layout()->addWidget(ligne->parentWidget());
    return option;
}

QLabel* Numero(const QString& nom)
{
    auto* numero = Nomme<QLabel>(nom);
    numero->setForegroundRole(Apparence::Role_Marine);
    return numero;
}

void Choisir(QComboBox* liste, int rang)
{
    const QSignalBlocker silence(liste);
    liste->setCurrentIndex(rang);
}
}

PanneauChoix::PanneauChoix(const Contexte& contexte, QObject* parent) : QObject(parent), contexte(contexte)
{
    sections = {Emplois(), Periode(), Roles(), Champs()};
    for (QWidget* section : sections)
        section->layout()->setSpacing(2);
    if (!Listes::Completes(contexte)) {
        section_champs->setEnabled(false);
        genres[Vue::Salle]->setEnabled(false);
    }
}

QWidget* PanneauChoix::Emplois()
{
    section_emplois = Panneau::Section("Frame2", "Emploi du Temps de");
    auto* exclusives = new QButtonGroup(this);
    for (size_t g = 0; const char* nom : {"Classe", "Enseignant", "Salle"})
        genres[g++] = Option(section_emplois, exclusives, nom, nom);
    choix_nom = Panneau::Liste("Combo2");
    section_emplois->layout()->addWidget(choix_nom);
    connect(exclusives, &QButtonGroup::idClicked, this, [this](int genre) { emit Genre_Choisi(Vue::Genre(genre)); });
    connect(choix_nom, &QComboBox::currentIndexChanged, this, [this] { emit Nom_Choisi(Nom()); });
    return section_emplois;
}

QWidget* PanneauChoix::Periode()
{
    QWidget* section = Panneau::Section("Frame3", "Période :");
    choix_semestre = Panneau::Liste("Combo3");
    choix_semaine = Panneau::Liste("Combo10");
    choix_semaine->addItems(Noms_Semaines());
    numero_semestre = Numero("Label11");
    numero_semaine = Numero("Semn");
    auto* listes = new QGridLayout;
    listes->setSpacing(Apparence::Pas);
    listes->setColumnStretch(0, 1);
    listes->addWidget(choix_semestre, 0, 0);
    listes->addWidget(numero_semestre, 0, 1);
    listes->addWidget(choix_semaine, 1, 0);
    listes->addWidget(numero_semaine, 1, 1);
    static_cast<QBoxLayout*>(section->layout())->addLayout(listes);
    connect(choix_semestre, &QComboBox::currentIndexChanged, this, &PanneauChoix::Tranche_Choisie);
    connect(choix_semaine, &QComboBox::currentIndexChanged, this, [this](int rang) { emit Semaine_Choisie(SemaineExamen(rang + 1)); });
    return section;
}

QWidget* PanneauChoix::Roles()
{
    QWidget* section = Panneau::Section("Frame9", "Affichage des Enseignants :");
    auto* exclusives = new QButtonGroup(this);
    roles = {Option(section, exclusives, "OpSurveillant", "Surveillants"), Option(section, exclusives, "OpResp", "Responsables")};
    connect(exclusives, &QButtonGroup::idClicked, this, [this](int role) { emit Role_Choisi(role == 1); });
    return section;
}

QWidget* PanneauChoix::Champs()
{
    section_champs = Panneau::Section("Frame4", "Champs d'action :");
    avec_souhaits = Nomme<QCheckBox>("RefEns", "Souhaits des Enseignants");
    avec_souhaits->setChecked(true);
    du_departement = Nomme<QCheckBox>("ElemDep", "Eléments du département");
    choix_departement = Panneau::Liste("Combo1");
    for (const Listes::Nom& departement : Listes::Departements(contexte))
        choix_departement->addItem(departement.montre, departement.nom);
    for (QCheckBox* boite : {avec_souhaits, du_departement}) {
        boite->setFocusPolicy(Qt::TabFocus);
        section_champs->layout()->addWidget(boite);
    }
    section_champs->layout()->addWidget(choix_departement);
    choix_departement->hide();
    connect(du_departement, &QCheckBox::toggled, this, [this](bool oui) {
        choix_departement->setVisible(oui);
        emit Filtre_Change();
    });
    connect(choix_departement, &QComboBox::currentIndexChanged, this, &PanneauChoix::Filtre_Change);
    return section_champs;
}

void PanneauChoix::Ajouter(QWidget* bouton, Vue::Genre genre)
{
    genres.at(genre)->parentWidget()->layout()->addWidget(bouton);
}

void PanneauChoix::Ajouter_Role(QWidget* boite, bool OpResp)
{
    roles[OpResp]->parentWidget()->layout()->addWidget(boite);
}

void PanneauChoix::Montrer(const Vue& vue, int rang_tranche)
{
    genres.at(vue.genre)->setChecked(true);
    roles[vue.OpResp]->setChecked(true);
    Choisir(choix_nom, choix_nom->findData(vue.nom, Qt::UserRole, Qt::MatchFixedString));
    Choisir(choix_semestre, rang_tranche);
    Choisir(choix_semaine, vue.Semn - 1);
    numero_semestre->setNum(vue.tranche);
    numero_semaine->setNum(vue.Semn);
}

void PanneauChoix::Remplir_Noms(const std::vector<Listes::Nom>& noms, const QString& choisi)
{
    Panneau::Remplir_Noms(choix_nom, noms, choisi);
}

void PanneauChoix::Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches)
{
    Panneau::Remplir_Tranches(choix_semestre, tranches, contexte.textes.langue);
}

void PanneauChoix::Taper_Nom(QKeyEvent* lettre)
{
    Panneau::Taper_Nom(choix_nom, lettre);
}

// The week can still be chosen: the window asks what becomes of the edits.
void PanneauChoix::Verrouiller(bool verrou)
{
    for (QWidget* partie :
        std::initializer_list<QWidget*>{section_emplois, choix_semestre, roles[0], roles[1], du_departement, choix_departement})
        partie->setEnabled(!verrou);
}

QString PanneauChoix::Nom() const
{
    return choix_nom->currentData().toString();
}

QString PanneauChoix::Nom_Tranche() const
{
    return choix_semestre->currentText();
}

QStringList PanneauChoix::Noms() const
{
    return Panneau::Noms(choix_nom);
}

std::optional<QString> PanneauChoix::Departement() const
{
    return du_departement->isChecked() && choix_departement->currentIndex() >= 0
        ? std::optional(choix_departement->currentData().toString())
        : std::nullopt;
}

bool PanneauChoix::Souhaits() const
{
    return avec_souhaits->isChecked();
}
}
