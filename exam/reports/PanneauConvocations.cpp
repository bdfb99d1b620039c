#include "exam/reports/PanneauConvocations.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "exam/window/Depliant.h"

#include <QCheckBox>
#include <QGridLayout>

namespace Vodura
{
namespace
{
QCheckBox* Cochee(const QString& nom, const QString& texte = {})
{
    auto* boite = Nomme<QCheckBox>(nom, texte);
    boite->setChecked(true);
    return boite;
}
}

PanneauConvocations::PanneauConvocations()
    : KiFlaXP10(new KiFlaXP("KiFlaXP10", "Convoquer", "courrier")), Tous(Nomme<QCheckBox>("Tous", "Tous")),
      Chk_Modif(Nomme<QCheckBox>("Chk_Modif", "Modif")), Chk_Sur(Cochee("Chk_Sur")), Chk_Res(Cochee("Chk_Res"))
{
    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(4);
    KiFlaXP10->setFixedHeight(26);
    auto* details = new Depliant("Titre_Convocations", "Convocations :", Bouton_Plat("Montrer_Choix", "bas", {}),
        Bouton_Plat("Cacher_Choix", "haut", {}), Construire_Details());
    lignes->addWidget(details, 0, 0, 1, 2);
    lignes->addWidget(KiFlaXP10, 1, 0);
    lignes->addWidget(Tous, 1, 1);
    lignes->setColumnStretch(0, 1);
}

// Two columns: the weeks, the columns of a line, then what concerns the letter.
QWidget* PanneauConvocations::Construire_Details()
{
    for (size_t rang = 0; const char* semaine : {"1S. Examens", "2S. Examens", "1S. Contrôle", "2S. Contrôle"}) {
        Chk_SS[rang] = Cochee(Nom_Element("Chk_SS", rang), QString::fromUtf8(semaine));
        ++rang;
    }
    Chk_Classe = Cochee("Chk_Classe", "Classe");
    Chk_Matiere = Cochee("Chk_Matière", "Matière");
    Chk_indH = Cochee("Chk_indH", "Durée");
    Chk_Salle = Cochee("Chk_Salle", "Salle");
    Chk_GR = Nomme<QCheckBox>("Chk_GR", "Grade");

    auto* boites = new QGridLayout(new QWidget);
    boites->setContentsMargins(0, 0, 0, 0);
    boites->setSpacing(2);
    for (int rang = 0; QCheckBox * boite :
         {Chk_SS[0], Chk_Classe, Chk_SS[1], Chk_Matiere, Chk_SS[2], Chk_indH, Chk_SS[3], Chk_Salle, Chk_Modif, Chk_GR}) {
        boites->addWidget(boite, rang / 2, rang % 2);
        ++rang;
    }
    return boites->parentWidget();
}

ChoixDevoirs PanneauConvocations::Choix(int tranche) const
{
    return {
        .tranche = tranche,
        .Chk_Sur = Chk_Sur->isChecked(),
        .Chk_Res = Chk_Res->isChecked(),
        .Chk_SS = {Chk_SS[0]->isChecked(), Chk_SS[1]->isChecked(), Chk_SS[2]->isChecked(), Chk_SS[3]->isChecked()},
        .Chk_Classe = Chk_Classe->isChecked(),
        .Chk_Matiere = Chk_Matiere->isChecked(),
        .Chk_indH = Chk_indH->isChecked(),
        .Chk_Salle = Chk_Salle->isChecked(),
        .Chk_GR = Chk_GR->isChecked(),
    };
}
}
