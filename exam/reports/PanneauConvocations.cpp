#include "exam/reports/PanneauConvocations.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "exam/reports/OccupationSalles.h"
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
    : convoquer(new KiFlaXP("KiFlaXP10", "Convoquer", "courrier")), tous(Nomme<QCheckBox>("Tous", "Tous")),
      a_modifier(Nomme<QCheckBox>("Chk_Modif", "Modif")), surveillants(Cochee("Chk_Sur")), responsables(Cochee("Chk_Res"))
{
    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(4);
    convoquer->setFixedHeight(26);
    auto* details = new Depliant("Titre_Convocations", "Convocations :", Bouton_Plat("Montrer_Choix", "bas", {}),
        Bouton_Plat("Cacher_Choix", "haut", {}), Construire_Details());
    lignes->addWidget(details, 0, 0, 1, 2);
    lignes->addWidget(convoquer, 1, 0);
    lignes->addWidget(tous, 1, 1);
    lignes->setColumnStretch(0, 1);
}

// Two columns: the weeks, the columns of a line, then what concerns the letter.
QWidget* PanneauConvocations::Construire_Details()
{
    for (size_t rang = 0; const char* semaine : {"1S. Examens", "2S. Examens", "1S. Contrôle", "2S. Contrôle"}) {
        semaines[rang] = Cochee(Nom_Element("Chk_SS", rang), QString::fromUtf8(semaine));
        ++rang;
    }
    avec_classe = Cochee("Chk_Classe", "Classe");
    avec_matiere = Cochee("Chk_Matière", "Matière");
    avec_duree = Cochee("Chk_indH", "Durée");
    avec_salle = Cochee("Chk_Salle", "Salle");
    avec_grade = Nomme<QCheckBox>("Chk_GR", "Grade");

    auto* boites = new QGridLayout(new QWidget);
    boites->setContentsMargins(0, 0, 0, 0);
    boites->setSpacing(2);
    for (int rang = 0; QCheckBox * boite :
         {semaines[0], avec_classe, semaines[1], avec_matiere, semaines[2], avec_duree, semaines[3], avec_salle, a_modifier, avec_grade}) {
        boites->addWidget(boite, rang / 2, rang % 2);
        ++rang;
    }
    return boites->parentWidget();
}

ChoixDevoirs PanneauConvocations::Choix(int tranche) const
{
    return {
        .tranche = tranche,
        .Chk_Sur = surveillants->isChecked(),
        .Chk_Res = responsables->isChecked(),
        .Chk_SS = {semaines[0]->isChecked(), semaines[1]->isChecked(), semaines[2]->isChecked(), semaines[3]->isChecked()},
        .Chk_Classe = avec_classe->isChecked(),
        .Chk_Matiere = avec_matiere->isChecked(),
        .Chk_indH = avec_duree->isChecked(),
        .Chk_Salle = avec_salle->isChecked(),
        .Chk_GR = avec_grade->isChecked(),
    };
}

QString PanneauConvocations::Restriction() const
{
    QStringList choisies;
    for (const QCheckBox* semaine : semaines)
        if (semaine->isChecked())
            choisies << semaine->text();
    const bool toutes = Choix(0).Toutes_Les_Semaines();
    const OccupationSalles qui{.Chk_Sur = surveillants->isChecked(), .Chk_Res = responsables->isChecked()};
    return (toutes ? QString() : ' ' + choisies.join(", ")) + (qui.Chk_Sur && qui.Chk_Res ? QString() : qui.Qui());
}
}
