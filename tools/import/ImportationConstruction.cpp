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
    KiFlaXP* Command3 = Bouton_Relie(this, "Command3", {}, [this] { Choisir_Source(); });
    Chk_Tout_Lire = Nomme<QCheckBox>("Chk_Tout_Lire");
    Command5 = Bouton_Relie(this, "Command5", {}, [this] { Lister_Tables(); });
    Combo1 = Nomme<QComboBox>("Combo1");
    Combo1->setMinimumWidth(150);
    Combo1->setMaxVisibleItems(20);
    Command6 = Bouton_Relie(this, "Command6", {}, [this] {
        if (Combo1->count() == 0)
            return Lister_Tables();
        Afficher_Champs_Table(Combo1->currentData().toString());
    });
    Command7 = Bouton_Relie(this, "Command7", {}, [this] { Lire_Enregistrements(); });
    Command7->setEnabled(false);

    Relier(Text1, &QLineEdit::returnPressed, this, [this] { Ouvrir_Source(); });
    Relier(Chk_Tout_Lire, &QCheckBox::clicked, this, [this] { Lire_Tout(); });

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
    KiFlaXP1
        = Bouton_Relie(this, "KiFlaXP1", "rechercher", [this] { LabNConformes->setNum(source->Verifier_Conformite(Check1->isChecked())); });
    Label6 = En_Rouge(Nomme<QLabel>("Label6"));
    LabNConformes = En_Rouge(Nomme<QLabel>("LabNConformes", "0"));
    for (QWidget* controle : QWidgetList{KiFlaXP1, Label6, LabNConformes})
        controle->setEnabled(false);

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
    Command4 = Bouton_Relie(this, "Command4", "actualiser", [this] { Tester(); });
    Command4->setEnabled(false);
    Command1 = Bouton_Relie(this, "Command1", "valider", [this] { Valider(); });
    Command1->Confirmer();
    Command1->setEnabled(false);
    KiFlaXP* Command2 = Bouton_Relie(this, "Command2", "annuler", [this] { close(); });
    Label4 = Apparence::Titre("Label4", "0");
    Label2 = Apparence::Titre("Label2", "0");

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
