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
    CbJour = Nomme<QComboBox>("CbJour");
    CbJour->setSizeAdjustPolicy(QComboBox::AdjustToContents);   // a week of exams may have other days
    Offrir_Jours();
    Relier(CbJour, &QComboBox::currentIndexChanged, this, [this](int rang) {
        occupation.Choisir_Jour(CbJour->itemData(rang).toInt());
        Afficher_Occupation();
    });
    cb_Locaux = Nomme<QComboBox>("cb_Locaux");
    for (int zone = 0; zone < nombre_zones; ++zone)
        cb_Locaux->addItem(QString::number(zone));
    Relier(cb_Locaux, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    Total_L_P = Nomme<QSpinBox>("Total_L_P");
    Relier(Total_L_P, &QSpinBox::valueChanged, this, [this](int nombre) { Choisir_Lignes(nombre); });

    const auto tourner = [this](const QString& nom, const QString& icone, int sens) {
        KiFlaXP* bouton = new KiFlaXP(nom, {}, icone);
        Relier(bouton, &KiFlaXP::clicked, this, [this, sens] {
            occupation.Tourner(sens);
            Afficher_Occupation();
        });
        return bouton;
    };
    Command2 = tourner("Command2", "gauche", -1);
    Command3 = tourner("Command3", "droite", 1);
    Lab_Page = Nomme<QLabel>("Lab_Page");
    Lab_Page->setAlignment(Qt::AlignCenter);
    Lab_Page->setMinimumWidth(40);

    xOpExam = Option("xOpExam");
    Chk_Type = Option("Chk_Type");
    Colorer = Option("Colorer", true);
    ChkGrille = Option("ChkGrille", contexte.reglages.Lire(Cle<bool>{Cles::Grille_Visible.nom, true}));
    return Pile({
        Rang({CbJour, periode}),
        Rang({XOpCl, XOpEns, XpMat, xOpExam, Chk_Type}, {Colorer, ChkGrille}),
        Rang({Apparence::Etiquette("Label6", {}, cb_Locaux), cb_Locaux, Apparence::Etiquette("Label3", {}, Total_L_P), Total_L_P},
            {Command2, Lab_Page, Command3}),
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
    OptA = semaine("OptA", false);
    QRadioButton* OptFixe = semaine("OptFixe", true);
    OptB = semaine("OptB", false);

    Check2 = Option("Check2");
    DTPicker1 = Champ_Date("DTPicker1");
    DTPicker1->setKeyboardTracking(false);
    Relier(DTPicker1, &QDateEdit::dateChanged, this, [this](const QDate& date) {
        occupation.Choisir_Date(date);
        Afficher_Occupation();
    });

    Check3 = Option("Check3", true);
    Opt_Cap = Nomme<QCheckBox>("Opt_Cap");
    Opt_File = new CaseFichier(contexte.reglages);
    KiFlaXP* Command1 = new KiFlaXP("Command1", {}, "imprimer");
    Relier(Command1, &KiFlaXP::clicked, this, [this] { Imprimer(); });
    QLabel* Lab_Ver = Apparence::Etiquette("Lab_Ver", version_suite.Texte());
    return Onglet(0,
        {Rang({OptA, OptFixe, OptB}, {Image_Base(contexte.base.Sur_Serveur()), Lab_Ver}),
            Rang({Check2, DTPicker1}, {Check3, Opt_Cap, Opt_File, Command1})});
}

QWidget* FenetreOccupation::Construire_Couleurs()
{
    Chk_Compt = Option("Chk_Compt");
    Check1 = Nomme<QCheckBox>("Check1");
    Cb_Mat = Nomme<QComboBox>("Cb_Mat");
    Cb_Mat->setMinimumWidth(200);
    Relier(Cb_Mat, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    Relier(Check1, &QCheckBox::toggled, this, [this](bool cochee) {
        if (cochee)
            Remplir_Matieres();
        Afficher_Occupation();
    });
    KiFlaXP* Label20 = new KiFlaXP("Label20", "العربية");
    Relier(Label20, &KiFlaXP::clicked, this, [this] { Choisir_Fonte(); });
    return Onglet(1, {Rang({Chk_Compt}, {Label20}), Rang({Check1, Cb_Mat}, {palette})});
}

QWidget* FenetreOccupation::Construire_Departement()
{
    ElemDep = Option("ElemDep");
    Chk_Neutre = Option("Chk_Neutre");
    Combo1 = Nomme<QComboBox>("Combo1");
    Combo1->setMinimumWidth(120);
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Ident` FROM `Département` ORDER BY rowid"))
        Combo1->addItem(Libelles(contexte).Nom_Departement(ligne.Texte(0)), ligne.Texte(0));
    Relier(Combo1, &QComboBox::currentIndexChanged, this, [this] { Afficher_Occupation(); });
    return Onglet(2, {Rang({ElemDep, Chk_Neutre}), Rang({Apparence::Etiquette("Label7", {}, Combo1), Combo1})});
}
}
