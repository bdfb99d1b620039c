#include "timetable/printing/PanneauImpression.h"

#include "common/output/Remise.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QRadioButton>
#include <QToolButton>

PanneauImpression::PanneauImpression(Contexte& contexte)
    : Opt_File(Nomme<QRadioButton>("Opt_File", "en Fichier")), Chk_Mail(Nomme<QCheckBox>("Chk_Mail", "avec eMail")),
      Chk_Bmp(Nomme<QCheckBox>("Chk_Bmp", "Bmp")), Chk_Excel(Nomme<QCheckBox>("Chk_Excel", "Excel"))
{
    auto* Opt_Pr = Nomme<QRadioButton>("Opt_Pr", "en Imprimante");
    for (QCheckBox* boite : {Chk_Mail, Chk_Bmp}) {
        boite->setEnabled(false);
        const auto permettre = [this, boite] { boite->setEnabled(En_Fichier() && !En_Classeur()); };
        connect(Opt_File, &QRadioButton::toggled, this, permettre);
        connect(Chk_Excel, &QCheckBox::toggled, this, permettre);
    }
    (contexte.reglages.Lire(Remise::Choix_Fichier) ? Opt_File : Opt_Pr)->setChecked(true);
    Relier(Opt_File, &QRadioButton::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });
    QToolButton* restreindre = Bouton_Plat("Image8", "haut", "Restreindre Impression");
    connect(restreindre, &QToolButton::clicked, this, &QWidget::hide);

    auto* lignes = Sans_Marges<QGridLayout>(this, 2);
    lignes->addWidget(Apparence::Titre("Frame_Impression", "Impression :"), 0, 0);
    lignes->addWidget(restreindre, 0, 1, Qt::AlignTrailing);
    lignes->addWidget(Opt_Pr, 1, 0);
    lignes->addWidget(Chk_Excel, 1, 1);
    lignes->addWidget(Opt_File, 2, 0);
    lignes->addWidget(Chk_Mail, 3, 0);
    lignes->addWidget(Chk_Bmp, 3, 1);
    lignes->setColumnStretch(0, 1);
}

bool PanneauImpression::En_Fichier() const
{
    return Opt_File->isChecked();
}

bool PanneauImpression::Avec_Mail() const
{
    return Chk_Mail->isEnabled() && Chk_Mail->isChecked();
}

bool PanneauImpression::Avec_Bmp() const
{
    return Chk_Bmp->isEnabled() && Chk_Bmp->isChecked();
}

bool PanneauImpression::En_Classeur() const
{
    return Chk_Excel->isChecked();
}
