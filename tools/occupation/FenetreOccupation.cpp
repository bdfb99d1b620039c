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

FenetreOccupation::FenetreOccupation(Contexte& contexte, const QDate& aujourdhui)
    : contexte(contexte), periode(new ChoixPeriode(contexte)), palette(new ChoixPalette(contexte.reglages)),
      toile(new Toile("Grille", Mesures::largeur_ecran)), occupation(contexte, periode->Periode(), aujourdhui)
{
    for (const Cle<int>& cle : gardes)
        reglages_lus << contexte.reglages.Lire(cle);
    occupation.Poser_Lignes(reglages_lus[Garde::Lignes_Page]);
    XOpEns = Option("XOpEns", reglages_lus[Garde::Enseignant]);
    XOpCl = Option("XOpCl", reglages_lus[Garde::Classe]);
    XpMat = Option("XpMat", reglages_lus[Garde::Matiere]);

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
        occupation.Choisir_Periode(periode->Periode());
        Offrir_Jours();
        if (CbJour->findData(occupation.Date().dayOfWeek()) < 0)
            occupation.Choisir_Jour(CbJour->itemData(0).toInt());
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
    Colorer->setFocus();
}

void FenetreOccupation::Lire_Options()
{
    occupation.details = {
        .classe = XOpCl->isChecked(),
        .enseignant = XOpEns->isChecked(),
        .matiere = XpMat->isChecked(),
        .responsable = xOpExam->isChecked(),
        .type = Chk_Type->isChecked(),
        .semaine = OptA->isChecked() ? 1
            : OptB->isChecked()      ? 2
                                     : 0,
        .selon_matiere = Check1->isChecked() ? std::optional(Cb_Mat->currentData().toString()) : std::nullopt,
    };
    occupation.rattrapages = Check2->isChecked();
    occupation.Comptage_Actif = Chk_Compt->isChecked();
    occupation.Filtrer({
        .zone = cb_Locaux->currentIndex(),
        .departement = ElemDep->isChecked() ? std::optional(Combo1->currentData().toString().trimmed()) : std::nullopt,
        .neutres = Chk_Neutre->isChecked(),
    });
}

Aspect FenetreOccupation::Aspect_Choisi() const
{
    return {
        .couleurs = Colorer->isChecked() ? &palette->couleurs : nullptr,
        .grille = ChkGrille->isChecked(),
        .groupees = Check3->isChecked(),
        .capacites = Opt_Cap->isChecked(),
        .date = Check2->isChecked(),
        .police = police,
    };
}

void FenetreOccupation::Offrir_Jours()
{
    const QSignalBlocker silence(CbJour);
    CbJour->clear();
    Semaine semaine;
    semaine.Premier = occupation.Periode().premier_jour;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        CbJour->addItem(Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), contexte.textes.langue), semaine.Jour(colonne));
}

// The day list and the date picker both follow the one date that is shown.
void FenetreOccupation::Montrer_Choix()
{
    const QSignalBlocker jour(CbJour), date(DTPicker1), lignes(Total_L_P);
    CbJour->setCurrentIndex(CbJour->findData(occupation.Date().dayOfWeek()));
    DTPicker1->setDate(occupation.Date());
    DTPicker1->setVisible(Check2->isChecked());

    const bool examens = occupation.Periode().Mode_Examen();
    XOpEns->setText(examens ? Traduit("Surveillant") : Traduit("Enseignant"));
    xOpExam->setVisible(examens);
    Chk_Type->setVisible(!examens);
    Cb_Mat->setVisible(Check1->isChecked());
    palette->setVisible(!Check1->isChecked());
    Chk_Neutre->setVisible(ElemDep->isChecked());

    const Pagination& pages = occupation.Pages();
    if (Total_L_P->value() != pages.Total_L_P)
        Total_L_P->setValue(pages.Total_L_P);
    Command2->setEnabled(pages.page > 0);
    Command3->setEnabled(pages.page + 1 < pages.Pages());
    Lab_Page->setText(QStringLiteral("%1/%2").arg(pages.page + 1).arg(pages.Pages()));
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
    const QSignalBlocker silence(Cb_Mat);
    Cb_Mat->clear();
    for (const auto& [nom, montre] : Listes::Noms_Offerts(contexte, Vue::Matiere, {}, 0))
        Cb_Mat->addItem(montre, nom);
}

void FenetreOccupation::Imprimer()
{
    const Sablier sablier;
    Afficher_Occupation();
    Page page(Page::Paysage);
    Dessiner(page, contexte, *planche, Aspect_Choisi(), Mesures::Mesures_Imprimante());
    const QString titre = periode->Nom_Tirage(Titre(contexte, *planche, Aspect_Choisi()), occupation.Pages().page + 1);
    Afficher_Message(Sortie::Imprimer(contexte, page, titre, Opt_File->isChecked()));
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

// The date is mostly out of sight, so it is told; outside the shown semester its sessions are others.
void FenetreOccupation::Noter_Absence(const Case& une, bool classes, bool etudiants)
{
    Absences absences(contexte, *planche);
    absences.Verifier_Droit();
    const PeriodeMontree& montree = occupation.Periode();
    const QDate date = occupation.Date();
    const QString jour = Calendrier::Date_Longue(date, contexte.textes.langue);
    const bool ajout = std::ranges::any_of(
        une.occupants, [&](const Occupant& o) { return (classes && !o.absence_classe) || (etudiants && !o.absence_etudiants); });
    if (ajout && (date < montree.du || date > montree.au || !occupation.Tranche_Du_Jour())
        && !Messages::Demander(this, Traduit("Le %1 est hors de la période choisie. Noter l'absence à cette date ?").arg(jour)))
        return;
    contexte.base.Transaction([&] {
        // Without "Date" the grid doesn't tell what takes the place of a lesson.
        if (ajout && !occupation.Composer(true).Contient(une))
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
        const QList<int> valeurs{XOpEns->isChecked(), XOpCl->isChecked(), XpMat->isChecked(), occupation.Pages().Total_L_P};
        for (int i = 0; i < valeurs.size(); ++i)
            if (valeurs[i] != reglages_lus[i])
                contexte.reglages.Ecrire(gardes[i], valeurs[i]);
    });
}
}
