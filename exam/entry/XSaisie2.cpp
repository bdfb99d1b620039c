#include "exam/entry/XSaisie2.h"

#include "common/school/PlansEtudes.h"
#include "controls/forms/Controles.h"
#include "controls/forms/ListeChoix.h"
#include "controls/week/DialogueSeance.h"
#include "controls/windows/Messages.h"
#include "exam/editing/Insistance.h"
#include "exam/editing/Responsables.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QCheckBox>
#include <QEvent>
#include <QGroupBox>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QTimer>

#include <algorithm>

namespace Vodura
{
namespace
{
QString Texte_Compte(const std::optional<int>& nombre)
{
    return nombre ? QString::number(*nombre) : QString();
}
}

XSaisie2::XSaisie2(
    Contexte& contexte, const ExamensMontres& emploi, Edition& edition, const Edition::Cible& cible, bool RefEns, QWidget* parent)
    : QDialog(parent), contexte(contexte), emploi(emploi), edition(edition), cible(cible), offre(contexte, emploi, cible, RefEns)
{
    const Sablier sablier;
    arabes.Lire(contexte);
    Construire();
    DialogueSeance::Montrer_Noms(contexte, {choix_matiere}, Noms::Matiere);
    DialogueSeance::Montrer_Noms(contexte, {surveillants.begin(), surveillants.end()}, Noms::Enseignant);
    DialogueSeance::Montrer_Noms(contexte, {salles.begin(), salles.end()}, Noms::Salle);
    DialogueSeance::Montrer_Classes(contexte, {choix_classe}, liste_classes);
    Preparer(this, contexte, "XSaisie2");
    const Vue::Genre genre = emploi.vue.genre;
    setWindowTitle(DialogueSeance::Titre(contexte.textes, genre));

    choix_classe->setEnabled(genre != Vue::Classe);
    cadre_enseignants->setEnabled(genre != Vue::Enseignant);
    for (ListeChoix* salle : salles)
        salle->setEnabled(genre == Vue::Classe || (genre == Vue::Enseignant && salle == salles[0]));
    seance_commune->setChecked(Seine_Cellule().Est_Commune());
    Remplir_Listes();
    Expliquer_Absents();
    champ_duree->setToolTip(Traduit("%1 minutes au moins").arg(duree_minimum));
    (genre == Vue::Classe || !Seine_Cellule().Vide() ? choix_matiere : choix_classe)->setFocus();
    adjustSize();
    DialogueSeance::Placer_Au_Pointeur(this);
}

// A cell that was cleared and is not saved yet still knows its class: from there the other classes can be cleared too.
Seine XSaisie2::Seine_Cellule() const
{
    Seine seine = edition.Examen_De(cible).value_or(Examen()).seine;
    if (cible && emploi.vue.genre == Vue::Classe && emploi.brouillon.En_Attente(emploi.vue.nom.trimmed(), *cible))
        seine.Poser_Classe(emploi.vue.nom.trimmed());
    return seine;
}

OffreSaisie::Options XSaisie2::Options() const
{
    return {.annuel = toute_l_annee->isChecked(), .commune = seance_commune->isChecked()};
}

// Begins again from the cell: what was chosen in the boxes is dropped.
void XSaisie2::Remplir_Listes()
{
    const Saisie saisie = Saisie::Charger_Seance(emploi.vue, Seine_Cellule(), edition.Rangee(cible));
    horaire_liste = saisie.Horaire().value_or(edition.Rangee(cible));
    duree_minimum = saisie.minimum;
    const OffreSaisie::Listes listes = offre.Remplir_Listes(Options(), horaire_liste);
    choix_matiere->Remplir(listes.matieres);
    choix_classe->Remplir(listes.classes);
    Remplir_Gens(listes);
    liste_classes->clear();
    if (seance_commune->isChecked())
        liste_classes->addItems(listes.classes);
    Placer_Valeurs(saisie);
    Choisir_Matiere();
    if (!saisie.responsables.isEmpty())   // they may have been typed by hand
        champ_responsables->setText(Montrer_Responsables(arabes, saisie.responsables));
    Cocher_Classes_Seance();

    const bool partageable = cible && !saisie.classe.isEmpty();
    liste_classes->setVisible(seance_commune->isChecked() && partageable);
    QStringList conseils, autres;
    if (const std::optional<Examen> examen = edition.Examen_De(cible); cible && examen)
        for (const Examen& compagne : emploi.Compagnes(*examen))
            if (!std::ranges::count(emploi.Examens_De(*cible), compagne))   // what the cell shows changes as one
                autres << Nom_Montre(contexte, Semestre::Classe, compagne.seine.Nom_Classe());
    if (!autres.isEmpty())
        conseils << Traduit("L'heure change aussi pour : %1. Les surveillants et les salles n'y changent pas.").arg(autres.join(", "));
    conseils << Traduit(!seance_commune->isChecked() ? "Cochez cette case si plusieurs classes passent l'examen ensemble."
            : partageable                            ? "Maj + clic sur une classe : l'examen de la case lui est enregistré aussitôt."
                                                     : "Validez cet examen, puis rouvrez-le pour le donner à d'autres classes.");
    if (seance_commune->isChecked() && partageable)
        conseils << Traduit("Une classe cochée a déjà un examen à cette heure : décochez-la d'abord pour le lui redonner.");
    conseil->setText(conseils.join('\n'));
}

// Another list of names is offered. What was chosen stays.
void XSaisie2::Changer_Offre()
{
    const Saisie saisie = Lire_Boites();
    const QString responsables = champ_responsables->text();
    const bool tapes = champ_responsables->isModified(), retiree = matiere_retiree;
    Remplir_Listes();
    if (emploi.vue.genre != Vue::Classe && !seance_commune->isChecked() && !saisie.classe.isEmpty())
        choix_matiere->Remplir(offre.Matieres_De(saisie.classe, Options()));
    Placer_Valeurs(saisie);
    if (responsables.isEmpty())
        Choisir_Matiere();
    else
        champ_responsables->setText(responsables);
    champ_responsables->setModified(tapes);
    Type_Courant = saisie.type;
    matiere_retiree = retiree;
    Suivre_Horaire();
}

// Who is free depends on the hours. What was chosen stays.
void XSaisie2::Suivre_Horaire()
{
    const Saisie saisie = Lire_Boites();
    if (saisie.Horaire().value_or(horaire_liste) == horaire_liste)
        return;
    horaire_liste = *saisie.Horaire();
    Remplir_Gens(offre.Remplir_Listes(Options(), horaire_liste));
    for (size_t rang = 0; rang < salles.size(); ++rang)
        salles[rang]->Choisir_Valeur(saisie.salles[rang]);
    for (size_t rang = 0; rang < surveillants.size(); ++rang)
        surveillants[rang]->Choisir_Valeur(saisie.surveillants[rang]);
}

void XSaisie2::Remplir_Gens(const OffreSaisie::Listes& listes)
{
    for (ListeChoix* boite : surveillants)
        boite->Remplir(listes.enseignants);
    for (ListeChoix* boite : salles)
        boite->Remplir(listes.salles);
    compte_enseignants->setText(Texte_Compte(listes.Nb));
    compte_salles->setText(Texte_Compte(listes.NS));
}

void XSaisie2::Placer_Valeurs(const Saisie& saisie)
{
    choix_classe->Choisir_Valeur(emploi.vue.genre == Vue::Classe ? emploi.vue.nom : saisie.classe);
    choix_matiere->Choisir_Valeur(saisie.matiere);
    for (size_t rang = 0; rang < salles.size(); ++rang)
        salles[rang]->Choisir_Valeur(saisie.salles[rang]);
    for (size_t rang = 0; rang < surveillants.size(); ++rang) {
        surveillants[rang]->Choisir_Valeur(saisie.surveillants[rang]);
        Colorer_Enseignant(surveillants[rang]);
    }
    champ_duree->setText(saisie.duree);
    champ_debut->setText(saisie.debut);
    compte_matieres->setNum(choix_matiere->Nombre());
}

Saisie XSaisie2::Lire_Boites() const
{
    const std::optional<int> minutes = champ_duree->isModified() ? Duree_Tapee(champ_duree->text()) : std::nullopt;
    Saisie saisie{
        .classe = choix_classe->currentText(),
        .matiere = choix_matiere->currentText(),
        .responsables = Lire_Responsables(arabes, contexte.annuaire, champ_responsables->text()),
        .surveillants = {},
        .salles = {},
        .duree = minutes ? QString::number(*minutes) : champ_duree->text(),
        .debut = champ_debut->text(),
        .commune = seance_commune->isChecked(),
        .type = Type_Courant,
        .minimum = duree_minimum,
    };
    std::ranges::transform(surveillants, saisie.surveillants.begin(), &QComboBox::currentText);
    std::ranges::transform(salles, saisie.salles.begin(), &QComboBox::currentText);
    return saisie;
}

void XSaisie2::Choisir_Matiere()
{
    matiere_retiree = false;
    Type_Courant = Type_Matiere(contexte.base, choix_matiere->currentText()).value_or(Type_Courant);
    champ_responsables->setText(
        Montrer_Responsables(arabes, offre.Responsables_De(choix_matiere->currentText(), choix_classe->currentText(), Options())));
}

void XSaisie2::Choisir_Classe()
{
    if (emploi.vue.genre == Vue::Salle && seance_commune->isChecked())
        return;
    choix_matiere->Remplir(offre.Matieres_De(choix_classe->currentText(), Options()));
    matiere_retiree = true;
    compte_matieres->setNum(choix_matiere->Nombre());
}

// Letters lead to nobody rather than to a neighbour. Only a shared exam may have who is taken.
void XSaisie2::Expliquer_Absents()
{
    const auto expliquer = [this](ListeChoix* liste, Noms::Genre genre, QStringList OffreSaisie::Listes::*existants) {
        liste->Expliquer_Absents([=, this](const Frappe::Convient& convient) {
            if (!tous)
                tous = offre.Remplir_Listes({.commune = true}, horaire_liste);
            for (const QString& nom : (*tous).*existants)
                if (convient(nom)) {   // one who refuses this place may be free
                    const OffreSaisie::Listes libres = OffreSaisie(contexte, emploi, cible, false).Remplir_Listes({}, horaire_liste);
                    return (libres.*existants).contains(nom)
                        ? Traduit("%1 refuse cette rangée dans l'emploi hebdomadaire (« Souhaits des Enseignants »)")
                              .arg(contexte.noms.Traduire_Nom(nom, genre))
                        : DialogueSeance::Dire_Absent(contexte, genre, nom, true);
                }
            return QString();
        });
    };
    for (ListeChoix* boite : surveillants)
        expliquer(boite, Noms::Enseignant, &OffreSaisie::Listes::enseignants);
    for (ListeChoix* boite : salles)
        expliquer(boite, Noms::Salle, &OffreSaisie::Listes::salles);
    for (ListeChoix* boite : {choix_classe, choix_matiere})
        boite->Expliquer_Absents([](const Frappe::Convient&) { return QString(); });
}

void XSaisie2::Colorer_Enseignant(ListeChoix* boite)
{
    DialogueSeance::Marquer_Enseignant(contexte, boite, offre.Charge_Depassee(boite->currentText()));
}

void XSaisie2::Cocher_Classes_Seance()
{
    const QSignalBlocker silence(liste_classes);
    const QStringList examinees = offre.Classes_Seance();
    for (int rang = 0; rang < liste_classes->count(); ++rang) {
        QListWidgetItem* classe = liste_classes->item(rang);
        classe->setCheckState(examinees.contains(classe->text()) ? Qt::Checked : Qt::Unchecked);
    }
}

// The writing waits until the list is done with the click.
void XSaisie2::Suivre_Coche(QListWidgetItem* classe)
{
    if (classe->checkState() == Qt::Checked && QGuiApplication::keyboardModifiers().testFlag(Qt::ShiftModifier))
        QTimer::singleShot(0, this, [this, classe] { Dupliquer_Seance(classe); });
}

void XSaisie2::Dupliquer_Seance(QListWidgetItem* classe)
{
    Saisie montree = Lire_Boites();
    montree.commune = Seine_Cellule().Est_Commune();   // ticked to give it
    if (!champ_responsables->isModified())
        montree.responsables = Joindre_Responsables(Seine_Cellule());   // the others are offered
    const QString suite = Seine_Cellule().Vide() ? Traduit("La case est vide : son examen est effacé.")
        : Inchangee(montree)                     ? QString()
                                                 : Traduit("Ce que vous venez de changer ici n'y est pas.");
    bool ecrit = false;
    bool objecte = false;
    const bool reussi = Messages::Proteger(this, [&] {
        ecrit = Tenter(this, [&](bool insiste) {
            const Effet effet = edition.Dupliquer_Seance(*cible, classe->text(), insiste);
            objecte = !effet.objection.isEmpty();
            return effet;
        }).modifie;
    });
    if (!offre.Classes_Seance().contains(classe->text()))
        classe->setCheckState(Qt::Unchecked);
    if (!reussi || objecte)
        return;
    if (!ecrit)
        return Messages::Dire(this, Traduit("Validez cet examen, puis rouvrez-le pour le donner à d'autres classes."));
    emit Dupliquee();
    const QString annonce = Traduit("Séance Dupliquée pour %1").arg(Nom_Montre(contexte, Semestre::Classe, classe->text()));
    Messages::Dire(this, QString(annonce + '\n' + suite).trimmed());
}

// What the boxes show beside the exam, those who answer for its subject, is new.
bool XSaisie2::Inchangee(const Saisie& saisie) const
{
    const Seine ancienne = Seine_Cellule();
    Saisie stockee = Saisie::Charger_Seance(emploi.vue, ancienne, edition.Rangee(cible));
    stockee.type = saisie.type;
    return saisie.Construire_Seine(emploi.vue, ancienne) == stockee.Construire_Seine(emploi.vue, ancienne);
}

// A tick gives nothing: it would be believed to.
bool XSaisie2::Coche_Sans_Examen()
{
    QStringList sans;
    const QStringList examinees = offre.Classes_Seance();
    for (int rang = 0; rang < liste_classes->count(); ++rang)
        if (const QListWidgetItem* classe = liste_classes->item(rang);
            classe->checkState() == Qt::Checked && !examinees.contains(classe->text()))
            sans << Nom_Montre(contexte, Semestre::Classe, classe->text());
    if (sans.isEmpty())
        return false;
    Cocher_Classes_Seance();
    Messages::Avertir(this, Traduit("Ces classes n'ont pas reçu l'examen : %1. Donnez-le à chacune par Maj + clic.").arg(sans.join(", ")));
    return true;
}

void XSaisie2::Valider()
{
    const Saisie saisie = Lire_Boites();
    if (Nombres::Valeur(saisie.duree) < saisie.minimum) {
        Messages::Avertir(this, champ_duree->toolTip());
        champ_duree->setFocus();
        return champ_duree->selectAll();
    }
    if (!saisie.Debut_Valable()) {
        Messages::Avertir(this, Traduit("Le début est une heure comme 08:30, et l'examen finit avant minuit."));
        champ_debut->setFocus();
        return champ_debut->selectAll();
    }
    if (liste_classes->isVisible() && Coche_Sans_Examen())
        return;
    if (DialogueSeance::Reste_Vide(this))
        return;
    if (Inchangee(saisie))
        return reject();
    const Seine ancienne = Seine_Cellule();
    if (ancienne.Vide() ? saisie.Manque_De_Matiere(emploi.vue) : saisie.matiere.isEmpty()) {
        Messages::Dire(this,
            ancienne.Vide() || matiere_retiree ? Traduit("Choisissez d'abord une matière.")
                                               : Traduit("Choisissez la matière, ou pressez « Effacer »"));
        return choix_matiere->setFocus();
    }
    // A name that was mistyped would get no convocation, unseen.
    const QString inconnus = champ_responsables->isModified() ? Inconnus(contexte.annuaire, saisie.responsables) : QString();
    if (!inconnus.isEmpty()
        && !Messages::Demander(this,
            Traduit("Aucun enseignant de ce nom, donc pas de convocation : %1").arg(inconnus) + '\n'
                + Traduit("Faut-il le faire quand même ?")))
        return champ_responsables->setFocus();
    const Seine seine = saisie.Construire_Seine(emploi.vue, ancienne);
    if (!Tenter(this, [&](bool insiste) { return edition.Saisir(cible, seine, insiste); }).modifie)
        return;
    accept();
}

void XSaisie2::Effacer()
{
    edition.Vider_Cellule(cible);
    accept();
}

bool XSaisie2::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == champ_responsables && evenement->type() == QEvent::MouseButtonRelease && emploi.vue.genre == Vue::Salle)
        choix_classe->Choisir_Valeur({});
    return QDialog::eventFilter(objet, evenement);
}
}
