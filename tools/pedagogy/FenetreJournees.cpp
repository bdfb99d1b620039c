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
#include "controls/windows/Suppression.h"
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
        if (marquees > 1
            && !Messages::Confirmer(
                this, Traduit("Effacer les journées de %1 matières ?").arg(marquees) + Et_Copie(this->contexte.base), true))
            return;
        journees.Effacer_Jours();
        Charger_Lignes();
    });
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addWidget(grille);
    auto* tout = new QVBoxLayout(this);
    tout->addWidget(Cadres::Entete("Label2"));
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Cadres::Rang({Command1}, {Command6}));

    Charger_Lignes();
    grille->setFocus();
    resize(960, screen()->availableSize().height() * 4 / 5);
    Preparer(this, contexte, "Falmekorind");
    if (const QString& nom = contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe()); !nom.isEmpty())
        setWindowTitle(windowTitle() + " - " + nom);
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
    grille = new Tableau("Flex1", colonnes);
    grille->Teinter([this](int ligne, int colonne) -> Tableau::Teinte {
        if (colonne == colonne_nombre)
            return {QColor(Couleurs::Fond_Vert), Qt::white};
        if (journees.matieres[size_t(ligne)].jours.contains(colonne))
            return {QColor(Couleurs::Fond_Rouge), Qt::white};
        return {};
    });
    if (journees.matieres.empty())
        grille->Conseiller(Commencer_Par("Matières"));
    Relier(grille, &Tableau::Activee, this, [this](int ligne, int colonne) { Basculer(ligne, colonne); });
    grille->installEventFilter(this);
}

// Enter confirms it. Escape or a click beside it closes it, and drops the ticks.
void FenetreJournees::Construire_Liste()
{
    choix_groupe = Nomme<QFrame>("Groupe", this, Qt::Popup);
    choix_groupe->setFrameShape(QFrame::Box);
    liste_enseignants = Nomme<QListWidget>("List1");
    Relier(new QShortcut(Qt::Key_Return, choix_groupe), &QShortcut::activated, this, [this] { Confirmer_Groupe(); });
    auto* parties = new QVBoxLayout(choix_groupe);
    parties->setContentsMargins(Apparence::Pas, Apparence::Pas, Apparence::Pas, Apparence::Pas);
    parties->addWidget(liste_enseignants);
    parties->addWidget(Bouton_Relie(this, "Cmd", "valider", [this] { Confirmer_Groupe(); }));
    choix_groupe->resize(200, 230);
}

// A marked day tells how many teachers its group has.
void FenetreJournees::Charger_Lignes()
{
    for (int ligne = 0; const Matiere& matiere : journees.matieres) {
        if (ligne == grille->Nb_Lignes())
            grille->Ajouter_Ligne({contexte.noms.Nom_Offert(matiere.nom, Noms::Matiere)});
        for (int jour = 1; jour <= jours; ++jour) {
            const int groupe = matiere.Groupe_Du(jour);
            grille->Poser(ligne, jour, groupe ? QString::number(matiere.Nombre_Groupe(groupe)) : QString());
        }
        grille->Poser(ligne++, colonne_nombre, QString::number(matiere.enseignants.size()));
    }
    grille->Redessiner();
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
    if (grille->Ligne_Courante() < 0)
        return false;
    ligne_du_groupe = size_t(grille->Ligne_Courante());
    const Matiere& matiere = journees.matieres[ligne_du_groupe];
    Groupe_Courant = std::min(matiere.Groupe_Du(grille->Colonne_Courante()), 2);
    if (Groupe_Courant == 0)
        return false;
    journees.Relire_Enseignants();
    Charger_Lignes();
    if (matiere.jours.size() < Matiere::jours_au_plus || matiere.enseignants.empty()) {
        Afficher_Message(matiere.enseignants.empty()
                ? Traduit("Aucun enseignant n'a cette matière pour spécialité : choisissez-la dans sa fiche.")
                : Traduit("Avec une seule journée, il n'y a pas de groupes à former."));
        return true;
    }
    Remplir_Enseignants(matiere);
    const QRect cellule = grille->visualRect(grille->currentIndex());
    Apparence::Placer(choix_groupe, grille->viewport()->mapToGlobal(QPoint(cellule.center().x(), cellule.top())));
    choix_groupe->show();
    liste_enseignants->setFocus();
    return true;
}

void FenetreJournees::Remplir_Enseignants(const Matiere& matiere)
{
    liste_enseignants->clear();
    std::vector<Enseignant> enseignants = matiere.enseignants;
    Listes::Ranger(contexte, enseignants, Noms::Enseignant, &Enseignant::nom);
    for (const Enseignant& enseignant : std::as_const(enseignants)) {
        auto* element = new QListWidgetItem(contexte.noms.Nom_Offert(enseignant.nom, Noms::Enseignant), liste_enseignants);
        element->setData(Qt::UserRole, enseignant.nom);
        element->setCheckState(enseignant.groupe == Groupe_Courant ? Qt::Checked : Qt::Unchecked);
    }
}

void FenetreJournees::Confirmer_Groupe()
{
    choix_groupe->hide();
    QStringList coches;
    for (int i = 0; i < liste_enseignants->count(); ++i)
        if (liste_enseignants->item(i)->checkState() == Qt::Checked)
            coches << liste_enseignants->item(i)->data(Qt::UserRole).toString();
    journees.Enregistrer_Groupes(journees.matieres[ligne_du_groupe], Groupe_Courant, coches);
    Charger_Lignes();
}
}
