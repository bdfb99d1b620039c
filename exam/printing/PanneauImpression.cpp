#include "exam/printing/PanneauImpression.h"

#include "common/output/Remise.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QRadioButton>

namespace Vodura
{
PanneauImpression::PanneauImpression(Contexte& contexte)
    : Opt_File(Nomme<QRadioButton>("Opt_File", "en Fichier")), Chk_Email(Nomme<QCheckBox>("Chk_Email", "Email")),
      Chk_Bmp(Nomme<QCheckBox>("Chk_Bmp", "Bmp"))
{
    auto* Opt_Pr = Nomme<QRadioButton>("Opt_Pr", "en Imprimante");
    for (QCheckBox* boite : {Chk_Email, Chk_Bmp}) {
        boite->setEnabled(false);
        connect(Opt_File, &QRadioButton::toggled, boite, &QWidget::setEnabled);
    }
    connect(Opt_File, &QRadioButton::toggled, this, [this] { Chk_Email->setChecked(false); });

    (contexte.reglages.Lire(Remise::Choix_Fichier) ? Opt_File : Opt_Pr)->setChecked(true);
    Relier(Opt_File, &QRadioButton::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });

    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setHorizontalSpacing(Apparence::Ecart);
    lignes->setVerticalSpacing(2);
    lignes->setAlignment(Qt::AlignVCenter);
    lignes->addWidget(Opt_Pr, 0, 0);
    lignes->addWidget(Chk_Bmp, 0, 1);
    lignes->addWidget(Opt_File, 1, 0);
    lignes->addWidget(Chk_Email, 1, 1);
}

bool PanneauImpression::En_Fichier() const
{
    return Opt_File->isChecked();
}

bool PanneauImpression::Avec_Mail() const
{
    return Chk_Email->isChecked();
}

bool PanneauImpression::Avec_Bmp() const
{
    return Chk_Bmp->isChecked();
}
}
