#include "tools/duplicator/frmData.h"

#include "common/output/Tirages.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/Exportation.h"
#include "common/tables/TitreTable.h"
#include "controls/forms/BarreEnregistrements.h"
#include "controls/forms/CelluleOuverte.h"
#include "controls/forms/Controles.h"
#include "controls/forms/SaisieGrille.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/MotDePasseCible.h"
#include "controls/windows/Suppression.h"
#include "program/Fenetre.h"

#include <QBoxLayout>
#include <QHeaderView>
#include <QLabel>

namespace Veriruruv
{
namespace
{
constexpr int lignes_mesurees = 50, largeur_maximale = 320;
}

frmData::frmData(const Contexte& contexte, const QString& fichier, const QString& table)
    : Nom_Table(table), base(Base::Fichier(fichier)), modele(base, table)
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(Titre_Table(Nom_Table));
    modele.Fermer_Secrets();
    modele.Lire();
    LegendesFiche(contexte).Intituler(modele);
    Construire_Grille();
    barre = new BarreEnregistrements(this,
        {
            .ajouter = [this] { Aller_A_La_Ligne_Neuve(grdDataGrid); },
            .mettre_a_jour = [this] { Valider(); },
            .supprimer = [this] { Supprimer(); },
            .actualiser = [this] { Actualiser(); },
            .aller = [this](int ligne) { Aller(ligne); },
        });
    attente = new Attente(this,
        {.present = [this] { return modele.En_Saisie(); },
            .enregistrer = [this] { return Valider(); },
            .abandonner = [this] { modele.Lire(); },
            .grille = grdDataGrid});
    auto* chemin = Nomme<QLabel>("Lbl_Fichier", Montrer_Chemin(fichier));   // source and destination look alike
    chemin->setTextFormat(Qt::PlainText);
    chemin->setForegroundRole(Apparence::Role_Doux);
    chemin->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    auto* colonne = new QVBoxLayout(this);
    colonne->addWidget(chemin);
    colonne->addWidget(grdDataGrid, 1);
    colonne->addWidget(barre);

    connect(grdDataGrid->selectionModel(), &QItemSelectionModel::currentChanged, this, [this] { Situer(); });
    connect(&modele, &TableGrille::rowsInserted, this, [this] { Situer(); });
    // Later, when the cell has closed: the message takes the focus.
    connect(
        &modele, &TableGrille::Valeur_Refusee, this,
        [this](const QString& raison) {
            Messages::Avertir(this, BarreEnregistrements::Erreur_De_Donnees(raison));
            Revenir_Au_Refus(grdDataGrid, modele.Refusee());
        },
        Qt::QueuedConnection);
    Aller(0);
    resize(900, 560);
    Preparer(this, contexte, "frmDataTable");
}

void frmData::Construire_Grille()
{
    grdDataGrid = new GrilleTable(modele);
    grdDataGrid->setItemDelegate(new CelluleReprise(grdDataGrid));
    grdDataGrid->setSelectionMode(QAbstractItemView::SingleSelection);
    grdDataGrid->horizontalHeader()->setResizeContentsPrecision(lignes_mesurees);
    grdDataGrid->resizeColumnsToContents();
    for (int c = 0; c < modele.columnCount(); ++c)
        grdDataGrid->setColumnWidth(c, std::min(grdDataGrid->columnWidth(c) + Apparence::Marge, largeur_maximale));
}

// The line for a new row counts only while the user stands on it.
void frmData::Situer()
{
    const int ligne = grdDataGrid->currentIndex().row();
    barre->Montrer(ligne, std::max(modele.rowCount() - 1, ligne + 1));
}

void frmData::Aller(int ligne)
{
    const int colonne = std::max(grdDataGrid->currentIndex().column(), 0);
    grdDataGrid->setCurrentIndex(modele.index(std::max(0, std::min(ligne, modele.rowCount() - 2)), colonne));
    Situer();
}

// Editing the users row by row asks for what replacing them does.
bool frmData::Autoriser()
{
    if (autorise)
        return true;
    const std::optional<QString> mot_de_passe = Mot_De_Passe_De(this, Fichier(), {Nom_Table});
    if (!mot_de_passe)
        return false;
    Exportation::Verifier_Connexion(Fichier(), {Nom_Table}, *mot_de_passe);
    autorise = true;
    return true;
}

// True when nothing waits any more.
bool frmData::Valider()
{
    if (!Fermer_Cellule(grdDataGrid))
        return false;
    return !modele.En_Saisie() || (Autoriser() && Valider_Saisie(grdDataGrid, modele));
}

void frmData::Supprimer()
{
    const int ligne = grdDataGrid->currentIndex().row();
    if (!Fermer_Cellule(grdDataGrid))
        return;
    if (ligne < 0 || ligne == modele.rowCount() - 1)
        return Messages::Dire(this, Traduit("Cliquez d'abord sur la ligne à supprimer."));
    if (!Autoriser())
        return;
    if (!Confirmer_Suppression(this, modele.Nom_De(ligne), modele.Suites(ligne)))
        return;
    modele.Supprimer(ligne);
    Aller(ligne);
}

void frmData::Actualiser()
{
    if (!attente->Regler())
        return;
    const int ligne = grdDataGrid->currentIndex().row();
    modele.Lire();
    Aller(ligne);
}
}
