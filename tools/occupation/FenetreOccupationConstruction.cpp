#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/Libelles.h"
#include "controls/forms/ChoixPalette.h"
#include "controls/forms/ChoixPeriode.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/CaseFichier.h"
#include "controls/windows/Messages.h"
#include "tools/occupation/FenetreOccupation.h"

#include <QComboBox>
#include <QDateEdit>
#include <QHBoxLayout>
#include <QLabel>
#include <QRadioButton>
#include <QSpinBox>
#include <QVBoxLayout>

namespace Zedara
{
namespace
{
using Cadres::Rang;

constexpr int nombre_zones = 10;

QVBoxLayout* Pile(const QList<QLayout*>& rangs)
{
    auto* pile = new QVBoxLayout;
    pile->setSpacing(Apparence::Pas);
    for (QLayout* rang : rangs)
        pile->addLayout(rang, 1);
    return pile;
}

QWidget* Onglet(int numero, const QList<QLayout*>& rangs)
{
    auto* onglet = Nomme<QWidget>(Nom_Element("SSTab1", numero));
    onglet->setLayout(Pile(rangs));
    onglet->layout()->setContentsMargins(Apparence::Ecart, Apparence::Pas, Apparence::Ecart, Apparence::Pas);
    return onglet;
}
}

QCheckBox* FenetreOccupation::Option(const QString& nom, bool cochee)
{
    auto* option = Nomme<QCheckBox>(nom);
    option->setChecked(cochee);
    Relier(option, &QCheckBox::toggled, this, [this] { Afficher_Occupation(); });
    return option;
}

QLayout* FenetreOccupation::Construire_Choix()
{
    choix_jour = Nomme<QComboBox>("CbJour");
    choix_jour->setSizeAdjustPolicy(QComboBox::AdjustToContents);   // a week of exams may have other days
    Offrir_Jours();
    Relier(choix_jour, &QComboBox::currentIndexChanged, this, [this](int rang) {
        occupation.Choisir_Jour(choix_jour->itemData(rang).toInt());
        Afficher_Occupation();
    });
    choix_zone = Nomme<QComboBox>("cb_Locaux");
    for (int zone = 0; zone < nombre_zones; ++zone)
        choix_zone->addItem(QString::number(zone));
    Relier(choix_zone, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    lignes_par_page = Nomme<QSpinBox>("Total_L_P");
    Relier(lignes_par_page, &QSpinBox::valueChanged, this, [this](int nombre) { Choisir_Lignes(nombre); });

    const auto tourner = [this](const QString& nom, const QString& icone, int sens) {
        KiFlaXP* bouton = new KiFlaXP(nom, {}, icone);
        Relier(bouton, &KiFlaXP::clicked, this, [this, sens] {
            occupation.Tourner(sens);
            Afficher_Occupation();
        });
        return bouton;
    };
    page_precedente = tourner("Command2", "gauche", -1);
    page_suivante = tourner("Command3", "droite", 1);
    numero_page = Nomme<QLabel>("Lab_Page");
    numero_page->setAlignment(Qt::AlignCenter);
    numero_page->setMinimumWidth(40);

    montrer_responsables = Option("xOpExam");
    montrer_types = Option("Chk_Type");
    colorer = Option("Colorer", true);
    avec_grille = Option("ChkGrille", contexte.reglages.Lire(Cle<bool>{Cles::Grille_Visible.nom, true}));
    return Pile({
        Rang({choix_jour, periode}),
        Rang({montrer_classes, montrer_enseignants, montrer_matieres, montrer_responsables, montrer_types}, {colorer, avec_grille}),
        Rang({Apparence::Etiquette("Label6", {}, choix_zone), choix_zone, Apparence::Etiquette("Label3", {}, lignes_par_page),
                 lignes_par_page},
            {page_precedente, numero_page, page_suivante}),
    });
}

QWidget* FenetreOccupation::Construire_Semaine()
{
    const auto semaine = [this](const QString& nom, bool choisie) {
        auto* option = Nomme<QRadioButton>(nom);
        option->setChecked(choisie);
        Relier(option, &QRadioButton::toggled, this, [this](bool prise) {
            if (prise)
                Afficher_Occupation();
        });
        return option;
    };
    semaine_a = semaine("OptA", false);
    QRadioButton* OptFixe = semaine("OptFixe", true);
    semaine_b = semaine("OptB", false);

    a_une_date = Option("Check2");
    Relier(a_une_date, &QCheckBox::toggled, this, [this](bool oui) {
        if (oui)   // the semester that the main program has shown last may be the next one
            periode->Suivre(occupation.Date());
    });
    choix_date = Champ_Date("DTPicker1");
    choix_date->setKeyboardTracking(false);
    Relier(choix_date, &QDateEdit::dateChanged, this, [this](const QDate& date) {
        occupation.Choisir_Date(date);
        periode->Suivre(date);
        occupation.Choisir_Date(date);   // another semester has begun with a day that has lessons
        Afficher_Occupation();
    });

    seances_groupees = Option("Check3", true);
    montrer_capacites = Nomme<QCheckBox>("Opt_Cap");
    en_fichier = new CaseFichier(contexte.reglages);
    KiFlaXP* Command1 = new KiFlaXP("Command1", {}, "imprimer");
    Relier(Command1, &KiFlaXP::clicked, this, [this] { Imprimer(); });
    QLabel* Lab_Ver = Apparence::Etiquette("Lab_Ver", version_suite.Texte());
    return Onglet(0,
        {Rang({semaine_a, OptFixe, semaine_b}, {Image_Base(contexte.base.Sur_Serveur()), Lab_Ver}),
            Rang({a_une_date, choix_date}, {seances_groupees, montrer_capacites, en_fichier, Command1})});
}

QWidget* FenetreOccupation::Construire_Couleurs()
{
    comptage = Option("Chk_Compt");
    une_seule_matiere = Nomme<QCheckBox>("Check1");
    choix_matiere = Nomme<QComboBox>("Cb_Mat");
    choix_matiere->setMinimumWidth(200);
    Relier(choix_matiere, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    Relier(une_seule_matiere, &QCheckBox::toggled, this, [this](bool cochee) {
        if (cochee)
            Remplir_Matieres();
        Afficher_Occupation();
    });
    KiFlaXP* Label20 = new KiFlaXP("Label20", "العربية");
    Relier(Label20, &KiFlaXP::clicked, this, [this] { Choisir_Fonte(); });
    return Onglet(1, {Rang({comptage}, {Label20}), Rang({une_seule_matiere, choix_matiere}, {palette})});
}

QWidget* FenetreOccupation::Construire_Departement()
{
    du_departement = Option("ElemDep");
    avec_neutres = Option("Chk_Neutre");
    choix_departement = Nomme<QComboBox>("Combo1");
    choix_departement->setMinimumWidth(120);
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Ident` FROM `Département` ORDER BY rowid"))
        choix_departement->addItem(Libelles(contexte).Nom_Departement(ligne.Texte(0)), ligne.Texte(0));
    Relier(choix_departement, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    return Onglet(
        2, {Rang({du_departement, avec_neutres}), Rang({Apparence::Etiquette("Label7", {}, choix_departement), choix_departement})});
}
}
