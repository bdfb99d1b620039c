// The controls of FenetreEtudes, and the act that each one starts.

#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/studies/FenetreEtudes.h"
#include "tools/studies/Reconstruction.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>
#include <QGridLayout>
#include <QHBoxLayout>
#include <QLabel>
#include <QMenu>
#include <QRadioButton>
#include <QScreen>
#include <QVBoxLayout>

namespace Etudes
{
namespace
{
constexpr QRgb Fond_En_Attente = 0xffFFF1D0, Fond_Fautif = 0xffFFD0CC;

QLabel* Indication(const QString& nom)
{
    auto* etiquette = Nomme<QLabel>(nom);
    etiquette->setForegroundRole(Apparence::Role_Doux);
    return etiquette;
}
}

FenetreEtudes::FenetreEtudes(Contexte& contexte) : contexte(contexte), dido(contexte)
{
    Construire_Grille();
    Construire_Menu();
    afficher_tout = Nomme<QCheckBox>("Check1");
    Relier(afficher_tout, &QCheckBox::clicked, this,
        [this](bool tout) { Choisir({.tout = tout, .categorie = tout ? QString() : categories.value(1)}); });
    total = Apparence::Titre("LabelTotal", {});
    auto* compte = new QGridLayout;
    compte->addWidget(afficher_tout, 0, 0, 1, 2);
    compte->addWidget(Indication("Label3"), 1, 0);
    compte->addWidget(total, 1, 1);
    compte->setColumnStretch(1, 1);
    auto* haut = new QHBoxLayout;
    haut->addWidget(Construire_Filtres(), 1);
    haut->addSpacing(Apparence::Marge);
    haut->addLayout(compte);
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addWidget(texte_annee);
    Cadres::Contenu(FHoraire)->addWidget(lignes_du_plan);
    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(Apparence::Ecart, Apparence::Marge, Apparence::Ecart, Apparence::Marge);   // it fits 1024 pixels
    tout->addLayout(haut);
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Construire_Commandes());

    Remplir_Periodes();
    Remplir_Categories();
    Choisir({.categorie = categories.value(1)});
    lignes_du_plan->setFocus();
    resize(screen()->availableSize().width(), screen()->availableSize().height() * 3 / 4);
    Preparer(this, contexte, "FrEtud");
    Au_Retour_D_Un_Programme(this, [this] {   // an import, above all
        Remplir_Categories();
        Remplir_Classes();
        if (dido.Perimee() && !dido.En_Attente() && !lignes_du_plan->En_Saisie())
            Relire_Apres([this] { dido.Charger_Dido(dido.Montre()); });
    });
}

// Whatever is being typed in the grid belongs to the act.
KiFlaXP* FenetreEtudes::Commande(const QString& nom, const QString& icone, const std::function<void()>& acte)
{
    return Bouton_Relie(this, nom, icone, [this, acte] {
        lignes_du_plan->Finir_Saisie();
        acte();
    });
}

QWidget* FenetreEtudes::Construire_Filtres()
{
    choix_periode = Nomme<QComboBox>("CbP");
    choix_categorie = Nomme<QComboBox>("CbCat");
    choix_classe = Nomme<QComboBox>("CbClasse");
    for (QComboBox* liste : {choix_periode, choix_categorie, choix_classe}) {
        liste->setFixedWidth(170);
        liste->setMaxVisibleItems(20);
    }
    Relier(choix_periode, &QComboBox::activated, this, [this](int rang) {
        Choisir({.categorie = categories.value(choix_categorie->currentIndex()), .periode = periodes[size_t(rang)].Ident});
    });
    Relier(choix_categorie, &QComboBox::activated, this,
        [this] { Choisir({.categorie = categories.value(choix_categorie->currentIndex()), .periode = dido.Montre().periode}); });
    texte_debut = Indication("LbDeb");
    texte_fin = Indication("LbFin");
    texte_annee = Indication("LbAnnee");
    KiFlaXP* Command6 = Commande("Command6", "valider", [this] { Enregistrer([this] { return dido.Enregistrer(); }); });
    Command6->Confirmer();

    choix_affichage = Nomme<QWidget>("Pict_Affichage");
    auto* grille = new QGridLayout(choix_affichage);
    grille->setContentsMargins({});
    grille->addWidget(Apparence::Etiquette("Label2", {}, choix_periode), 0, 0);
    grille->addWidget(choix_periode, 0, 1);
    grille->addWidget(Cadres::Rangee({texte_debut, texte_fin}), 0, 2);
    grille->addWidget(Apparence::Etiquette("Label1", {}, choix_categorie), 1, 0);
    grille->addWidget(choix_categorie, 1, 1);
    grille->addWidget(Command6, 1, 2, Qt::AlignLeading);
    grille->setColumnStretch(2, 1);
    grille->addWidget(
        Commande("Command7", "dido-etude", [this] { Reconstruire([this] { return Depuis_Dido_Primaire(contexte.base, dido.Montre()); }); }),
        0, 3, 1, 2);
    grille->addWidget(Commande("Command4", "emplois", [this] { Reconstruire_Depuis_Emploi(); }), 1, 3);
    grille->addWidget(choix_classe, 1, 4);
    return choix_affichage;
}

QLayout* FenetreEtudes::Construire_Commandes()
{
    auto* OptTous = Nomme<QRadioButton>("OptTous");
    specialistes_seuls = Nomme<QRadioButton>("OptSpe");
    OptTous->setChecked(true);
    auto* barre = new QHBoxLayout;
    barre->addWidget(Commande("Command2", "ajouter", [this] { Ajouter(); }));
    barre->addWidget(
        Commande("Command3", "supprimer", [this] { Supprimer(lignes_du_plan->Selection().top(), lignes_du_plan->Selection().bottom()); }));
    barre->addWidget(Commande("Command8", "supprimer", [this] { Supprimer(1, lignes_du_plan->Nb_Lignes() - 1); }));
    barre->addSpacing(Apparence::Marge);
    barre->addWidget(Commande(
        "Command5", "importer", [this] { Programmes::Exiger(Suite::Importation, Ligne_Importation(), Billet::Emettre(contexte)); }));
    barre->addStretch();
    barre->addWidget(OptTous);
    barre->addWidget(specialistes_seuls);
    barre->addSpacing(Apparence::Ecart);
    barre->addWidget(Commande("Command1", "enseignants", [this] { Ouvrir_Specialites(); }));
    return barre;
}

void FenetreEtudes::Construire_Grille()
{
    std::vector<Tableau::Colonne> colonnes;
    for (int c = 0; c < Col::Nombre; ++c)
        colonnes.push_back({
            .titre = Titre(c),
            .alignement = Forme_De(c).genre == FormeColonne::Texte ? Qt::AlignLeading : Qt::AlignCenter,
            .saisie = c == Col::Ident ? Tableau::Aucune : Tableau::Libre,
            .choix = [this, c](int ligne) { return Choix(ligne, c); },
        });
    lignes_du_plan = new Tableau("Flex1", colonnes);
    for (int c = 0; c < Col::Nombre; ++c)
        lignes_du_plan->setColumnWidth(c, std::max(lignes_du_plan->columnWidth(c), Forme_De(c).largeur));
    lignes_du_plan->Permettre([this](int ligne, int colonne) { return Modifiable(ligne, colonne); });
    lignes_du_plan->Teinter([this](int ligne, int colonne) -> Tableau::Teinte {
        const size_t rang = size_t(ligne - 1);
        if (ligne == 0 || rang >= dido.Rangees().size())
            return {QColor(Couleurs::Champ_Eteint)};
        if (!dido.Defaut(rang, colonne).isEmpty())
            return {QColor(Fond_Fautif)};
        return {dido.Rangees()[rang].Retouchee(colonne) ? QColor(Fond_En_Attente) : QColor()};
    });
    Relier(lignes_du_plan, &Tableau::Activee, this, [this](int ligne, int colonne) { Activer(ligne, colonne); });
    Relier(lignes_du_plan, &Tableau::Fermee, this, [this](int ligne, int) {
        if (ligne > 0)
            Afficher_Message(dido.Montre().tout
                    ? Traduit("Décochez « Afficher Tout » pour modifier une ligne.")
                    : Traduit("La catégorie et le module d'une ligne ne changent pas : supprimez-la et ajoutez-en une autre."));
    });
    Relier(lignes_du_plan, &Tableau::Modifiee, this,
        [this](int ligne, int colonne) { Poser(ligne, colonne, lignes_du_plan->Texte(ligne, colonne)); });
}

void FenetreEtudes::Construire_Menu()
{
    auto* Test_Coller = Nomme<QMenu>("Test_Coller", this);
    auto *Copier = Nomme<QAction>("Copier", this), *Coller = Nomme<QAction>("Coller", this);
    Copier->setIcon(Apparence::Icone("dupliquer"));
    Coller->setIcon(Apparence::Icone("coller"));
    Test_Coller->addActions({Copier, Coller});
    Relier(Copier, &QAction::triggered, this, [this] { QApplication::clipboard()->setText(dido.Copier()); });
    Relier(Coller, &QAction::triggered, this, [this] { this->Coller(); });
    Relier(lignes_du_plan, &Tableau::Menu_Demande, this, [Test_Coller](const QPoint& ecran) { Test_Coller->popup(ecran); });
}

void FenetreEtudes::Remplir_Periodes()
{
    QStringList noms{Traduit("Toute l'Année")};
    periodes = {Calendrier::Tranche()};
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base)) {
        noms << tranche.Nom_Montre(contexte.textes.langue);
        periodes.push_back(tranche);
    }
    Remplir(choix_periode, noms);
}
}
