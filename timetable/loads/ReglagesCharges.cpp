#include "timetable/loads/ReglagesCharges.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

namespace
{
// In the order of HeuresSup::Methode.
constexpr const char* methodes[] = {
    "Tout dans le genre de la charge due",
    "Tout dans le genre le plus enseigné",
    "Chaque genre pour sa part",
    "La charge due est déduite genre après genre",
    "Tout dans le genre qui pèse le plus",
    "La charge due est déduite des genres réunis",
};

QWidget* Rangee(const QString& nom, std::initializer_list<QWidget*> controles)
{
    auto* rangee = Nomme<QWidget>(nom);
    auto* ligne = new QHBoxLayout(rangee);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->setSpacing(Apparence::Pas);
    for (QWidget* controle : controles)
        ligne->addWidget(controle);
    return rangee;
}
}

ReglagesCharges::ReglagesCharges(Charges& charges, QWidget& fenetre)
    : charges(charges), choix_methode(Nomme<QComboBox>("Combo8")), en_heures(Nomme<QRadioButton>("OptionHeure", "Heure")),
      en_seances(Nomme<QRadioButton>("OptionS", "Séance")), alternees_entieres(Nomme<QCheckBox>("ChK_Diff", "Dif")),
      fichier_complement(Nomme<QLineEdit>("Text1"))
{
    Construire();
    Relier(choix_methode, &QComboBox::activated, &fenetre, [this](int rang) { Changer("Methode", rang + 1); });
    for (QRadioButton* unite : {en_heures, en_seances})
        Relier(unite, &QRadioButton::clicked, &fenetre, [this, unite] { Changer("MethodeH", unite == en_heures); });
    Relier(alternees_entieres, &QCheckBox::clicked, &fenetre, [this](bool oui) { Changer("Difference_Ens", oui); });
}

void ReglagesCharges::Montrer_Options()
{
    const OptionsCharge& options = charges.Options();
    choix_methode->setCurrentIndex(options.Methode - 1);
    (options.En_Heures ? en_heures : en_seances)->setChecked(true);
    alternees_entieres->setChecked(options.Difference);
}

void ReglagesCharges::Construire()
{
    for (const char* methode : methodes) {
        choix_methode->addItem(QString::number(choix_methode->count() + 1));
        choix_methode->setItemData(choix_methode->count() - 1, Traduit(methode), Qt::ToolTipRole);
    }
    fichier_complement->setReadOnly(true);
    auto* choisir_complement = new KiFlaXP("Command1", ">>>");
    choisir_complement->setFixedSize(48, 26);
    Relier(choisir_complement, &KiFlaXP::clicked, this, [this] { Choisir_Complement(); });

    auto* lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(1);   // the panel holds it whole on a screen of 768 lines, in Arabic too
    lignes->addWidget(Apparence::Titre("Frame6", "Calcul des Heures Sup"));
    lignes->addWidget(Rangee({}, {Apparence::Etiquette("Lab_Methode", "Méthode :", choix_methode), choix_methode}));
    lignes->addWidget(Rangee("PicS", {en_heures, en_seances, alternees_entieres}));
    lignes->addWidget(Apparence::Titre("Frame9", "Charge Complémentaire"));
    lignes->addWidget(Rangee({}, {fichier_complement, choisir_complement}));
}

// The other options stay as the file has them: another station may have changed them.
void ReglagesCharges::Changer(const QString& colonne, int choix)
{
    const bool gardees = Messages::Proteger(this, [&] { charges.Choisir_Option(colonne, choix); });
    Montrer_Options();
    if (gardees)
        emit Changes();
}

// Cancelling takes the choice back.
void ReglagesCharges::Choisir_Complement()
{
    const QString fichier = QFileDialog::getOpenFileName(this, {}, Fichiers::Dossier_Programme(), "*.mdb (*.mdb)");
    fichier_complement->clear();
    if (Messages::Proteger(this, [&] { charges.Choisir_Complement(fichier); }))
        fichier_complement->setText(Fichiers::Nom_Fichier(fichier));
    emit Changes();
}
