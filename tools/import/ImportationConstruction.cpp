#include "tools/import/Importation.h"

#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/import/CadreDestination.h"
#include "tools/import/CadreSource.h"
#include "tools/import/Commande.h"

#include <QCheckBox>
#include <QComboBox>
#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>
#include <QScreen>

namespace Import
{
namespace
{
QLabel* En_Rouge(QLabel* etiquette)
{
    QPalette palette = etiquette->palette();
    for (const QPalette::ColorGroup groupe : {QPalette::Active, QPalette::Inactive})
        palette.setColor(groupe, QPalette::WindowText, QColor(Couleurs::Refus));
    etiquette->setPalette(palette);
    return etiquette;
}
}

Importation::Importation(Contexte& contexte, const LigneCommande& ligne) : contexte(contexte)
{
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Choix());
    tout->addWidget(Construire_Options());
    Preparer_Grilles();
    tout->addWidget(source, 1);
    tout->addWidget(destination, 1);
    tout->addLayout(Construire_Pied());

    const QRect ecran = screen()->availableGeometry();
    resize(QSize(1200, 860).boundedTo(ecran.size() - QSize(40, 70)));
    Preparer(this, contexte, "Importation");
    titre_destination = destination->title();
    move(ecran.center() - rect().center() - QPoint(0, Apparence::Marge));
    Suivre_Commande(ligne);
}

QLayout* Importation::Construire_Choix()
{
    Text1 = Nomme<QLineEdit>("Text1");
    Text1->setLayoutDirection(Qt::LeftToRight);
    auto* Command3 = new KiFlaXP("Command3");
    Chk_Tout_Lire = Nomme<QCheckBox>("Chk_Tout_Lire");
    Command5 = new KiFlaXP("Command5");
    Combo1 = Nomme<QComboBox>("Combo1");
    Combo1->setMinimumWidth(150);
    Combo1->setMaxVisibleItems(20);
    Command6 = new KiFlaXP("Command6");
    Command7 = new KiFlaXP("Command7");
    Command7->setEnabled(false);

    Relier(Command3, &KiFlaXP::clicked, this, [this] { Choisir_Source(); });
    Relier(Text1, &QLineEdit::returnPressed, this, [this] { Ouvrir_Source(); });
    Relier(Chk_Tout_Lire, &QCheckBox::clicked, this, [this] { Lire_Tout(); });
    Relier(Command5, &KiFlaXP::clicked, this, [this] { Lister_Tables(); });
    Relier(Command6, &KiFlaXP::clicked, this, [this] {
        if (Combo1->count() == 0)
            return Lister_Tables();
        Afficher_Champs_Table(Combo1->currentData().toString());
    });
    Relier(Command7, &KiFlaXP::clicked, this, [this] { Lire_Enregistrements(); });

    auto* rangee = new QHBoxLayout;
    rangee->addWidget(Apparence::Etiquette("Label1", {}, Text1));
    rangee->addWidget(Text1, 1);
    rangee->addWidget(Command3);
    rangee->addWidget(Chk_Tout_Lire);
    rangee->addSpacing(Apparence::Marge);
    for (QWidget* controle : QWidgetList{Command5, Combo1, Command6, Command7})
        rangee->addWidget(controle);
    return rangee;
}

QWidget* Importation::Construire_Options()
{
    Check3 = Nomme<QCheckBox>("Check3");
    Check3->setChecked(true);
    Check1 = Nomme<QCheckBox>("Check1");
    Option1 = Nomme<QRadioButton>("Option1");
    Option1->setChecked(true);
    Option2 = Nomme<QRadioButton>("Option2");
    Option3 = Nomme<QRadioButton>("Option3");
    KiFlaXP1 = new KiFlaXP("KiFlaXP1", {}, "rechercher");
    Label6 = En_Rouge(Nomme<QLabel>("Label6"));
    LabNConformes = En_Rouge(Nomme<QLabel>("LabNConformes", "0"));
    for (QWidget* controle : QWidgetList{KiFlaXP1, Label6, LabNConformes})
        controle->setEnabled(false);
    Relier(KiFlaXP1, &KiFlaXP::clicked, this, [this] { LabNConformes->setNum(source->Verifier_Conformite(Check1->isChecked())); });

    auto* Frame3 = Nomme<QGroupBox>("Frame3");
    auto* rangee = new QHBoxLayout(Frame3);
    for (QWidget* option : QWidgetList{Check3, Check1, Option1, Option2, Option3}) {
        rangee->addWidget(option);
        rangee->addSpacing(Apparence::Ecart);
    }
    rangee->addStretch();
    for (QWidget* controle : QWidgetList{KiFlaXP1, Label6, LabNConformes})
        rangee->addWidget(controle);
    return Frame3;
}

QLayout* Importation::Construire_Commandes()
{
    Check2 = Nomme<QCheckBox>("Check2");
    Command4 = new KiFlaXP("Command4", {}, "actualiser");
    Command4->setEnabled(false);
    Command1 = new KiFlaXP("Command1", {}, "valider");
    Command1->Confirmer();
    Command1->setEnabled(false);
    auto* Command2 = new KiFlaXP("Command2", {}, "annuler");
    Label4 = Apparence::Titre("Label4", "0");
    Label2 = Apparence::Titre("Label2", "0");
    Relier(Command4, &KiFlaXP::clicked, this, [this] { Tester(); });
    Relier(Command1, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(Command2, &KiFlaXP::clicked, this, [this] { close(); });

    auto* rangee = new QHBoxLayout;
    rangee->setSpacing(Apparence::Ecart);
    rangee->addWidget(Check2);
    rangee->addStretch();
    for (QWidget* controle : QWidgetList{Label4, Apparence::Etiquette("Lbl_Table", {}), Apparence::Titre("Label3", "/"), Label2,
             Apparence::Etiquette("Lbl_Import", {}), Command4, Command1, Command2})
        rangee->addWidget(controle);
    return rangee;
}

QLayout* Importation::Construire_Pied()
{
    Conseil = Nomme<QLabel>("Conseil");
    Conseil->setWordWrap(true);
    Conseil->setForegroundRole(Apparence::Role_Doux);
    auto* rangee = new QHBoxLayout;
    rangee->addWidget(Conseil, 1);
    rangee->addWidget(En_Rouge(Nomme<QLabel>("Label5", Traduit("Version %1").arg(version_suite.Texte()))));
    rangee->addWidget(Image_Base(contexte.base.Sur_Serveur()));
    return rangee;
}

void Importation::Preparer_Grilles()
{
    source = new CadreSource(contexte);
    destination = new CadreDestination(Construire_Commandes());
    Relier(source, &CadreSource::Enregistrement_Demande, this, [this] { Enregistrer(); });
    Relier(source, &CadreSource::Liste_Posee, this, [this] {
        for (QWidget* controle : QWidgetList{KiFlaXP1, Label6, LabNConformes})
            controle->setEnabled(true);
    });
    Relier(destination, &CadreDestination::Liaison_Changee, this, [this] { source->Masquer(destination->Source_Secrete() - 1); });
}
}
