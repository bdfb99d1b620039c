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
    : charges(charges), Combo8(Nomme<QComboBox>("Combo8")), OptionHeure(Nomme<QRadioButton>("OptionHeure", "Heure")),
      OptionS(Nomme<QRadioButton>("OptionS", "Séance")), ChK_Diff(Nomme<QCheckBox>("ChK_Diff", "Dif")), Text1(Nomme<QLineEdit>("Text1"))
{
    Construire();
    Relier(Combo8, &QComboBox::activated, &fenetre, [this](int rang) { Changer("Methode", rang + 1); });
    for (QRadioButton* unite : {OptionHeure, OptionS})
        Relier(unite, &QRadioButton::clicked, &fenetre, [this, unite] { Changer("MethodeH", unite == OptionHeure); });
    Relier(ChK_Diff, &QCheckBox::clicked, &fenetre, [this](bool oui) { Changer("Difference_Ens", oui); });
}

void ReglagesCharges::Montrer_Options()
{
    const OptionsCharge& options = charges.Options();
    Combo8->setCurrentIndex(options.Methode - 1);
    (options.En_Heures ? OptionHeure : OptionS)->setChecked(true);
    ChK_Diff->setChecked(options.Difference);
}

void ReglagesCharges::Construire()
{
    for (const char* methode : methodes) {
        Combo8->addItem(QString::number(Combo8->count() + 1));
        Combo8->setItemData(Combo8->count() - 1, Traduit(methode), Qt::ToolTipRole);
    }
    Text1->setReadOnly(true);
    auto* Command1 = new KiFlaXP("Command1", ">>>");
    Command1->setFixedSize(48, 26);
    Relier(Command1, &KiFlaXP::clicked, this, [this] { Choisir_Complement(); });

    auto* lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(1);   // the panel holds it whole on a screen of 768 lines, in Arabic too
    lignes->addWidget(Apparence::Titre("Frame6", "Calcul des Heures Sup"));
    lignes->addWidget(Rangee({}, {Apparence::Etiquette("Lab_Methode", "Méthode :", Combo8), Combo8}));
    lignes->addWidget(Rangee("PicS", {OptionHeure, OptionS, ChK_Diff}));
    lignes->addWidget(Apparence::Titre("Frame9", "Charge Complémentaire"));
    lignes->addWidget(Rangee({}, {Text1, Command1}));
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
    Text1->clear();
    if (Messages::Proteger(this, [&] { charges.Choisir_Complement(fichier); }))
        Text1->setText(Fichiers::Nom_Fichier(fichier));
    emit Changes();
}
