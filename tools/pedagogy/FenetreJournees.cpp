#include "tools/pedagogy/FenetreJournees.h"

#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/Listes.h"
#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QKeyEvent>
#include <QListWidget>
#include <QScreen>
#include <QShortcut>
#include <QVBoxLayout>

namespace Pedagogie
{
namespace
{
constexpr int jours = 6, colonne_nombre = jours + 1;   // column 0 names the subject; a day stands in the column of its number

// These keys move through the grid, or mark a day.
bool Sert_A_La_Grille(int touche)
{
    return touche == Qt::Key_Space || (touche >= Qt::Key_Escape && touche < Qt::Key_F1);
}
}

FenetreJournees::FenetreJournees(Contexte& contexte) : contexte(contexte), journees(contexte.base)
{
    Listes::Ranger(contexte, journees.matieres, Noms::Matiere, &Matiere::nom);
    Construire_Grille();
    Construire_Liste();
    KiFlaXP* Command6 = Bouton_Relie(this, "Command6", "valider", [this] { Enregistrer(); });
    Command6->Confirmer();
    KiFlaXP* Command1 = Bouton_Relie(this, "Command1", "supprimer", [this] {
        const auto marquees = std::ranges::count_if(journees.matieres, [](const Matiere& matiere) { return !matiere.jours.empty(); });
        if (marquees > 1 && !Messages::Confirmer(this, Traduit("Effacer les journées de %1 matières ?").arg(marquees), true))
            return;
        journees.Effacer_Jours();
        Charger_Lignes();
    });
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addWidget(Flex1);
    auto* tout = new QVBoxLayout(this);
    tout->addWidget(Cadres::Entete("Label2"));
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Cadres::Rang({Command1}, {Command6}));

    Charger_Lignes();
    Flex1->setFocus();
    resize(840, screen()->availableSize().height() * 4 / 5);
    Preparer(this, contexte, "Falmekorind");
    setWindowTitle(windowTitle() + " - " + contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe()));
    new Attente(this,
        {.present = [this] { return journees.En_Attente(); },
            .enregistrer = [this] { return Enregistrer(); },
            .question = Traduit("Voulez-vous enregistrer les journées modifiées ?")});
}

void FenetreJournees::Construire_Grille()
{
    std::vector<Tableau::Colonne> colonnes{{.titre = Traduit("Matière"), .largeur = Tableau::Reste}};
    const int absent = Horaires::Jour_Absent(contexte.etablissement.Premier_Jour);
    for (int jour = 1; jour <= jours; ++jour) {
        const Position montree{
            jour == absent ? Masques::dimanche : jour, 1};   // Sunday is stored in the place of the day that the week lacks
        colonnes.push_back({.titre = Traduire_Jour(montree.Jour(), contexte.textes.langue), .largeur = 92, .alignement = Qt::AlignCenter});
    }
    colonnes.push_back({.titre = Traduit("NES"), .largeur = 70, .alignement = Qt::AlignCenter});
    Flex1 = new Tableau("Flex1", colonnes);
    Flex1->Teinter([this](int ligne, int colonne) -> Tableau::Teinte {
        if (colonne == colonne_nombre)
            return {QColor(Couleurs::Fond_Vert), Qt::white};
        if (journees.matieres[size_t(ligne)].jours.contains(colonne))
            return {QColor(Couleurs::Fond_Rouge), Qt::white};
        return {};
    });
    if (journees.matieres.empty())
        Flex1->Conseiller(Commencer_Par("Matières"));
    Relier(Flex1, &Tableau::Activee, this, [this](int ligne, int colonne) { Basculer(ligne, colonne); });
    Flex1->installEventFilter(this);
}

// Enter confirms it. Escape or a click beside it closes it, and drops the ticks.
void FenetreJournees::Construire_Liste()
{
    choix_groupe = Nomme<QFrame>("Groupe", this, Qt::Popup);
    choix_groupe->setFrameShape(QFrame::Box);
    List1 = Nomme<QListWidget>("List1");
    Relier(new QShortcut(Qt::Key_Return, choix_groupe), &QShortcut::activated, this, [this] { Confirmer_Groupe(); });
    auto* parties = new QVBoxLayout(choix_groupe);
    parties->setContentsMargins(Apparence::Pas, Apparence::Pas, Apparence::Pas, Apparence::Pas);
    parties->addWidget(List1);
    parties->addWidget(Bouton_Relie(this, "Cmd", "valider", [this] { Confirmer_Groupe(); }));
    choix_groupe->resize(200, 230);
}

// A marked day tells how many teachers its group has.
void FenetreJournees::Charger_Lignes()
{
    for (int ligne = 0; const Matiere& matiere : journees.matieres) {
        if (ligne == Flex1->Nb_Lignes())
            Flex1->Ajouter_Ligne({contexte.noms.Traduire_Nom(matiere.nom, Noms::Matiere)});
        for (int jour = 1; jour <= jours; ++jour) {
            const int groupe = matiere.Groupe_Du(jour);
            Flex1->Poser(ligne, jour, groupe ? QString::number(matiere.Nombre_Groupe(groupe)) : QString());
        }
        Flex1->Poser(ligne++, colonne_nombre, QString::number(matiere.enseignants.size()));
    }
    Flex1->Redessiner();
}

void FenetreJournees::Basculer(int ligne, int jour)
{
    if (jour < 1 || jour > jours)
        return;
    if (!journees.matieres[size_t(ligne)].Basculer(jour))
        Afficher_Message(Traduit("Une matière a deux journées au plus : enlevez-en une d'abord."));
    Charger_Lignes();
}

bool FenetreJournees::Enregistrer()
{
    const QStringList depassees = journees.Enregistrer(contexte.reglages.Lire(Cles::Tranche));
    if (depassees.isEmpty())
        Afficher_Message(Traduit("Les journées pédagogiques sont enregistrées."));
    else
        Messages::Avertir(this,
            Traduit("Rien n'est enregistré : un autre poste a changé les journées de %1.").arg(depassees.join(", ")) + '\n'
                + Traduit("Enregistrez de nouveau pour les remplacer."));
    return depassees.isEmpty();
}

bool FenetreJournees::eventFilter(QObject*, QEvent* evenement)
{
    bool ouvert = false;
    if (evenement->type() == QEvent::KeyPress && !Sert_A_La_Grille(static_cast<QKeyEvent*>(evenement)->key()))
        Messages::Proteger(this, [&] { ouvert = Ouvrir_Groupe(); });
    return ouvert;
}

bool FenetreJournees::Ouvrir_Groupe()
{
    if (Flex1->Ligne_Courante() < 0)
        return false;
    ligne_du_groupe = size_t(Flex1->Ligne_Courante());
    const Matiere& matiere = journees.matieres[ligne_du_groupe];
    Groupe_Courant = std::min(matiere.Groupe_Du(Flex1->Colonne_Courante()), 2);
    if (Groupe_Courant == 0)
        return false;
    journees.Relire_Enseignants();
    Charger_Lignes();
    if (matiere.jours.size() < Matiere::jours_au_plus || matiere.enseignants.empty()) {
        Afficher_Message(matiere.enseignants.empty() ? Traduit("Aucun enseignant n'a cette matière pour spécialité.")
                                                     : Traduit("Avec une seule journée, il n'y a pas de groupes à former."));
        return true;
    }
    Remplir_Enseignants(matiere);
    const QRect cellule = Flex1->visualRect(Flex1->currentIndex());
    Apparence::Placer(choix_groupe, Flex1->viewport()->mapToGlobal(QPoint(cellule.center().x(), cellule.top())));
    choix_groupe->show();
    List1->setFocus();
    return true;
}

void FenetreJournees::Remplir_Enseignants(const Matiere& matiere)
{
    List1->clear();
    std::vector<Enseignant> enseignants = matiere.enseignants;
    Listes::Ranger(contexte, enseignants, Noms::Enseignant, &Enseignant::nom);
    for (const Enseignant& enseignant : std::as_const(enseignants)) {
        auto* element = new QListWidgetItem(contexte.noms.Traduire_Nom(enseignant.nom, Noms::Enseignant), List1);
        element->setData(Qt::UserRole, enseignant.nom);
        element->setCheckState(enseignant.groupe == Groupe_Courant ? Qt::Checked : Qt::Unchecked);
    }
}

void FenetreJournees::Confirmer_Groupe()
{
    choix_groupe->hide();
    QStringList coches;
    for (int i = 0; i < List1->count(); ++i)
        if (List1->item(i)->checkState() == Qt::Checked)
            coches << List1->item(i)->data(Qt::UserRole).toString();
    journees.Enregistrer_Groupes(journees.matieres[ligne_du_groupe], Groupe_Courant, coches);
    Charger_Lignes();
}
}
