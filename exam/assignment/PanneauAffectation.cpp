#include "exam/assignment/PanneauAffectation.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/week/PanneauCommandes.h"
#include "exam/window/Depliant.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>

namespace Vodura
{
namespace
{
constexpr int hauteur_controle = 24, largeur_compte = 28, largeur_coefficient = 56;
}

PanneauAffectation::PanneauAffectation(const std::vector<QWidget*>& recouvertes)
    : Chk_An(Nomme<QCheckBox>("Chk_An", "Annuel")), Chk_Ens_Libres(Nomme<QCheckBox>("Chk_Ens_Libres", "Libres")),
      Chk_Salles_Libres(Nomme<QCheckBox>("Chk_Salles_Libres", "Libres")), CbMat(Panneau::Liste("CbMat")), CbEns(Panneau::Liste("CbEns")),
      Cb_Salle(Panneau::Liste("Cb_Salle")), Label17(Nomme<QLabel>("Label17", "00")), TxtCoef(Nomme<QLineEdit>("TxtCoef")),
      Cmd_Effacer(new KiFlaXP("Cmd_Effacer", "Effacer Matières")), Command1(new KiFlaXP("Command1", "Matières")),
      Command2(new KiFlaXP("Command2", "Affectation Matières")), Command3(new KiFlaXP("Command3", "Ens.")),
      Command5(new KiFlaXP("Command5", "Affectation Enseignants")), Command7(new KiFlaXP("Command7", "Salles")),
      Command6(new KiFlaXP("Command6", "Affectation Salles")), Command4(new KiFlaXP("Command4", "Valider", "valider")),
      Appli_Cof(new KiFlaXP("Appli_Cof", "Changer de Coefficient"))
{
    Chk_Ens_Libres->setToolTip("N'afficher que les enseignants sans charges");
    Chk_Salles_Libres->setToolTip("N'afficher que les Salles Libres");
    Label17->setAlignment(Qt::AlignCenter);
    Label17->setFixedWidth(largeur_compte);
    Label17->setLayoutDirection(Qt::LeftToRight);
    Label17->setAutoFillBackground(true);
    Apparence::Colorer(Label17, QPalette::Window, Couleurs::Fond_Rouge);
    Apparence::Colorer(Label17, QPalette::WindowText, Qt::white);
    TxtCoef->setAlignment(Qt::AlignCenter);
    TxtCoef->setFixedWidth(largeur_coefficient);

    auto* Frame10 = Nomme<QLabel>("Frame10", "Calcul Nbre de Séances de Surv. :");
    Frame10->setWordWrap(true);
    Frame10->setForegroundRole(Apparence::Role_Doux);

    auto* Picture9 = Nomme<QWidget>("Picture9");
    auto* corps = new QVBoxLayout(Picture9);
    corps->setContentsMargins(0, 0, 0, 0);
    corps->setSpacing(2);
    const auto groupe = [corps](QLayout* lister, QLayout* liste, QWidget* affecter) {
        corps->addLayout(lister);
        corps->addLayout(liste);
        corps->addWidget(affecter);
    };
    groupe(Cote_A_Cote({Command1, Chk_An}, 0), Cote_A_Cote({CbMat}, 0), Command2);
    corps->addWidget(Cmd_Effacer);
    corps->addSpacing(Apparence::Ecart);
    groupe(Cote_A_Cote({Command3, Chk_Ens_Libres}, 0), Cote_A_Cote({CbEns, Label17}, 0), Command5);
    corps->addSpacing(Apparence::Ecart);
    groupe(Cote_A_Cote({Command7, Chk_Salles_Libres}, 0), Cote_A_Cote({Cb_Salle}, 0), Command6);
    corps->addSpacing(Apparence::Ecart);
    corps->addWidget(Command4);
    corps->addSpacing(Apparence::Ecart);
    corps->addLayout(Cote_A_Cote({Frame10, TxtCoef}, 0));
    corps->addWidget(Appli_Cof);
    for (KiFlaXP* bouton : Picture9->findChildren<KiFlaXP*>())
        bouton->setFixedHeight(hauteur_controle);

    auto* parties = new QVBoxLayout(this);
    parties->setContentsMargins(0, 0, 0, 0);
    auto* depliant = new Depliant("Titre_Affectation", "Affectation :", Bouton_Plat("Image7", "bas", "Etendre la sélection"),
        Bouton_Plat("Image8", "haut", "Restreindre la sélection"), Picture9);
    for (QWidget* section : recouvertes)
        depliant->Recouvrir(section);
    parties->addWidget(depliant);
}
}
