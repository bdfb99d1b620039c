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
    : en_fichier(Nomme<QRadioButton>("Opt_File", "en Fichier")), par_courriel(Nomme<QCheckBox>("Chk_Email", "Email")),
      en_image(Nomme<QCheckBox>("Chk_Bmp", "Bmp"))
{
    auto* Opt_Pr = Nomme<QRadioButton>("Opt_Pr", "en Imprimante");
    for (QCheckBox* boite : {par_courriel, en_image}) {
        boite->setEnabled(false);
        connect(en_fichier, &QRadioButton::toggled, boite, &QWidget::setEnabled);
    }
    connect(en_fichier, &QRadioButton::toggled, this, [this] { par_courriel->setChecked(false); });

    (contexte.reglages.Lire(Remise::Choix_Fichier) ? en_fichier : Opt_Pr)->setChecked(true);
    Relier(en_fichier, &QRadioButton::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });

    auto* lignes = new QGridLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setHorizontalSpacing(Apparence::Ecart);
    lignes->setVerticalSpacing(2);
    lignes->setAlignment(Qt::AlignVCenter);
    lignes->addWidget(Opt_Pr, 0, 0);
    lignes->addWidget(en_image, 0, 1);
    lignes->addWidget(en_fichier, 1, 0);
    lignes->addWidget(par_courriel, 1, 1);
}

bool PanneauImpression::En_Fichier() const
{
    return en_fichier->isChecked();
}

bool PanneauImpression::Avec_Mail() const
{
    return par_courriel->isChecked();
}

bool PanneauImpression::Avec_Bmp() const
{
    return en_image->isChecked();
}
}
