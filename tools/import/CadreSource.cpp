#include "tools/import/CadreSource.h"

#include "controls/forms/Collage.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"
#include "tools/import/Teintes.h"

#include <QApplication>
#include <QClipboard>
#include <QComboBox>
#include <QDialog>
#include <QHeaderView>
#include <QLineEdit>
#include <QMenu>
#include <QShortcut>
#include <QVBoxLayout>

namespace Import
{
namespace
{
constexpr int champs_au_moins = 20, champs_au_plus = 256;

// A line from a spreadsheet has tabs: a ";" is then part of a value. It sets a cell of two lines between quotes.
std::vector<QStringList> Presse_Papiers()
{
    std::vector<QStringList> lignes;
    for (const Rangee& rangee : Decouper(QApplication::clipboard()->text(), "\t")) {
        QStringList& champs = lignes.emplace_back(rangee.champs.size() > 1 ? rangee.champs : rangee.champs[0].split(';'));
        for (QString& champ : champs)
            if (champ.startsWith('"'))
                champ = Soustraire_Guillemets(champ);
    }
    return lignes;
}

// Which value of a column shall be replaced, and by what; nothing when the user gives up.
std::optional<std::pair<QString, QString>> Demander_Remplacement(const Contexte& contexte, QWidget* fenetre, QStringList colonne)
{
    QDialog dialogue(fenetre);
    dialogue.setObjectName("Frmremplace");
    colonne.removeAll(QString());
    auto* Combo1 = Nomme<QComboBox>("Combo1");
    Combo1->setEditable(true);
    Combo1->setInsertPolicy(QComboBox::NoInsert);
    Combo1->setCompleter(nullptr);   // it would change the letter case of what is typed
    Combo1->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    Combo1->setMinimumWidth(240);
    Combo1->addItems(colonne);
    Combo1->lineEdit()->selectAll();   // else a value that is typed is added to the first one
    auto* Text1 = Nomme<QLineEdit>("Text1");
    KiFlaXP* Command1 = Bouton_Relie(&dialogue, "Command1", "valider", [&] { dialogue.accept(); });
    KiFlaXP* Command2 = Bouton_Relie(&dialogue, "Command2", "annuler", [&] { dialogue.reject(); });

    auto* grille = new QGridLayout(&dialogue);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    grille->addWidget(Apparence::Etiquette("Label1", {}, Combo1), 0, 0);
    grille->addWidget(Combo1, 0, 1, 1, 2);
    grille->addWidget(Apparence::Etiquette("Label2", {}, Text1), 1, 0);
    grille->addWidget(Text1, 1, 1, 1, 2);
    grille->addWidget(Command1, 2, 1);
    grille->addWidget(Command2, 2, 2);
    Command1->Confirmer();
    Strings::Traduire_Feuille(contexte, &dialogue);
    if (dialogue.exec() != QDialog::Accepted)
        return {};
    return std::pair(Combo1->currentText(), Text1->text());
}

// Up to the last field that holds a text.
int Largeur(const QStringList& champs)
{
    return int(champs.rend() - std::find_if(champs.rbegin(), champs.rend(), [](const QString& champ) { return !champ.isEmpty(); }));
}
}

CadreSource::CadreSource(Contexte& contexte) : contexte(contexte), grille_listes(new Tableau("Flex4")), grille_lignes(new Tableau("Flex2"))
{
    setObjectName("Frame1");
    Elargir(champs_au_moins);
    grille_lignes->Nommer_Saisie("Txt");
    grille_lignes->Teinter([this](int ligne, int colonne) {
        const bool rouge = size_t(ligne) < non_conformes.size() && non_conformes[size_t(ligne)].contains(colonne);
        return Teintes::Cellule(rouge, colonne == colonne_secrete);
    });
    grille_listes->Ajouter_Ligne();
    grille_listes->Suivre(grille_lignes, Qt::Horizontal);
    grille_listes->setSelectionMode(Tableau::NoSelection);
    grille_listes->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grille_listes->setFixedHeight(
        grille_listes->horizontalHeader()->height() + grille_listes->rowHeight(0) + 2 * grille_listes->frameWidth());
    Construire_Menus();

    auto* grilles = new QVBoxLayout(this);
    grilles->setSpacing(0);
    grilles->addWidget(grille_listes);
    grilles->addWidget(grille_lignes, 1);

    Relier(grille_lignes, &Tableau::Menu_Demande, this, [this](const QPoint& ecran) { Ouvrir_Menu(ecran); });
    Relier(grille_lignes, &Tableau::Modifiee, this, [this] { ++changements; });
    Relier(grille_listes->horizontalHeader(), &QHeaderView::sectionClicked, this, [this](int colonne) { Proposer_Listes(colonne); });
    Relier(grille_listes, &Tableau::Cliquee, this, [this](int, int colonne) { Proposer_Listes(colonne); });
    Relier(grille_listes, &Tableau::Activee, this, [this](int, int colonne) { Proposer_Listes(colonne); });
}

void CadreSource::Construire_Menus()
{
    const auto ajouter = [this](QMenu* menu, const QString& nom, std::function<void()> acte) {
        auto* action = Nomme<QAction>(nom, menu);
        menu->addAction(action);
        Relier(action, &QAction::triggered, this, std::move(acte));
    };
    menu_coller = Nomme<QMenu>("Test_Coller", this);
    ajouter(menu_coller, "Copier", [this] { QApplication::clipboard()->setText(Collage::Ecrire(Cellules())); });
    ajouter(menu_coller, "Coller", [this] { Coller_Lignes(); });
    ajouter(menu_coller, "Coller_Ici", [this] { Coller_Depuis_Ici(); });
    ajouter(menu_coller, "Supprimer", [this] {
        if (Nb_Lignes() <= 1 || Messages::Confirmer(this, Traduit("Supprimer les %1 lignes de la grille Source ?").arg(Nb_Lignes()), true))
            Supprimer_Tout();
    });
    ajouter(menu_coller, "Supprimer_Cell", [this] { Poser(Choix().debut.y(), Choix().debut.x(), {}); });
    ajouter(menu_coller, "Sruprime_Ligne", [this] { Supprimer_Ligne(); });
    ajouter(menu_coller, "Suprimer_Sel", [this] { Supprimer_Selection(); });
    menu_coller->addSeparator();
    ajouter(menu_coller, "Uniformiser", [this] { Poser_Colonne(Choix().fin.x(), Uniformiser(Colonne(Choix().fin.x()))); });
    ajouter(menu_coller, "Vider_Col", [this] { Poser_Colonne(Choix().fin.x(), {}); });
    ajouter(menu_coller, "Remplacer", [this] { Ouvrir_Remplacer(); });
    menu_coller->addSeparator();
    ajouter(menu_coller, "Enregistrer", [this] { emit Enregistrement_Demande(); });

    // What a spreadsheet has copied would all stand in one cell.
    auto* colle = new QShortcut(QKeySequence::Paste, grille_lignes);
    colle->setContext(Qt::WidgetShortcut);
    Relier(colle, &QShortcut::activated, this, [this] { Nb_Lignes() == 0 ? Coller_Lignes() : Coller_Depuis_Ici(); });

    menu_liste = Nomme<QMenu>("Test_Combo", this);
    for (const ListeReference& liste : Listes_Reference())
        ajouter(menu_liste, liste.menu, [this, &liste] { Remplir_Liste(colonne_du_menu, liste); });
}

void CadreSource::Ouvrir_Menu(const QPoint& ecran)
{
    const bool du_texte = !QApplication::clipboard()->text().isEmpty();
    menu_coller->findChild<QAction*>("Coller")->setEnabled(du_texte);
    menu_coller->findChild<QAction*>("Coller_Ici")->setEnabled(du_texte);
    menu_coller->findChild<QAction*>("Sruprime_Ligne")->setEnabled(Nb_Lignes() > 1);
    menu_coller->popup(ecran);
}

// The grid ends in a column without a number.
void CadreSource::Elargir(int champs)
{
    champs = std::min(champs, champs_au_plus);
    if (champs < grille_lignes->Nb_Colonnes())
        return;
    std::vector<Tableau::Colonne> colonnes;
    for (int c = 0; c <= champs; ++c)
        colonnes.push_back({.titre = c < champs ? QString::number(c + 1) : QString(),
            .largeur = c < grille_lignes->Nb_Colonnes() ? grille_lignes->columnWidth(c) : Teintes::largeur_colonne,
            .couleur = Teintes::Titres_Source,
            .saisie = Tableau::Libre});
    grille_lignes->Poser_Colonnes(std::move(colonnes));
    Aligner_Colonnes();
}

// The strip anew: a list lies in its cell, and so follows the widths and the scrolling of the grid.
void CadreSource::Aligner_Colonnes()
{
    std::vector<Tableau::Colonne> colonnes;
    for (int c = 0; c < grille_lignes->Nb_Colonnes(); ++c) {
        const auto liste = listes.find(c);
        const bool posee = liste != listes.end();
        colonnes.push_back({.titre = posee ? Traduit(liste->second.nom) : QString(c + 1 < grille_lignes->Nb_Colonnes() ? "…" : ""),
            .largeur = grille_lignes->columnWidth(c),
            .couleur = posee ? Couleurs::Fond_Rouge : Teintes::Titres_Listes});
    }
    grille_listes->Poser_Colonnes(std::move(colonnes));
    grille_listes->horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    for (const auto& [c, liste] : listes) {
        auto* Combo2 = Nomme<QComboBox>(Nom_Element("Combo2", c));
        Combo2->addItems(liste.entrees);
        Combo2->setCurrentIndex(-1);
        // Letters and arrows lead past other values to the one that is meant.
        Relier(Combo2, &QComboBox::textActivated, this, [this, colonne = c](const QString& choisi) {
            Liste& sienne = listes[colonne];
            if (const QStringList valeurs = Colonne(colonne); valeurs != sienne.apres)
                sienne.avant = valeurs;
            Poser_Colonne(colonne, Remplacer(sienne.avant, {}, choisi));
            sienne.apres = Colonne(colonne);
        });
        grille_listes->setIndexWidget(grille_listes->model()->index(0, c), Combo2);
    }
}

void CadreSource::Proposer_Listes(int colonne)
{
    if (colonne + 1 >= grille_lignes->Nb_Colonnes())
        return;
    colonne_du_menu = colonne;
    const QRect cellule = grille_listes->visualRect(grille_listes->model()->index(0, colonne));
    menu_liste->popup(grille_listes->viewport()->mapToGlobal(isRightToLeft() ? cellule.topRight() : cellule.topLeft()));
}

void CadreSource::Remplir_Liste(int colonne, const ListeReference& liste)
{
    listes[colonne] = {liste.nom, liste.Entrees(contexte.base)};
    Aligner_Colonnes();
    emit Liste_Posee();
}

int CadreSource::Verifier_Conformite(bool guillemets)
{
    Finir_Saisie();
    non_conformes.assign(size_t(Nb_Lignes()), {});
    int Nb_Non_Conformes = 0;
    for (const auto& [colonne, liste] : listes) {
        const QSet<QString> permises(liste.entrees.begin(), liste.entrees.end());
        const auto Dans_Liste
            = [&](const QString& valeur) { return permises.contains(guillemets ? Soustraire_Guillemets(valeur) : valeur); };
        for (int ligne = 0; ligne < Nb_Lignes(); ++ligne)
            if (!Dans_Liste(grille_lignes->Texte(ligne, colonne))) {
                non_conformes[size_t(ligne)].insert(colonne);
                ++Nb_Non_Conformes;
            }
    }
    grille_lignes->Redessiner();
    return Nb_Non_Conformes;
}

void CadreSource::Montrer_Apercu(const Rangees& lignes)
{
    Supprimer_Tout();
    Ajouter(lignes);
    changements_a_la_lecture = changements;
    avec_entete = !lignes.empty();
}

void CadreSource::Ajouter(const Rangees& lignes)
{
    Finir_Saisie();
    std::vector<QStringList> toutes = grille_lignes->Lignes();
    int champs = 0;
    for (const Rangee& ligne : lignes) {
        toutes.push_back(ligne.champs);
        champs = std::max(champs, Largeur(ligne.champs));
    }
    Elargir(champs);
    grille_lignes->Poser_Lignes(std::move(toutes));
    if (!lignes.empty())
        ++changements;
    numerotee = false;
}

void CadreSource::Finir_Saisie()
{
    grille_lignes->Finir_Saisie();
}

Rangees CadreSource::Lignes(bool sans_entete) const
{
    Rangees lignes;
    for (int n = sans_entete && avec_entete ? 1 : 0; n < Nb_Lignes(); ++n)
        lignes.push_back({n + 1, grille_lignes->Lignes()[size_t(n)]});
    return lignes;
}

std::vector<QStringList> CadreSource::Cellules() const
{
    std::vector<QStringList> cellules = grille_lignes->Lignes();
    for (QStringList& ligne : cellules)
        ligne.resize(std::max(grille_lignes->Nb_Colonnes(), Largeur(ligne)));
    return cellules;
}

int CadreSource::Nb_Lignes() const
{
    return grille_lignes->Nb_Lignes();
}

void CadreSource::Masquer(int colonne)
{
    colonne_secrete = colonne;
    grille_lignes->Redessiner();
}

void CadreSource::Poser_Largeur(int colonne, int pixels)
{
    if (colonne + 1 < grille_lignes->Nb_Colonnes())
        grille_lignes->setColumnWidth(colonne, pixels);
}

// Qt's current cell is where the selection ends. Without any, commands mean the first cell.
CadreSource::Selection CadreSource::Choix() const
{
    const QPoint fin(std::max(0, grille_lignes->Colonne_Courante()), std::max(0, grille_lignes->Ligne_Courante()));
    const QRect bloc = grille_lignes->Selection();
    return {bloc.contains(fin) ? bloc.topLeft() + bloc.bottomRight() - fin : fin, fin};
}

QStringList CadreSource::Colonne(int colonne) const
{
    QStringList textes;
    for (const QStringList& ligne : grille_lignes->Lignes())
        textes << ligne[colonne];
    return textes;
}

void CadreSource::Poser_Colonne(int colonne, const QStringList& textes)
{
    for (int ligne = 0; ligne < Nb_Lignes(); ++ligne)
        Poser(ligne, colonne, textes.value(ligne));
}

void CadreSource::Poser(int ligne, int colonne, const QString& texte)
{
    if (grille_lignes->Texte(ligne, colonne) == texte)
        return;
    grille_lignes->Poser(ligne, colonne, texte);
    ++changements;
}

// Each row begins with its number, so the first pasted field is field 2.
void CadreSource::Coller_Lignes()
{
    if (changements == changements_importes)
        Supprimer_Tout();
    Rangees lignes;
    for (const QStringList& champs : Presse_Papiers()) {
        const int numero = Nb_Lignes() + int(lignes.size()) + 1;
        lignes.push_back({numero, QStringList{QString::number(numero)} + champs});
    }
    const bool numeros = numerotee || Nb_Lignes() == 0;
    Ajouter(lignes);
    numerotee = numeros;
}

// A paste that reaches the end of the grid leaves a free row, from which the next one can go on.
void CadreSource::Coller_Depuis_Ici()
{
    const std::vector<QStringList> lignes = Presse_Papiers();
    if (lignes.empty())
        return;
    const QPoint debut = Choix().debut;
    numerotee = debut.x() > 0 && (numerotee || Nb_Lignes() == 0);
    while (Nb_Lignes() <= debut.y() + int(lignes.size()))
        grille_lignes->Ajouter_Ligne({numerotee ? QString::number(Nb_Lignes() + 1) : QString()});
    int ligne = debut.y();
    for (const QStringList& champs : lignes) {
        Elargir(debut.x() + Largeur(champs));
        for (int c = 0; c < champs.size(); ++c)
            Poser(ligne, debut.x() + c, champs[c]);
        ++ligne;
    }
    grille_lignes->Choisir(debut.y(), debut.x());
}

void CadreSource::Supprimer_Tout()
{
    grille_lignes->Poser_Lignes({});
    non_conformes.clear();
    ++changements;
    avec_entete = false;
}

void CadreSource::Supprimer_Ligne()
{
    const int ligne = Choix().debut.y();
    grille_lignes->Supprimer_Ligne(ligne);
    if (size_t(ligne) < non_conformes.size())
        non_conformes.erase(non_conformes.begin() + ligne);
    ++changements;
    avec_entete &= ligne > 0;
}

void CadreSource::Supprimer_Selection()
{
    const QRect bloc = grille_lignes->Selection();
    for (int ligne = bloc.top(); ligne <= bloc.bottom(); ++ligne)
        for (int colonne = bloc.left(); colonne <= bloc.right(); ++colonne)
            Poser(ligne, colonne, {});
}

void CadreSource::Ouvrir_Remplacer()
{
    const int colonne = Choix().fin.x();
    const QStringList valeurs = Colonne(colonne);
    const auto choix = Demander_Remplacement(contexte, this, colonne == colonne_secrete ? QStringList() : valeurs);
    if (!choix)
        return;
    Poser_Colonne(colonne, Remplacer(valeurs, choix->first, choix->second));
    Afficher_Message(Traduit("Valeurs remplacées : %1").arg(valeurs.count(choix->first)));
}
}
