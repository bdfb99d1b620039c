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
        Frame4->setEnabled(false);
        genres[Vue::Salle]->setEnabled(false);
    }
}

QWidget* PanneauChoix::Emplois()
{
    Frame2 = Panneau::Section("Frame2", "Emploi du Temps de");
    auto* exclusives = new QButtonGroup(this);
    for (size_t g = 0; const char* nom : {"Classe", "Enseignant", "Salle"})
        genres[g++] = Option(Frame2, exclusives, nom, nom);
    Combo2 = Panneau::Liste("Combo2");
    Frame2->layout()->addWidget(Combo2);
    connect(exclusives, &QButtonGroup::idClicked, this, [this](int genre) { emit Genre_Choisi(Vue::Genre(genre)); });
    connect(Combo2, &QComboBox::currentIndexChanged, this, [this] { emit Nom_Choisi(Nom()); });
    return Frame2;
}

QWidget* PanneauChoix::Periode()
{
    QWidget* section = Panneau::Section("Frame3", "Période :");
    Combo3 = Panneau::Liste("Combo3");
    Combo10 = Panneau::Liste("Combo10");
    Combo10->addItems(Noms_Semaines());
    Label11 = Numero("Label11");
    Semn = Numero("Semn");
    auto* listes = new QGridLayout;
    listes->setSpacing(Apparence::Pas);
    listes->setColumnStretch(0, 1);
    listes->addWidget(Combo3, 0, 0);
    listes->addWidget(Label11, 0, 1);
    listes->addWidget(Combo10, 1, 0);
    listes->addWidget(Semn, 1, 1);
    static_cast<QBoxLayout*>(section->layout())->addLayout(listes);
    connect(Combo3, &QComboBox::currentIndexChanged, this, &PanneauChoix::Tranche_Choisie);
    connect(Combo10, &QComboBox::currentIndexChanged, this, [this](int rang) { emit Semaine_Choisie(SemaineExamen(rang + 1)); });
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
    Frame4 = Panneau::Section("Frame4", "Champs d'action :");
    RefEns = Nomme<QCheckBox>("RefEns", "Souhaits des Enseignants");
    RefEns->setChecked(true);
    ElemDep = Nomme<QCheckBox>("ElemDep", "Eléments du département");
    Combo1 = Panneau::Liste("Combo1");
    for (const Listes::Nom& departement : Listes::Departements(contexte))
        Combo1->addItem(departement.montre, departement.nom);
    for (QCheckBox* boite : {RefEns, ElemDep}) {
        boite->setFocusPolicy(Qt::TabFocus);
        Frame4->layout()->addWidget(boite);
    }
    Frame4->layout()->addWidget(Combo1);
    Combo1->hide();
    connect(ElemDep, &QCheckBox::toggled, this, [this](bool oui) {
        Combo1->setVisible(oui);
        emit Filtre_Change();
    });
    connect(Combo1, &QComboBox::currentIndexChanged, this, &PanneauChoix::Filtre_Change);
    return Frame4;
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
    Choisir(Combo2, Combo2->findData(vue.nom, Qt::UserRole, Qt::MatchFixedString));
    Choisir(Combo3, rang_tranche);
    Choisir(Combo10, vue.Semn - 1);
    Label11->setNum(vue.tranche);
    Semn->setNum(vue.Semn);
}

void PanneauChoix::Remplir_Noms(const std::vector<Listes::Nom>& noms, const QString& choisi)
{
    Panneau::Remplir_Noms(Combo2, noms, choisi);
}

void PanneauChoix::Remplir_Tranches(const std::vector<Calendrier::Tranche>& tranches)
{
    Panneau::Remplir_Tranches(Combo3, tranches, contexte.textes.langue);
}

// The week can still be chosen: the window asks what becomes of the edits.
void PanneauChoix::Verrouiller(bool verrou)
{
    for (QWidget* partie : std::initializer_list<QWidget*>{Frame2, Combo3, roles[0], roles[1], ElemDep, Combo1})
        partie->setEnabled(!verrou);
}

QString PanneauChoix::Nom() const
{
    return Combo2->currentData().toString();
}

QString PanneauChoix::Nom_Tranche() const
{
    return Combo3->currentText();
}

QStringList PanneauChoix::Noms() const
{
    return Panneau::Noms(Combo2);
}

std::optional<QString> PanneauChoix::Departement() const
{
    return ElemDep->isChecked() && Combo1->currentIndex() >= 0 ? std::optional(Combo1->currentData().toString()) : std::nullopt;
}

bool PanneauChoix::Souhaits() const
{
    return RefEns->isChecked();
}
}
