#include "tools/studies/FenetreEtudes.h"

#include "common/school/Listes.h"
#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tableau.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "platform/Traduction.h"
#include "tools/studies/FrmSpecialite.h"
#include "tools/studies/Reconstruction.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QCloseEvent>
#include <QComboBox>
#include <QInputDialog>
#include <QRadioButton>

namespace Etudes
{
namespace
{
QString Texte_Date(const QString& modele, const QDate& date)
{
    return date.isValid() ? modele.arg(date.toString("dd/MM/yyyy")) : QString();
}
}

void FenetreEtudes::closeEvent(QCloseEvent* evenement)
{
    bool fermer = false;
    Messages::Proteger(this, [&] { fermer = Quitter_Les_Lignes() && (!specialites || specialites->close()); });
    evenement->setAccepted(fermer);
}

bool FenetreEtudes::Quitter_Les_Lignes()
{
    lignes_du_plan->Finir_Saisie();
    const auto enregistrer = [this] { return Enregistrer([this] { return dido.Enregistrer(); }); };
    return std::ranges::none_of(dido.Rangees(), &Dido::Rangee::Modifiee)
        || Messages::Peut_Quitter(this, enregistrer, Traduit("Voulez-vous enregistrer les lignes modifiées du plan ?"));
}

// Whatever happens, the lists tell what the grid holds.
void FenetreEtudes::Choisir(const Filtre& filtre)
{
    Messages::Proteger(this, [&] {
        if (!Quitter_Les_Lignes())
            return;
        dido.Charger_Dido(filtre);
        setWindowTitle(Traduit("Plan d'Etudes"));
        Montrer_Lignes();
        Aller_A(0, Col::Ident);
        Remplir_Classes();
    });
    Montrer_Filtre();
}

void FenetreEtudes::Montrer_Filtre()
{
    const Filtre& filtre = dido.Montre();
    const auto periode = std::ranges::find(periodes, filtre.periode, &Calendrier::Tranche::Ident);
    choix_periode->setCurrentIndex(int(periode - periodes.begin()));
    choix_categorie->setCurrentIndex(int(categories.indexOf(filtre.categorie)));
    texte_debut->setText(Texte_Date(Traduit("du %1"), periode->Debut));
    texte_fin->setText(Texte_Date(Traduit("au %1"), periode->Fin));
    afficher_tout->setChecked(filtre.tout);
    choix_affichage->setEnabled(!filtre.tout);
}

void FenetreEtudes::Remplir_Categories()
{
    noms.Lire(contexte);
    categories = QStringList{QString()} + Noms_De(contexte.base, "CatClasse");
    Remplir(choix_categorie, noms.Montrer(categories, Noms::Categorie), choix_categorie->currentText());
}

void FenetreEtudes::Remplir_Classes()
{
    Remplir(choix_classe, noms.Montrer(Classes_De(contexte.base, dido.Montre().categorie), Noms::Classe), choix_classe->currentText());
}

QString FenetreEtudes::Montree(int colonne, const QString& texte) const
{
    if (colonne == Col::Type)
        return Traduit(texte);
    const std::optional<Noms::Genre> genre = Forme_De(colonne).fiches;
    return genre ? noms.Montrer(texte, *genre) : Montrer(colonne, texte, contexte.textes.langue);
}

// The current cell keeps its place.
void FenetreEtudes::Montrer_Lignes()
{
    noms.Lire(contexte);
    std::vector<QStringList> lignes(1);
    lignes.reserve(dido.Rangees().size() + 1);
    for (const Dido::Rangee& rangee : dido.Rangees()) {
        QStringList& montrees = lignes.emplace_back(rangee.cellules);
        for (int c = 0; contexte.textes.langue != Langue::Francais && c < Col::Nombre; ++c)
            montrees[c] = Montree(c, rangee.cellules[c]);
    }
    const int ligne = lignes_du_plan->Ligne_Courante(), colonne = lignes_du_plan->Colonne_Courante();
    lignes_du_plan->Poser_Lignes(std::move(lignes));
    Aller_A(ligne, colonne);
    total->setText(QString::number(dido.Rangees().size()));
    texte_annee->setText(
        dido.De_L_Annee() > 0 ? Traduit("en plus des lignes de « Toute l'Année » (%1)").arg(dido.De_L_Annee()) : QString());
    texte_annee->setVisible(dido.De_L_Annee() > 0);
    lignes_du_plan->Conseiller(!dido.Rangees().empty() ? QString()
            : categories.size() == 1                   ? Commencer_Par("Paramètres")   // a school's bar has no button for them
            : dido.De_L_Annee() > 0
            ? Traduit("Les lignes de « Toute l'Année » (%1) valent déjà ici : n'ajoutez que ce qui vient en plus.").arg(dido.De_L_Annee())
            : Traduit("Ce plan est vide : ajoutez ses lignes, importez-les, ou reconstruisez-les à partir d'un emploi."));
}

void FenetreEtudes::Aller_A(int ligne, int colonne)
{
    lignes_du_plan->Choisir(std::clamp(ligne, 0, lignes_du_plan->Nb_Lignes() - 1), std::max(colonne, 0));
}

// Category and subject are written once, unless what was written cannot be stored.
bool FenetreEtudes::Modifiable(int ligne, int colonne) const
{
    const size_t rang = size_t(ligne - 1);
    if (ligne == 0 || rang >= dido.Rangees().size() || dido.Montre().tout)
        return false;
    if (colonne != Col::Categorie && colonne != Col::Module)
        return true;
    return dido.Rangees()[rang].cellules[colonne].isEmpty() || !dido.Defaut(rang, colonne).isEmpty();
}

QStringList FenetreEtudes::Choix(int ligne, int colonne) const
{
    const std::optional<QString> specialite
        = specialistes_seuls->isChecked() ? std::optional(dido.Rangees()[size_t(ligne - 1)].cellules[Col::Module]) : std::nullopt;
    QStringList choix = Remplir_Liste_Edition(contexte.base, colonne, dido.Types(), specialite);
    if (const std::optional<Noms::Genre> genre = Forme_De(colonne).fiches)
        Listes::Ranger(contexte, choix, *genre);
    for (QString& texte : choix)
        texte = Montree(colonne, texte);
    return choix;
}

// The grid opens the editor afterwards, where there is one.
void FenetreEtudes::Activer(int ligne, int colonne)
{
    if (ligne == 0)
        Remplir_Colonne(colonne);
    else if (colonne == Col::Ident)
        lignes_du_plan->selectRow(ligne);
    else if (colonne == Col::Type && Modifiable(ligne, colonne) && lignes_du_plan->Texte(ligne, colonne).isEmpty())
        Poser(ligne, colonne, Choix(ligne, colonne).value(0));
}

void FenetreEtudes::Poser(int ligne, int colonne, const QString& montre)
{
    const QString refus = dido.Saisir(size_t(ligne - 1), colonne, montre);
    lignes_du_plan->Poser(ligne, colonne, Montree(colonne, dido.Rangees()[size_t(ligne - 1)].cellules[colonne]));
    lignes_du_plan->Redessiner();
    if (!refus.isEmpty())
        Afficher_Message(refus);
}

// The list shows none, too, when the category of the grid has been renamed meanwhile: no new line goes under its old name.
bool FenetreEtudes::Exiger_Categorie()
{
    const bool choisie = choix_categorie->currentIndex() > 0;
    if (!choisie)
        Afficher_Message(Traduit("Choisissez d'abord une catégorie de classe."));
    return choisie;
}

void FenetreEtudes::Ajouter()
{
    if (!Exiger_Categorie())
        return;
    const int derniere = lignes_du_plan->Nb_Lignes() - 1;
    const bool incomplete = lignes_du_plan->Texte(derniere, Col::Type).isEmpty() || lignes_du_plan->Texte(derniere, Col::Module).isEmpty();
    if (incomplete && lignes_du_plan->Ligne_Courante() > 0) {
        Messages::Avertir(this, Traduit("Remplissez les Zones : Type et Module "));
    } else {
        dido.Ajouter();
        Montrer_Lignes();
    }
    Aller_A(lignes_du_plan->Nb_Lignes() - 1, Col::Module);
    lignes_du_plan->setFocus();
}

void FenetreEtudes::Coller()
{
    const QString texte = QApplication::clipboard()->text();
    if (texte.isEmpty() || !Exiger_Categorie())
        return;
    const QStringList defauts = dido.Coller(texte);
    Montrer_Lignes();
    Aller_A(lignes_du_plan->Nb_Lignes() - 1, Col::Type);
    if (!defauts.isEmpty())
        Messages::Avertir(
            this, Messages::Avec_Liste(Traduit("Tout est collé, mais ces lignes du texte sont à corriger avant d'enregistrer :"), defauts));
}

void FenetreEtudes::Supprimer(int premiere, int derniere)
{
    premiere = std::max(premiere, 1);
    const int nombre = derniere - premiere + 1;
    if (nombre <= 0)
        return Afficher_Message(Traduit("Aucune ligne du plan n'est choisie."));
    QStringList noms_lignes;
    for (int ligne = premiere; ligne <= derniere; ++ligne)
        noms_lignes << dido.Nom(size_t(ligne - 1));
    const bool stockee = dido.Rangees()[size_t(premiere - 1)].lue.has_value();
    const QString question = nombre == 1 ? Traduit("Supprimer cette ligne du plan ?")
        : dido.Montre().tout             ? Traduit("Supprimer ces %1 lignes, de toutes les catégories affichées ?").arg(nombre)
                                         : Traduit("Supprimer ces %1 lignes du plan ?").arg(nombre);
    if ((nombre > 1 || stockee)
        && !Messages::Demander(this, Messages::Avec_Liste(question, noms_lignes) + (nombre > 1 ? Et_Copie(contexte.base) : QString())))
        return;
    Messages::Proteger(this, [&] { dido.Supprimer(size_t(premiere - 1), size_t(nombre)); });
    Montrer_Lignes();
    Aller_A(premiere, lignes_du_plan->Colonne_Courante());
}

void FenetreEtudes::Remplir_Colonne(int colonne)
{
    const QString question = Traduit("Est-ce qu'il faut remplir la colonne par une valeur ?") + Et_Fiches(int(dido.Rangees().size()))
        + Et_Copie(contexte.base);
    if (colonne == Col::Ident || dido.Rangees().empty() || !Messages::Demander(this, question))
        return;
    const QString valeur = QInputDialog::getText(this, Titre(colonne), Traduit("Introduisez Votre valeur")).trimmed();
    if (!valeur.isEmpty())
        Enregistrer([&] { return dido.Remplir_Colonne(colonne, valeur); });
}

// Stored lines are put in order: the current cell stays with its own.
bool FenetreEtudes::Relire_Apres(const std::function<void()>& travail)
{
    const int ligne = lignes_du_plan->Ligne_Courante();
    const std::optional<Dido::Rangee> courante
        = ligne > 0 && ligne < lignes_du_plan->Nb_Lignes() ? std::optional(dido.Rangees()[size_t(ligne - 1)]) : std::nullopt;
    const bool fait = Messages::Proteger(this, travail);
    Montrer_Lignes();
    if (courante)
        Aller_A(dido.Retrouver(*courante) + 1, lignes_du_plan->Colonne_Courante());
    return fait;
}

bool FenetreEtudes::Enregistrer(const std::function<Dido::Bilan()>& ecrire)
{
    Dido::Bilan bilan;
    const bool ecrit = Relire_Apres([&] {
        const Sablier sablier;
        bilan = ecrire();
    });
    const QString compte = Traduit("Lignes enregistrées : %1").arg(bilan.enregistrees);
    if (!bilan.defauts.isEmpty())
        Messages::Avertir(this,
            Messages::Avec_Liste(compte + '\n' + Traduit("Celles-ci restent dans la grille, sans être enregistrées :"), bilan.defauts));
    else if (ecrit)
        Afficher_Message(bilan.sans_fiche.isEmpty()
                ? compte
                : compte + '\n' + Traduit("Aucune fiche ne porte ces noms : %1").arg(bilan.sans_fiche.mid(0, 6).join(", ")));
    return ecrit && bilan.defauts.isEmpty();
}

void FenetreEtudes::Reconstruire(const std::function<Reconstruction()>& lire)
{
    if (!Quitter_Les_Lignes())
        return;
    const Reconstruction plan = lire();
    dido.Charger_Dido(dido.Montre());
    Messages::Reponse remplacer = Messages::Non;
    if (const size_t presentes = dido.Rangees().size(); presentes > 0 && !plan.lignes.empty() && !dido.Montre().tout)
        remplacer = Messages::Proposer(this,
            Traduit("Ce plan a déjà %1 lignes. Les nouvelles doivent-elles les remplacer ? Non : elles s'y ajoutent.").arg(presentes)
                + Et_Copie(contexte.base));
    if (remplacer != Messages::Annuler && !plan.lignes.empty())
        dido.Remplacer(plan.lignes, remplacer == Messages::Oui);
    Montrer_Lignes();
    if (!plan.ecartes.isEmpty())
        Afficher_Message(Traduit("Heures sans séance correspondante : %1")
                             .arg(plan.ecartes.mid(0, 4).join(", ") + (plan.ecartes.size() > 4 ? ", …" : "")));
    else if (plan.lignes.empty())
        Afficher_Message(Traduit("Il n'y a rien à reprendre."));
}

void FenetreEtudes::Reconstruire_Depuis_Emploi()
{
    const QString classe = noms.Comprendre(choix_classe->currentText(), Noms::Classe);
    if (classe.isEmpty())
        return Afficher_Message(Traduit("Cette catégorie n'a pas de classe."));
    Reconstruire([&] { return Depuis_Emploi(contexte.base, classe, dido.Montre(), dido.Types()); });
    setWindowTitle(choix_classe->currentText());
}

void FenetreEtudes::Ouvrir_Specialites()
{
    if (!specialites) {
        specialites = new FrmSpecialite(contexte, {}, this);
        specialites->setAttribute(Qt::WA_DeleteOnClose);
    }
    Mettre_Devant(specialites);
}
}
