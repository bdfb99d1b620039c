#include "skin/Setting2.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "skin/ImageSkin.h"
#include "skin/SKin.h"
#include "controls/forms/Controles.h"

#include <QCheckBox>
#include <QFileDialog>
#include <QGridLayout>
#include <QLabel>
#include <QSlider>

Setting2::Setting2(QWidget* fenetre, const QString& nom, const ReglagesSkin& actuels, const QImage& source)
    : QDialog(fenetre), nom(nom), reglages(actuels), source(source), skin(new SKin(this))
{
    setObjectName("Setting2");
    setWindowTitle(Traduit("Réglages"));
    setWindowModality(Qt::ApplicationModal);
    setAttribute(Qt::WA_DeleteOnClose);
    apercu = Nomme<QLabel>("Pic2");
    teinter_controles = Case("Check1", Traduit("Teinter les contrôles"), reglages.EnableControls);
    teinter_fond = Case("Check2", Traduit("Teinter le fond"), reglages.EnableBackColor);
    coloriser = Case("Coul", Traduit("Coloriser"), reglages.Coulorise);
    ajuster_couleurs = Case("Ajust", Traduit("Ajuster les couleurs"), reglages.adRGB);
    auto* original = new KiFlaXP("Command1", Traduit("Image d'origine"));
    auto* changer = new KiFlaXP("Command2", Traduit("Changer l'image"));
    auto* valider = new KiFlaXP("Command3", Traduit("OK"), "valider");
    auto* annuler = new KiFlaXP("Command4", Traduit("Annuler"), "annuler");
    auto* sauver = new KiFlaXP("Command5", Traduit("Enregistrer"), "enregistrer");
    valider->Confirmer();

    grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->setColumnMinimumWidth(2, 44);
    grille->addWidget(apercu, 0, 0, 1, 3, Qt::AlignCenter);
    const auto rangee = [&](int ligne, std::initializer_list<QWidget*> parties) {
        auto* cases = new QHBoxLayout;
        for (QWidget* partie : parties)
            cases->addWidget(partie);
        grille->addLayout(cases, ligne, 0, 1, 3);
    };
    rangee(1, {original, changer});
    rangee(2, {teinter_controles, teinter_fond});
    rangee(3, {coloriser});
    Poser_Curseur(4, "Hue", Traduit("Teinte"), "Label3 Label1", Nombres::Arrondir((reglages.Hue + 1) * 100), 600,
        [this](int valeur) { reglages.Hue = valeur / 100.0 - 1; });
    Poser_Curseur(5, "Saturation", Traduit("Sat"), "Label4 Label2", Nombres::Arrondir(reglages.Saturation * 100), 100,
        [this](int valeur) { reglages.Saturation = valeur / 100.0; });
    rangee(6, {ajuster_couleurs});
    Poser_Curseur(7, "Rouge", Traduit("%Rouge"), "Label5 Label8", reglages.Red, 100, [this](int valeur) { reglages.Red = valeur; });
    Poser_Curseur(8, "Vert", Traduit("%Vert"), "Label6 Label9", reglages.Green, 100, [this](int valeur) { reglages.Green = valeur; });
    Poser_Curseur(9, "Bleu", Traduit("%Bleu"), "Label7 Label10", reglages.Blue, 100, [this](int valeur) { reglages.Blue = valeur; });
    rangee(10, {sauver, valider, annuler});

    for (QCheckBox* cochable : {teinter_controles, teinter_fond, coloriser, ajuster_couleurs})
        Relier(cochable, &QCheckBox::toggled, this, [this] { Recolorer_Apercu(); });
    Relier(original, &KiFlaXP::clicked, this, [this] { coloriser->setChecked(false); });
    Relier(changer, &KiFlaXP::clicked, this, [this] { Changer_Image(); });
    Relier(valider, &KiFlaXP::clicked, this, [this] { Appliquer(); });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { close(); });
    Relier(sauver, &KiFlaXP::clicked, this, [this] { Sauver(); });
    Recolorer_Apercu();
}

QCheckBox* Setting2::Case(const QString& nom, const QString& texte, bool cochee)
{
    auto* cochable = Nomme<QCheckBox>(nom, texte);
    cochable->setChecked(cochee);
    return cochable;
}

// `etiquettes`: names of the labels before and after it. Only a slider that was moved changes its value: the others keep what the skin has,
// however fine.
void Setting2::Poser_Curseur(int ligne, const QString& nom, const QString& titre, const QString& etiquettes, int valeur, int fin,
    const std::function<void(int)>& prendre)
{
    auto* curseur = Nomme<QSlider>(nom, Qt::Horizontal);
    curseur->setRange(0, fin);
    curseur->setValue(valeur);
    curseur->setTracking(false);
    curseur->setMinimumWidth(180);
    grille->addWidget(Apparence::Etiquette(etiquettes.section(' ', 0, 0), titre, curseur), ligne, 0);
    grille->addWidget(curseur, ligne, 1);
    grille->addWidget(Apparence::Etiquette(etiquettes.section(' ', 1), {}), ligne, 2);
    Relier(curseur, &QSlider::valueChanged, this, [this, prendre](int choisie) {
        prendre(choisie);
        const QSignalBlocker garde(coloriser);
        coloriser->setChecked(true);
        Recolorer_Apercu();
    });
}

void Setting2::Recolorer_Apercu()
{
    reglages.EnableControls = teinter_controles->isChecked();
    reglages.EnableBackColor = teinter_fond->isChecked();
    reglages.Coulorise = coloriser->isChecked();
    reglages.adRGB = ajuster_couleurs->isChecked();

    const auto montrer = [this](const QString& nom, double valeur) { findChild<QLabel*>(nom)->setText(Nombres::Montrer(valeur)); };
    montrer("Label1", reglages.Hue);
    montrer("Label2", reglages.Saturation);
    montrer("Label8", reglages.Red / 100.0);
    montrer("Label9", reglages.Green / 100.0);
    montrer("Label10", reglages.Blue / 100.0);
    for (const char* nom : {"Rouge", "Vert", "Bleu", "Label5", "Label6", "Label7", "Label8", "Label9", "Label10"})
        findChild<QWidget*>(nom)->setEnabled(reglages.adRGB);

    apercu->setPixmap(QPixmap::fromImage(ImageSkin::Raffiner(source, reglages)));
    skin->Picture = source;
    skin->reglages = reglages;
    skin->Appliquer_Skin();
}

void Setting2::Changer_Image()
{
    const QString chemin = QFileDialog::getOpenFileName(this, {}, Fichiers::Trouver("Styles"), Traduit("Images") + " (*.bmp *.Bmp *.BMP)");
    if (chemin.isEmpty())
        return;
    source = ImageSkin::Lire(chemin);
    reglages.Picture = chemin;
    const QSignalBlocker garde(coloriser);
    coloriser->setChecked(false);
    Recolorer_Apercu();
}

void Setting2::Appliquer()
{
    emit Choisi(reglages, source);
    close();
}

void Setting2::Sauver()
{
    try {
        reglages.Ecrire(ReglagesSkin::GetNom(nom));
    } catch (const Erreur& erreur) {
        return Messages::Avertir(this, Traduit("Les réglages ne peuvent pas être enregistrés") + '\n' + erreur.Texte());
    }
    Appliquer();
}
