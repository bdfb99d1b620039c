#include "timetable/records/EditeurTable.h"

#include "common/run/Droits.h"
#include "common/sessions/TypesSeance.h"
#include "common/tables/FichiersBase.h"
#include "controls/forms/TexteLong.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "controls/windows/frmLogin.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "skin/Habillage.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/records/ChampFiche.h"
#include "timetable/records/Coin.h"
#include "timetable/records/FormesFiche.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/TitreTable.h"
#include "controls/forms/CelluleOuverte.h"
#include "controls/forms/SaisieGrille.h"
#include "controls/forms/Controles.h"

#include <QGroupBox>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QStyledItemDelegate>
#include <QTableView>

namespace
{
constexpr int types_montres = 8;

QString Tri_De(const FormeFiche* forme)
{
    return !forme ? QString() : forme->tri_grille.isEmpty() ? forme->tri : forme->tri_grille;
}

// Passwords are typed unseen.
class SaisieCellule : public CelluleReprise
{
public:
    SaisieCellule(const std::vector<Colonne>& colonnes, QObject* parent) : CelluleReprise(parent), colonnes(colonnes) {}

    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        QWidget* editeur = QStyledItemDelegate::createEditor(parent, option, index);
        if (auto* boite = qobject_cast<QLineEdit*>(editeur); boite && Champs::Secret(colonnes[size_t(index.column())])) {
            QAction* retrait = Saisir_Secret(boite, [saisie = const_cast<SaisieCellule*>(this), boite] {
                boite->setText(Secret_Retire);
                emit saisie->commitData(boite);
                emit saisie->closeEditor(boite);
            });
            retrait->setToolTip(Traduit("Retirer le mot de passe"));
            retrait->setVisible(!index.data().toString().isEmpty());
        }
        return editeur;
    }

private:
    const std::vector<Colonne>& colonnes;
};
}

EditeurTable::EditeurTable(Contexte& contexte, const QString& table)
    : contexte(contexte), forme(FormesFiche::Chercher(table)), nom_table(forme ? forme->table : table),
      modele(contexte.base, nom_table, Tri_De(forme))
{
    new Coin(this, [this] { Vider(); });
    Construire_Grille();

    requete = Nomme<TexteLong>("Text1");
    requete->setLayoutDirection(Qt::LeftToRight);
    requete->setPlaceholderText(QStringLiteral("UPDATE `%1` SET …").arg(nom_table));   // the title has another name for it
    requete->setFixedHeight(50);
    requete->setTabChangesFocus(true);
    auto* executer = new KiFlaXP("Command1", "Exécuter", "valider");
    Relier(executer, &KiFlaXP::clicked, this, [this] { Executer(); });
    auto* commande = new QHBoxLayout;
    commande->setSpacing(Apparence::Ecart);
    commande->addWidget(executer);
    commande->addWidget(requete);

    auto* haut = new QVBoxLayout;
    haut->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    haut->setSpacing(Apparence::Ecart);
    haut->addWidget(tableau, 1);
    haut->addLayout(commande);
    auto* colonne = Sans_Marges<QVBoxLayout>(this, 0);
    colonne->addLayout(haut, 1);
    colonne->addWidget(Construire_Commandes());

    const auto compter = [this] { nombre_lignes->setNum(modele.Nombre()); };
    connect(&modele, &TableGrille::modelReset, this, compter);
    connect(&modele, &TableGrille::rowsRemoved, this, compter);
    connect(&modele, &TableGrille::dataChanged, this, compter);
    // Later, when the cell has closed: the message takes the focus.
    connect(
        &modele, &TableGrille::Valeur_Refusee, this,
        [this](const QString& raison) {
            Messages::Avertir(this, Traduit("La valeur est refusée : ") + raison);
            Revenir_Au_Refus(tableau, modele.Refusee());
        },
        Qt::QueuedConnection);
    LegendesFiche(contexte).Intituler(modele);
    attente = new Attente(this,
        {.present = [this] { return modele.En_Saisie(); },
            .enregistrer = [this] { return Valider_Saisie(tableau, modele); },
            .abandonner = [this] { modele.Lire(); },
            .grille = tableau});
    modele.Lire();
    Regler_Largeurs();
    Preparer(this, contexte, "Enseignant", Habillage::Fiches);
    setWindowTitle(forme ? LegendesFiche(contexte)(forme->legende) : Titre_Table(nom_table));
}

void EditeurTable::Construire_Grille()
{
    tableau = new GrilleTable(modele);
    tableau->setItemDelegate(new SaisieCellule(modele.Colonnes(), tableau));
    QHeaderView* titres = tableau->horizontalHeader();
    titres->setSectionsClickable(true);
    Relier(titres, &QHeaderView::sectionClicked, this, [this](int colonne) { Trier(colonne); });
}

// From what the columns can hold: reading thousands of rows for it would take long.
void EditeurTable::Regler_Largeurs()
{
    const QFontMetrics mesure(tableau->font());
    for (int c = 0; c < int(modele.Colonnes().size()); ++c) {
        const Colonne& colonne = modele.Colonnes()[size_t(c)];
        const int caracteres = Champs::Secret(colonne) ? 8 : std::clamp(colonne.taille, 8, 24);
        const int titre = mesure.horizontalAdvance(modele.headerData(c, Qt::Horizontal).toString()) * 11 / 10;
        tableau->setColumnWidth(c, std::max(titre, mesure.averageCharWidth() * caracteres) + 20);
    }
}

QWidget* EditeurTable::Construire_Commandes()
{
    auto* barre = Nomme<QFrame>("picButtons");
    barre->setAutoFillBackground(true);
    barre->setBackgroundRole(Apparence::Role_Surface);
    auto* rangee = new QHBoxLayout(barre);
    rangee->setContentsMargins(Apparence::Marge, 12, Apparence::Marge * 2, 12);
    rangee->setSpacing(Apparence::Ecart);

    nombre_lignes = Nomme<QLabel>("Lab_TR");
    nombre_lignes->setToolTip("Nombre d'enregistrements");
    nombre_lignes->setFont(Apparence::Police(13, QFont::DemiBold));
    nombre_lignes->setMinimumWidth(48);
    Apparence::Colorer(nombre_lignes, QPalette::WindowText, Couleurs::Souhait);
    rangee->addWidget(nombre_lignes);

    const struct
    {
        const char *nom, *icone;
        std::function<void()> acte;
    } commandes[] = {
        {"cmdAdd", "ajouter", [this] { Aller_A_La_Ligne_Neuve(tableau); }},
        {"cmdUpdate", "valider", [this] { Valider_Saisie(tableau, modele); }},
        {"cmdDelete", "supprimer", [this] { Supprimer(); }},
        {"cmdRefresh", "actualiser", [this] { Actualiser(); }},
        {"cmdClose", "fermer", [this] { close(); }},
        {"Cmd_Export", "exporter", [this] { Exporter(); }},
    };
    for (const auto& c : commandes) {
        KiFlaXP* bouton = Bouton_Relie(this, c.nom, c.icone, c.acte);
        bouton->setMinimumWidth(112);
        rangee->addWidget(bouton);
    }
    rangee->addStretch();
    if (nom_table == "Matière")
        rangee->addWidget(Construire_Types());
    return barre;
}

// What the numbers of the column "Type" mean.
QWidget* EditeurTable::Construire_Types()
{
    auto* groupe = Nomme<QGroupBox>("Frame1", "Types de Séances");
    auto* grille = new QGridLayout(groupe);
    grille->setHorizontalSpacing(Apparence::Pas);
    grille->setVerticalSpacing(0);
    const TypesSeance types = TypesSeance::Lire(contexte.base);
    for (int n = 1; n <= types_montres; ++n) {
        const bool present = n <= types.Nombre_Lus();
        auto* pastille = Nomme<QLabel>(Nom_Element("Shape1", n));
        pastille->setPixmap(Apparence::Pastille(present ? types[n].couleur : qRgb(0, 0, 0)));
        auto* texte
            = Nomme<QLabel>(Nom_Element("XNat", n), QStringLiteral("%1 = %2").arg(n).arg(present ? Traduit(types[n].nom) : QString()));
        texte->setToolTip(present ? Traduit(types[n].libelle) : QString());
        texte->setMinimumWidth(56);
        grille->addWidget(pastille, (n - 1) % 2, (n - 1) / 2 * 2);
        grille->addWidget(texte, (n - 1) % 2, (n - 1) / 2 * 2 + 1);
    }
    return groupe;
}

void EditeurTable::Supprimer()
{
    const QModelIndex courante = tableau->currentIndex();
    if (!courante.isValid() || courante.row() == modele.rowCount() - 1)
        return Messages::Dire(this, Traduit("Cliquez d'abord sur la ligne à supprimer."));
    if (!Confirmer_Suppression(this, modele.Nom_De(courante.row()), modele.Suites(courante.row())))
        return;
    modele.Supprimer(courante.row());
    tableau->setCurrentIndex(modele.index(std::max(0, std::min(courante.row(), modele.rowCount() - 2)), courante.column()));
}

void EditeurTable::Actualiser()
{
    if (attente->Regler())
        modele.Lire();
}

// What is stored is exported: it must be what the grid shows.
void EditeurTable::Exporter()
{
    if (attente->Regler())
        ActesBase::Exportation(this, contexte, nom_table, modele.Tri());
}

void EditeurTable::Trier(int colonne)
{
    const QString titre = modele.headerData(colonne, Qt::Horizontal).toString();
    if (Messages::Confirmer(this, Traduit("Vous Voulez Trier l'Ensemble par: %1").arg(titre)) && attente->Regler())
        modele.Trier(modele.Colonnes()[size_t(colonne)].nom);
}

void EditeurTable::Vider()
{
    if (!Messages::Confirmer(this,
            Traduit("Etes-vous sûr de vouloir supprimer la table %1 ?").arg(windowTitle()) + Et_Toute_La_Liste(contexte.base, nom_table),
            true))
        return;
    Propagation::Vider(contexte.base, nom_table);
    modele.Lire();
    close();
}

void EditeurTable::Executer()
{
    if (requete->toPlainText().trimmed().isEmpty())
        return Messages::Avertir(this, Traduit("Ecrivez d'abord une commande SQL."));
    if (!Droits::Administre(contexte) && !frmLogin::Autoriser(contexte, this))
        return;
    // On a connection of its own: a transaction that the command leaves open ends with it.
    FichiersBase::Copier_Securite(contexte.base);
    int changees = 0;
    try {
        changees = Base::Fichier(contexte.base.Chemin()).Ecrire(requete->toPlainText());
    } catch (const Erreur& erreur) {
        return Messages::Avertir(this, Traduit("La commande a échoué :") + '\n' + erreur.Texte());
    }
    Afficher_Message(Traduit("Commande Correctement Exécutée") + '\n' + Traduit("Lignes changées : %1").arg(changees));
}
