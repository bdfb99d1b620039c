#include "controls/forms/ChoixPalette.h"

#include "common/run/Cles.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QFileDialog>
#include <QHBoxLayout>
#include <QLabel>

ChoixPalette::ChoixPalette(Reglages& reglages, const QString& defaut)
    : reglages(reglages), defaut(defaut), Palette_Initiale(reglages.Lire(Cles::Palette)), nom_palette(Nomme<QLabel>("Label5"))
{
    setObjectName("Frame1");
    nom_palette->setTextFormat(Qt::PlainText);
    KiFlaXP* Command4 = Cadres::Bouton("Command4", Traduit("Changer de Palette"), "couleurs");
    Relier(Command4, &KiFlaXP::clicked, this, [this] { Changer_Palette(); });
    auto* rang = new QHBoxLayout(this);
    rang->setContentsMargins({});
    rang->addWidget(Apparence::Etiquette("Lbl_Label5", Traduit("Palette : ")));
    rang->addWidget(nom_palette);
    rang->addWidget(Command4);
    Charger_Palette(Palette_Initiale);
}

void ChoixPalette::Changer_Palette()
{
    const QString chemin = QFileDialog::getOpenFileName(this, Traduit("Changer de Palette"), Fichiers::Chemin("Styles"), "*.mpl");
    if (chemin.isEmpty())
        return;
    Charger_Palette(chemin);
    emit Changee();
}

void ChoixPalette::Charger_Palette(const QString& chemin)
{
    const bool lue = !chemin.isEmpty() && couleurs.Charger_Palette(chemin);
    Palette_Courante = lue ? chemin : QString();
    nom_palette->setText(lue ? couleurs.Nom_Palette() : Traduit("Défaut"));
    if (!lue && !defaut.isEmpty())
        couleurs.Charger_Palette(defaut);
}

void ChoixPalette::Enregistrer()
{
    if (Palette_Courante != Palette_Initiale)
        reglages.Ecrire(Cles::Palette, Palette_Courante);
    Palette_Initiale = Palette_Courante;
}
