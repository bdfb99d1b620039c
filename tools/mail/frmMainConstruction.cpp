// The controls of the mail window. Their captions stand in data/langue/legendes/Ostrevy.txt.

#include "tools/mail/frmMain.h"

#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/CaseFichier.h"
#include "controls/output/ChoixImprimante.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "tools/mail/Editeur.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QMenuBar>
#include <QToolButton>

namespace Ostrevy
{
namespace
{
// Controls side by side. Who is not in `larges` keeps its own width.
QWidget* Barre(const QString& nom, const QList<QWidget*>& controles, const QList<QWidget*>& larges)
{
    auto* barre = Nomme<QWidget>(nom);
    auto* rangee = new QHBoxLayout(barre);
    rangee->setContentsMargins({});
    rangee->setSpacing(Apparence::Pas);
    for (QWidget* controle : controles) {
        if (controle)
            rangee->addWidget(controle, larges.contains(controle));
        else
            rangee->addSpacing(Apparence::Ecart);
    }
    if (larges.isEmpty())
        rangee->addStretch();
    return barre;
}

QWidget* const ecart = nullptr;

QComboBox* Liste(const QString& nom, int lettres)
{
    auto* liste = Nomme<QComboBox>(nom);
    liste->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    liste->setMinimumContentsLength(lettres);
    liste->setMaxVisibleItems(20);
    return liste;
}
}

void frmMain::Construire()
{
    message = new Editeur;
    message->setMinimumSize(800, 220);
    connect(message, &Editeur::textChanged, this, [this] { texte_parti = texte_servi = false; });
    auto* colonne = new QVBoxLayout(this);
    colonne->addWidget(barre_envoi = Construire_Envoi());
    colonne->addWidget(barre_objet = Construire_Objet());
    colonne->addWidget(age_emploi = Nomme<QLabel>("Age_Emploi"));
    age_emploi->setWordWrap(true);
    Apparence::Colorer(age_emploi, QPalette::WindowText, Couleurs::Fond_Rouge);
    colonne->addWidget(barre_edition = Construire_Edition());
    colonne->addWidget(message, 1);
    colonne->addWidget(barre_etat = Construire_Etat());
    colonne->setMenuBar(menus = Construire_Menus());
}

// The cursor stays in the text.
QWidget* frmMain::Outil(const QString& nom, const QString& icone, const Acte& acte)
{
    QToolButton* bouton = Bouton_Icone(nom, icone);
    bouton->setFocusPolicy(Qt::TabFocus);
    Relier(bouton, &QToolButton::clicked, this, acte);
    return bouton;
}

QWidget* frmMain::Construire_Edition()
{
    joindre_emploi = Nomme<QCheckBox>("Chk_Emplois");
    joindre_emploi->setChecked(true);
    // Ticked again, it must not leave the timetable of a teacher who was chosen before.
    Relier(joindre_emploi, &QCheckBox::clicked, this, [this] { Choisir_Enseignant(choix_enseignant->currentIndex()); });
    const auto editer = [this](void (Editeur::*commande)()) { return [editeur = message, commande] { (editeur->*commande)(); }; };
    const auto aligner = [this](Qt::Alignment cote) { return [=, this] { message->setAlignment(cote); }; };
    return Barre("Toolbar1",
        {
            Outil("Ouvrir", "ouvrir", [this] { Ouvrir(); }),
            Outil("Enregistrer", "enregistrer", [this] { Enregistrer(); }),
            Outil("Imprimer", "imprimer", [this] { Imprimer(); }),
            ecart,
            Outil("Couper", "couper", editer(&Editeur::cut)),
            Outil("Copier", "dupliquer", editer(&Editeur::copy)),
            Outil("Coller", "coller", editer(&Editeur::paste)),
            ecart,
            Outil("Gras", "gras", editer(&Editeur::Basculer_Gras)),
            Outil("Italique", "italique", editer(&Editeur::Basculer_Italique)),
            Outil("Souligne", "souligne", editer(&Editeur::Basculer_Souligne)),
            ecart,
            Outil("A_Gauche", "texte-a-gauche", aligner(Qt::AlignLeft | Qt::AlignAbsolute)),
            Outil("Centrer", "texte-centre", aligner(Qt::AlignHCenter)),
            Outil("A_Droite", "texte-a-droite", aligner(Qt::AlignRight | Qt::AlignAbsolute)),
            ecart,
            joindre_emploi,
            en_fichier = new CaseFichier(contexte.reglages),
        },
        {});
}

QWidget* frmMain::Construire_Envoi()
{
    choix_departement = Liste("Cb_Dep", 12);
    choix_enseignant = Liste("Combo1", 16);
    choix_adresse = Liste("Combo2", 25);
    choix_adresse->setLayoutDirection(Qt::LeftToRight);
    Relier(choix_departement, &QComboBox::activated, this, [this] { Charger_Enseignants(); });
    for (QComboBox* liste : {choix_enseignant, choix_adresse})
        Relier(liste, &QComboBox::activated, this, [this](int rang) { Choisir_Enseignant(rang); });
    return Barre("tbToolBar",
        {
            Outil("Envoyer", "courrier", [this] { Envoyer_A_Un(); }),
            Outil("Envoyer_Tous", "courrier-a-tous", [this] { Envoyer_A_Tous(); }),
            ecart,
            Apparence::Etiquette("Lbl_Combo1", {}, choix_enseignant),
            choix_enseignant,
            choix_adresse,
            ecart,
            Apparence::Etiquette("Lbl_Cb_Dep", {}, choix_departement),
            choix_departement,
        },
        {choix_enseignant, choix_adresse, choix_departement});
}

QWidget* frmMain::Construire_Objet()
{
    fichiers_joints = Cadres::Champ("Text1");
    sujet = Cadres::Champ("Text2");
    sujet->setText(Traduit("Emplois"));
    return Barre("Toolbar2",
        {
            Outil("Joindre", "trombone", [this] { Joindre(); }),
            Outil("Image", "image", [this] { Inserer_Image(); }),
            ecart,
            Apparence::Etiquette("Lbl_Text1", {}, fichiers_joints),
            fichiers_joints,
            ecart,
            Apparence::Etiquette("Lbl_Text2", {}, sujet),
            sujet,
        },
        {fichiers_joints, sujet});
}

QWidget* frmMain::Construire_Etat()
{
    etat = Nomme<QLabel>("Panels(1)");
    etat->setTextFormat(Qt::PlainText);
    etat->setWordWrap(true);
    etat->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    etat->setFixedHeight(2 * etat->fontMetrics().lineSpacing() + Apparence::Pas);
    compte = Nomme<QLabel>("Panels(2)");
    compte->setLayoutDirection(Qt::LeftToRight);
    arret = new KiFlaXP("Panels(3)", {}, "annuler");
    Relier(arret, &QPushButton::clicked, this, [this] {
        QApplication::beep();
        envoi.Arreter();
    });
    QWidget* barre = Barre("sbStatusBar", {etat, compte, ecart, arret}, {etat});
    arret->hide();
    return barre;
}

QMenuBar* frmMain::Construire_Menus()
{
    auto* barre = new QMenuBar;
    QMenu* menu = nullptr;
    const auto ouvrir = [&](const char* nom) {
        menu = barre->addMenu(QString());
        menu->setObjectName(nom);
    };
    const auto entree = [&](const QString& nom, const Acte& acte, const QKeySequence& touche = {}) {
        QAction* action = menu->addAction(QString());
        action->setObjectName(nom);
        action->setShortcut(touche);
        Relier(action, &QAction::triggered, this, acte);
        return action;
    };
    const auto bascule = [&](const char* nom, QWidget* partie) {
        QAction* action = entree(nom, [partie] { partie->setVisible(partie->isHidden()); });
        action->setCheckable(true);
        action->setChecked(true);
    };

    ouvrir("mnuFile");
    entree("mnuFileOpen", [this] { Ouvrir(); });
    menu->addSeparator();
    entree("mnuFileSave", [this] { Enregistrer(); });
    entree("mnuFileSaveAs", [this] { Enregistrer_Sous(); });
    menu->addSeparator();
    entree("mnuFilePageSetup", [this] { Choisir_Imprimante(contexte, this, Traduit("Mise en page"), &orientation); });
    entree("mnuFilePrint", [this] { Imprimer(); });
    menu->addSeparator();
    entree("mnuFileSend", [this] { Envoyer_A_Un(); });
    menu->addSeparator();
    entree("mnuFileExit", [this] { close(); });

    ouvrir("mnuEdit");
    entree(
        "mnuEditUndo", [this] { message->undo(); }, Qt::CTRL | Qt::Key_Z);
    menu->addSeparator();
    entree(
        "mnuEditCut", [this] { message->cut(); }, Qt::CTRL | Qt::Key_X);
    entree(
        "mnuEditCopy", [this] { message->copy(); }, Qt::CTRL | Qt::Key_C);
    entree(
        "mnuEditPaste", [this] { message->paste(); }, Qt::CTRL | Qt::Key_V);

    ouvrir("mnuView");
    bascule("mnuViewToolbar", barre_envoi);
    bascule("mnuViewStatusBar", barre_etat);

    ouvrir("mnuHelp");
    entree("mnuHelpContents", [this] { Aider(false); });
    entree("mnuHelpSearchForHelpOn", [this] { Aider(true); });
    menu->addSeparator();
    entree("mnuHelpAbout", [this] { Messages::Dire(this, Traduit("Version %1").arg(version_suite.Texte())); });
    return barre;
}
}
