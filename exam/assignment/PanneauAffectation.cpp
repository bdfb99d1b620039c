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
    : annuelles(Nomme<QCheckBox>("Chk_An", "Annuel")), enseignants_libres(Nomme<QCheckBox>("Chk_Ens_Libres", "Libres")),
      salles_libres(Nomme<QCheckBox>("Chk_Salles_Libres", "Libres")), choix_matiere(Panneau::Liste("CbMat")),
      choix_enseignant(Panneau::Liste("CbEns")), choix_salle(Panneau::Liste("Cb_Salle")), surveillances(Nomme<QLabel>("Label17", "00")),
      champ_coefficient(Nomme<QLineEdit>("TxtCoef")), effacer_matieres(new KiFlaXP("Cmd_Effacer", "Effacer Matières")),
      lister_matieres(new KiFlaXP("Command1", "Matières")), placer_matieres(new KiFlaXP("Command2", "Affectation Matières")),
      lister_enseignants(new KiFlaXP("Command3", "Ens.")), affecter_enseignants(new KiFlaXP("Command5", "Affectation Enseignants")),
      lister_salles(new KiFlaXP("Command7", "Salles")), affecter_salles(new KiFlaXP("Command6", "Affectation Salles")),
      valider(new KiFlaXP("Command4", "Valider", "valider")), changer_coefficient(new KiFlaXP("Appli_Cof", "Changer de Coefficient"))
{
    enseignants_libres->setToolTip("N'afficher que les enseignants sans charges");
    salles_libres->setToolTip("N'afficher que les Salles Libres");
    surveillances->setAlignment(Qt::AlignCenter);
    surveillances->setFixedWidth(largeur_compte);
    surveillances->setLayoutDirection(Qt::LeftToRight);
    surveillances->setAutoFillBackground(true);
    Apparence::Colorer(surveillances, QPalette::Window, Couleurs::Fond_Rouge);
    Apparence::Colorer(surveillances, QPalette::WindowText, Qt::white);
    champ_coefficient->setAlignment(Qt::AlignCenter);
    champ_coefficient->setFixedWidth(largeur_coefficient);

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
    groupe(Cote_A_Cote({lister_matieres, annuelles}, 0), Cote_A_Cote({choix_matiere}, 0), placer_matieres);
    corps->addWidget(effacer_matieres);
    corps->addSpacing(Apparence::Ecart);
    groupe(
        Cote_A_Cote({lister_enseignants, enseignants_libres}, 0), Cote_A_Cote({choix_enseignant, surveillances}, 0), affecter_enseignants);
    corps->addSpacing(Apparence::Ecart);
    groupe(Cote_A_Cote({lister_salles, salles_libres}, 0), Cote_A_Cote({choix_salle}, 0), affecter_salles);
    corps->addSpacing(Apparence::Ecart);
    corps->addWidget(valider);
    corps->addSpacing(Apparence::Ecart);
    corps->addLayout(Cote_A_Cote({Frame10, champ_coefficient}, 0));
    corps->addWidget(changer_coefficient);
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
