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
    champ_fichier = Nomme<QLineEdit>("Text1");
    champ_fichier->setLayoutDirection(Qt::LeftToRight);
    KiFlaXP* Command3 = Bouton_Relie(this, "Command3", {}, [this] { Choisir_Source(); });
    tout_lire = Nomme<QCheckBox>("Chk_Tout_Lire");
    lister_tables = Bouton_Relie(this, "Command5", {}, [this] { Lister_Tables(); });
    choix_table = Nomme<QComboBox>("Combo1");
    choix_table->setMinimumWidth(150);
    choix_table->setMaxVisibleItems(20);
    affecter_table = Bouton_Relie(this, "Command6", {}, [this] {
        if (choix_table->count() == 0)
            return Lister_Tables();
        Afficher_Champs_Table(choix_table->currentData().toString());
    });
    lire_enregistrements = Bouton_Relie(this, "Command7", {}, [this] { Lire_Enregistrements(); });
    lire_enregistrements->setEnabled(false);

    Relier(champ_fichier, &QLineEdit::returnPressed, this, [this] { Ouvrir_Source(); });
    Relier(tout_lire, &QCheckBox::clicked, this, [this] { Lire_Tout(); });

    auto* rangee = new QHBoxLayout;
    rangee->addWidget(Apparence::Etiquette("Label1", {}, champ_fichier));
    rangee->addWidget(champ_fichier, 1);
    rangee->addWidget(Command3);
    rangee->addWidget(tout_lire);
    rangee->addSpacing(Apparence::Marge);
    for (QWidget* controle : QWidgetList{lister_tables, choix_table, affecter_table, lire_enregistrements})
        rangee->addWidget(controle);
    return rangee;
}

QWidget* Importation::Construire_Options()
{
    sauter_premiere = Nomme<QCheckBox>("Check3");
    sauter_premiere->setChecked(true);
    sans_guillemets = Nomme<QCheckBox>("Check1");
    delimiteurs = {{Nomme<QRadioButton>("Option1"), "\t"}, {Nomme<QRadioButton>("Option2"), ";"}, {Nomme<QRadioButton>("Option3"), ","}};
    delimiteurs[0].first->setChecked(true);
    controler = Bouton_Relie(
        this, "KiFlaXP1", "rechercher", [this] { non_conformes->setNum(source->Verifier_Conformite(sans_guillemets->isChecked())); });
    titre_non_conformes = En_Rouge(Nomme<QLabel>("Label6"));
    non_conformes = En_Rouge(Nomme<QLabel>("LabNConformes", "0"));
    for (QWidget* controle : QWidgetList{controler, titre_non_conformes, non_conformes})
        controle->setEnabled(false);

    auto* Frame3 = Nomme<QGroupBox>("Frame3");
    auto* rangee = new QHBoxLayout(Frame3);
    for (QWidget* option :
        QWidgetList{sauter_premiere, sans_guillemets, delimiteurs[0].first, delimiteurs[1].first, delimiteurs[2].first}) {
        rangee->addWidget(option);
        rangee->addSpacing(Apparence::Ecart);
    }
    rangee->addStretch();
    for (QWidget* controle : QWidgetList{controler, titre_non_conformes, non_conformes})
        rangee->addWidget(controle);
    return Frame3;
}

QLayout* Importation::Construire_Commandes()
{
    effacer_anciens = Nomme<QCheckBox>("Check2");
    tester = Bouton_Relie(this, "Command4", "actualiser", [this] { Tester(); });
    tester->setEnabled(false);
    valider = Bouton_Relie(this, "Command1", "valider", [this] { Valider(); });
    valider->Confirmer();
    valider->setEnabled(false);
    fermer = Bouton_Relie(this, "Command2", "annuler", [this] { close(); });
    lignes_de_la_table = Apparence::Titre("Label4", "0");
    lignes_a_importer = Apparence::Titre("Label2", "0");

    auto* rangee = new QHBoxLayout;
    rangee->setSpacing(Apparence::Ecart);
    rangee->addWidget(effacer_anciens);
    rangee->addStretch();
    for (QWidget* controle : QWidgetList{lignes_de_la_table, Apparence::Etiquette("Lbl_Table", {}), Apparence::Titre("Label3", "/"),
             lignes_a_importer, Apparence::Etiquette("Lbl_Import", {}), tester, valider, fermer})
        rangee->addWidget(controle);
    return rangee;
}

QLayout* Importation::Construire_Pied()
{
    conseil = Nomme<QLabel>("Conseil");
    conseil->setWordWrap(true);
    conseil->setForegroundRole(Apparence::Role_Doux);
    auto* rangee = new QHBoxLayout;
    rangee->addWidget(conseil, 1);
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
        for (QWidget* controle : QWidgetList{controler, titre_non_conformes, non_conformes})
            controle->setEnabled(true);
    });
    Relier(destination, &CadreDestination::Valeur_Donnee, this, [this](int colonne, const QString& valeur) { Donner(colonne, valeur); });
    Relier(destination, &CadreDestination::Liaison_Changee, this, [this] { source->Masquer(destination->Source_Secrete() - 1); });
}
}
