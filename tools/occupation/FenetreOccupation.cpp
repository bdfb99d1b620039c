#include "tools/occupation/FenetreOccupation.h"

#include "common/school/Listes.h"
#include "common/school/Repertoire.h"
#include "controls/forms/ChoixPalette.h"
#include "controls/forms/ChoixPeriode.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Sortie.h"
#include "controls/output/Toile.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/occupation/Absences.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QFontDialog>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QRadioButton>
#include <QSpinBox>
#include <QTabWidget>

namespace Zedara
{
namespace
{
// What is kept from run to run: three boxes, as 0 and 1, and the lines of a page.
enum Garde { Enseignant, Classe, Matiere, Lignes_Page };
constexpr Cle<int> gardes[] = {{u"ChkEnseignant", 1}, {u"ChkClasse", 1}, {u"ChkMatiere", 1}, {u"Total_L_P", 19}};
}

FenetreOccupation::FenetreOccupation(Contexte& contexte, const LigneCommande& ligne, const QDate& aujourdhui)
    : contexte(contexte), periode(new ChoixPeriode(contexte)), palette(new ChoixPalette(contexte.reglages)),
      toile(new Toile("Grille", Mesures::largeur_ecran)), occupation(contexte, periode->Periode(), aujourdhui)
{
    for (const Cle<int>& cle : gardes)
        reglages_lus << contexte.reglages.Lire(cle);
    occupation.Poser_Lignes(reglages_lus[Garde::Lignes_Page]);
    montrer_enseignants = Option("XOpEns", reglages_lus[Garde::Enseignant]);
    montrer_classes = Option("XOpCl", reglages_lus[Garde::Classe]);
    montrer_matieres = Option("XpMat", reglages_lus[Garde::Matiere]);

    auto* SSTab1 = Nomme<QTabWidget>("SSTab1");
    for (QWidget* onglet : {Construire_Semaine(), Construire_Couleurs(), Construire_Departement()})
        SSTab1->addTab(onglet, {});
    auto* haut = new QHBoxLayout;
    haut->setSpacing(Apparence::Marge);
    haut->addLayout(Construire_Choix());
    haut->addWidget(SSTab1, 1);
    toile->Occuper(this, haut);

    toile->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    toile->bulle = [this](const QPoint& point) { return Bulle_Sous(point); };
    Relier(toile, &Toile::A_Redessiner, this, [this] { Peindre(); });
    Relier(toile, &Toile::Cliquee, this, [this](const QPoint& point, Qt::KeyboardModifiers touches) { Cliquer(point, touches); });
    Relier(palette, &ChoixPalette::Changee, this, [this] { Peindre(); });
    Relier(periode, &ChoixPeriode::Changee, this, [this] {
        Effacer_Marques();
        const bool examens = occupation.Periode().Mode_Examen();
        occupation.Choisir_Periode(periode->Periode());
        if (examens && a_une_date->isChecked())   // back to the lessons, of the present week
            periode->Suivre(occupation.Date());
        Offrir_Jours();
        if (choix_jour->findData(occupation.Date().dayOfWeek()) < 0)
            occupation.Choisir_Jour(choix_jour->itemData(0).toInt());
        if (a_une_date->isChecked() && occupation.Tranche_Du_Jour() == 0)   // its sessions are not those of that date
            a_une_date->setChecked(false);
        Afficher_Occupation();
    });
    A_Chaque_Activation(this, [this] {
        const QDate vue = occupation.Date();
        occupation.Suivre(QDate::currentDate());
        Afficher_Occupation();
        if (occupation.Date() != vue)   // the click that brought the user back was for the week that he saw: the message takes it
            Messages::Dire(this, Traduit("Une nouvelle semaine a commencé : la voici."));
    });

    Preparer(this, contexte, "Zedara");
    Afficher_Occupation();
    periode->Suivre(ligne);
    colorer->setFocus();
}

void FenetreOccupation::Lire_Options()
{
    occupation.details = {
        .classe = montrer_classes->isChecked(),
        .enseignant = montrer_enseignants->isChecked(),
        .matiere = montrer_matieres->isChecked(),
        .responsable = montrer_responsables->isChecked(),
        .type = montrer_types->isChecked(),
        .semaine = semaine_a->isChecked() ? 1
            : semaine_b->isChecked()      ? 2
                                          : 0,
        .selon_matiere = une_seule_matiere->isChecked() ? std::optional(choix_matiere->currentData().toString()) : std::nullopt,
    };
    occupation.rattrapages = a_une_date->isChecked();
    occupation.Comptage_Actif = comptage->isChecked();
    occupation.Filtrer({
        .zone = choix_zone->currentIndex(),
        .departement = du_departement->isChecked() ? std::optional(choix_departement->currentData().toString().trimmed()) : std::nullopt,
        .neutres = avec_neutres->isChecked(),
    });
}

Aspect FenetreOccupation::Aspect_Choisi() const
{
    return {
        .couleurs = colorer->isChecked() ? &palette->couleurs : nullptr,
        .grille = avec_grille->isChecked(),
        .groupees = seances_groupees->isChecked(),
        .capacites = montrer_capacites->isChecked(),
        .date = a_une_date->isChecked(),
        .police = police,
    };
}

void FenetreOccupation::Offrir_Jours()
{
    const QSignalBlocker silence(choix_jour);
    choix_jour->clear();
    Semaine semaine;
    semaine.Premier = occupation.Periode().premier_jour;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        choix_jour->addItem(Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), contexte.textes.langue), semaine.Jour(colonne));
}

// The day list and the date picker both follow the one date that is shown.
void FenetreOccupation::Montrer_Choix()
{
    const QSignalBlocker jour(choix_jour), date(choix_date), lignes(lignes_par_page);
    choix_jour->setCurrentIndex(choix_jour->findData(occupation.Date().dayOfWeek()));
    choix_date->setDate(occupation.Date());
    choix_date->setVisible(a_une_date->isChecked());

    const bool examens = occupation.Periode().Mode_Examen();
    montrer_enseignants->setText(examens ? Traduit("Surveillant") : Traduit("Enseignant"));
    montrer_responsables->setVisible(examens);
    montrer_types->setVisible(!examens);
    choix_matiere->setVisible(une_seule_matiere->isChecked());
    palette->setVisible(!une_seule_matiere->isChecked());
    avec_neutres->setVisible(du_departement->isChecked());

    const Pagination& pages = occupation.Pages();
    if (lignes_par_page->value() != pages.Total_L_P)
        lignes_par_page->setValue(pages.Total_L_P);
    page_precedente->setEnabled(pages.page > 0);
    page_suivante->setEnabled(pages.page + 1 < pages.Pages());
    numero_page->setText(QStringLiteral("%1/%2").arg(pages.page + 1).arg(pages.Pages()));
}

// After a failure the grid is empty: no click must reach the sessions of another day than the chosen one.
void FenetreOccupation::Effacer_Marques()
{
    zones.clear();
    planche.reset();
    toile->Montrer(Page());
}

void FenetreOccupation::Afficher_Occupation()
{
    Effacer_Marques();
    Lire_Options();
    planche = occupation.Composer();
    Montrer_Choix();
    Peindre();
}

void FenetreOccupation::Peindre()
{
    if (!planche)
        return;
    Page page;
    zones = Dessiner(page, contexte, *planche, Aspect_Choisi(), Mesures::Mesures_Ecran(toile->Hauteur_Visible()));
    toile->Montrer(std::move(page));
}

void FenetreOccupation::Choisir_Lignes(int nombre)
{
    occupation.Poser_Lignes(nombre);
    Afficher_Occupation();
}

void FenetreOccupation::Choisir_Fonte()
{
    bool choisie = false;
    const QString famille = QFontDialog::getFont(&choisie, QFont(police), this).family();
    if (!choisie)
        return;
    police = famille;
    for (QWidget* controle : findChildren<QWidget*>() + QWidgetList{this}) {
        QFont fonte = controle->font();
        fonte.setFamilies(QStringList{police} + Apparence::Police().families());
        controle->setFont(fonte);
    }
    Peindre();
}

void FenetreOccupation::Remplir_Matieres()
{
    const QSignalBlocker silence(choix_matiere);
    choix_matiere->clear();
    for (const auto& [nom, montre] : Listes::Noms_Offerts(contexte, Vue::Matiere, {}, 0))
        choix_matiere->addItem(montre, nom);
}

void FenetreOccupation::Imprimer()
{
    const Sablier sablier;
    Afficher_Occupation();
    Page page(Page::Paysage);
    Dessiner(page, contexte, *planche, Aspect_Choisi(), Mesures::Mesures_Imprimante());
    QString titre = Titre(contexte, *planche, Aspect_Choisi());
    for (const QCheckBox* qui : {montrer_enseignants, montrer_responsables})   // of exams: each choice is a paper of its own
        titre += planche->periode.Mode_Examen() && qui->isChecked() ? ' ' + qui->text() : QString();
    Afficher_Message(Sortie::Imprimer(contexte, page, periode->Nom_Tirage(titre, occupation.Pages().page + 1), en_fichier->isChecked()));
}

// Of two boxes that overlap, the later one lies on top.
const Zone* FenetreOccupation::Zone_Sous(const QPoint& point) const
{
    const auto zone = std::find_if(zones.rbegin(), zones.rend(), [&](const Zone& une) { return une.boite.contains(point); });
    return zone == zones.rend() ? nullptr : &*zone;
}

QString FenetreOccupation::Bulle_Sous(const QPoint& point) const
{
    const Zone* zone = Zone_Sous(point);
    if (!zone)
        return {};
    if (zone->alerte.contains(point))
        return Traduit("Cliquez Pour Plus de Détails");
    return zone->etudiants.contains(point) ? Traduit("Nombre d'étudiants") : Bulle(contexte, *zone->contenu);
}

void FenetreOccupation::Cliquer(const QPoint& point, Qt::KeyboardModifiers touches)
{
    const Zone* zone = Zone_Sous(point);
    if (!zone)
        return;
    const Case une = *zone->contenu;   // the grid is drawn again when a message closes
    if (touches & (Qt::ShiftModifier | Qt::ControlModifier))
        Noter_Absence(une, touches & Qt::ShiftModifier, touches & Qt::ControlModifier);
    else if (zone->alerte.contains(point))
        Messages::Dire(this, une.Detail_Case, Traduit("Salles Occupées"));
}

// What is there in the week of the date; that of the other week where only it is marked, or else after a question.
std::optional<Case> FenetreOccupation::Choisir_Semaine(const Case& touchee, bool classes, bool etudiants)
{
    const int semaine = occupation.Semaine_Du_Jour();
    if (semaine == 0 || touchee.rattrapage)
        return touchee;
    const auto marquee = [&](const Occupant& o) { return (classes && o.Enseignant_Absent()) || (etudiants && o.absence_etudiants); };
    const Case tenue = touchee.De_La_Semaine(semaine), autre = touchee.De_La_Semaine(3 - semaine);
    if (std::ranges::none_of(tenue.occupants, marquee) && std::ranges::any_of(autre.occupants, marquee))
        return autre;
    if (!tenue.occupants.empty())
        return tenue;
    const QString question = Question_Autre_Semaine(contexte, autre.occupants.front().Matiere_Case(), 3 - semaine, occupation.Date());
    return Messages::Demander(this, question) ? std::optional(autre) : std::nullopt;
}

// Whom the click would take back is asked about, as in the attendance mode.
bool FenetreOccupation::Peut_Retirer(const Case& une, bool classes, bool etudiants)
{
    const bool retirer_classes = classes && une.Est_Notee(&Occupant::Enseignant_Absent);
    const bool retirer_etudiants = etudiants && une.Est_Notee(&Occupant::absence_etudiants);
    if ((!retirer_classes && !retirer_etudiants) || !contexte.utilisateur.Corrige())   // he is told that he may not
        return true;
    QStringList absents;
    for (const Occupant& occupant : une.occupants) {
        for (const QString& nom : occupant.Absents())
            if (retirer_classes)
                absents << contexte.noms.Nom_Enseignant(nom);
        if (retirer_etudiants && occupant.absence_etudiants)
            absents << contexte.noms.Traduire_Nom(occupant.classe, Noms::Classe);
    }
    absents.removeDuplicates();
    return Messages::Demander(
        this, absents.isEmpty() ? Traduit("Retirer cette absence ?") : Traduit("Retirer l'absence de %1 ?").arg(absents.join(", ")));
}

// The date is mostly out of sight, so it is told; outside the shown semester its sessions are others.
void FenetreOccupation::Noter_Absence(const Case& touchee, bool classes, bool etudiants)
{
    Absences absences(contexte, *planche);
    absences.Verifier_Droit();
    const PeriodeMontree& montree = occupation.Periode();
    const QDate date = occupation.Date();
    const QString jour = Calendrier::Date_Longue(date, contexte.textes.langue);

    const std::optional<Case> visee = Choisir_Semaine(touchee, classes, etudiants);
    if (!visee || !Peut_Retirer(*visee, classes, etudiants))
        return;
    const Case& une = *visee;
    const bool ajout
        = (classes && !une.Est_Notee(&Occupant::Enseignant_Absent)) || (etudiants && !une.Est_Notee(&Occupant::absence_etudiants));
    if (ajout && (date < montree.du || date > montree.au || !occupation.Tranche_Du_Jour())
        && !Messages::Demander(this, Traduit("Le %1 est hors de la période choisie. Noter l'absence à cette date ?").arg(jour)))
        return;
    contexte.base.Transaction([&] {
        // Without "Date" the grid doesn't tell what takes the place of a lesson.
        if (ajout && !occupation.Composer(true).Contient(touchee))
            throw Erreur(Traduit("%1 : la séance a changé, ou un rattrapage la remplace à cette date. Cochez « Date » pour le voir.")
                             .arg(Dire_Place(contexte, une.occupants.front().classe, une.occupants.front().position)));
        absences.Clic_Absence(une, classes, etudiants);
    });
    Afficher_Occupation();
    Afficher_Message((ajout ? Traduit("Absence notée pour le %1") : Traduit("Absence retirée pour le %1")).arg(jour));
}

void FenetreOccupation::keyPressEvent(QKeyEvent* evenement)
{
    if (evenement->key() != Qt::Key_F2)
        return QWidget::keyPressEvent(evenement);
    palette->couleurs.Pastel = !palette->couleurs.Pastel;
    palette->couleurs.Tirer();
    Messages::Proteger(this, [this] { Peindre(); });
}

// Only what has changed is written: the main program may have chosen another palette meanwhile.
void FenetreOccupation::closeEvent(QCloseEvent*)
{
    Messages::Proteger(this, [this] {
        palette->Enregistrer();
        const QList<int> valeurs{
            montrer_enseignants->isChecked(), montrer_classes->isChecked(), montrer_matieres->isChecked(), occupation.Pages().Total_L_P};
        for (int i = 0; i < valeurs.size(); ++i)
            if (valeurs[i] != reglages_lus[i])
                contexte.reglages.Ecrire(gardes[i], valeurs[i]);
    });
}
}
