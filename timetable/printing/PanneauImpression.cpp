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
    : en_fichier(Nomme<QRadioButton>("Opt_File", "en Fichier")), par_courriel(Nomme<QCheckBox>("Chk_Mail", "avec eMail")),
      en_image(Nomme<QCheckBox>("Chk_Bmp", "Bmp")), en_classeur(Nomme<QCheckBox>("Chk_Excel", "Excel"))
{
    auto* Opt_Pr = Nomme<QRadioButton>("Opt_Pr", "en Imprimante");
    for (QCheckBox* boite : {par_courriel, en_image, en_classeur})
        boite->setFocusPolicy(Qt::TabFocus);   // the name that is typed next goes to the list of names
    for (QCheckBox* boite : {par_courriel, en_image}) {
        boite->setEnabled(false);
        const auto permettre = [this, boite] { boite->setEnabled(En_Fichier() && !En_Classeur()); };
        connect(en_fichier, &QRadioButton::toggled, this, permettre);
        connect(en_classeur, &QCheckBox::toggled, this, permettre);
    }
    (contexte.reglages.Lire(Remise::Choix_Fichier) ? en_fichier : Opt_Pr)->setChecked(true);
    Relier(en_fichier, &QRadioButton::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });
    QToolButton* restreindre = Bouton_Plat("Image8", "haut", "Restreindre Impression");
    connect(restreindre, &QToolButton::clicked, this, &QWidget::hide);

    auto* lignes = Sans_Marges<QGridLayout>(this, 2);
    lignes->addWidget(Apparence::Titre("Frame_Impression", "Impression :"), 0, 0);
    lignes->addWidget(restreindre, 0, 1, Qt::AlignTrailing);
    lignes->addWidget(Opt_Pr, 1, 0);
    lignes->addWidget(en_classeur, 1, 1);
    lignes->addWidget(en_fichier, 2, 0);
    lignes->addWidget(par_courriel, 3, 0);
    lignes->addWidget(en_image, 3, 1);
    lignes->setColumnStretch(0, 1);
}

bool PanneauImpression::En_Fichier() const
{
    return en_fichier->isChecked();
}

bool PanneauImpression::Avec_Mail() const
{
    return par_courriel->isEnabled() && par_courriel->isChecked();
}

bool PanneauImpression::Avec_Bmp() const
{
    return en_image->isEnabled() && en_image->isChecked();
}

bool PanneauImpression::En_Classeur() const
{
    return en_classeur->isChecked();
}
