#include "exam/assignment/Affectation.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "exam/assignment/Doublons.h"
#include "exam/assignment/PanneauAffectation.h"
#include "exam/main/Cles.h"
#include "exam/window/PanneauAffichage.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/Pupitre.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QToolButton>

namespace Vodura
{
namespace
{
// The entries are shown in the language of the interface, and keep the stored name as their data.
void Remplir_Noms(QComboBox* liste, const Noms& traduits, const QStringList& noms, Noms::Genre genre)
{
    const QSignalBlocker muette(liste);
    liste->clear();
    for (const QString& nom : noms)
        liste->addItem(traduits.Nom_Offert(nom, genre), nom);
}
}

Affectation::Affectation(Pupitre& pupitre)
    : pupitre(pupitre), contexte(pupitre.contexte), panneau(new PanneauAffectation({pupitre.choix.Sections().back(), &pupitre.vues})),
      placement(contexte, pupitre.emploi)
{
    pupitre.panneau.Ajouter(panneau, PanneauCommandes::Bas);
    pupitre.clavier.Laisser(panneau->champ_coefficient);
    panneau->champ_coefficient->setText(Nombres::Montrer(contexte.reglages.Lire(ClesExamens::Coefficient_Ex)));

    const std::pair<KiFlaXP*, void (Affectation::*)()> commandes[] = {
        {panneau->lister_matieres, &Affectation::Lister_Matieres},
        {panneau->placer_matieres, &Affectation::Placer_Matieres},
        {panneau->effacer_matieres, &Affectation::Effacer_Matieres},
        {panneau->lister_enseignants, &Affectation::Lister_Enseignants},
        {panneau->affecter_enseignants, &Affectation::Affecter_Enseignants},
        {panneau->lister_salles, &Affectation::Lister_Salles},
        {panneau->affecter_salles, &Affectation::Affecter_Salles},
        {panneau->changer_coefficient, &Affectation::Changer_Coefficient},
    };
    for (const auto& commande : commandes)
        Relier(commande.first, &KiFlaXP::clicked, &pupitre.fenetre, [this, acte = commande.second] { (this->*acte)(); });
    Relier(panneau->valider, &KiFlaXP::clicked, &pupitre.fenetre, [&pupitre] { pupitre.fLock(); });
    connect(panneau->choix_enseignant, &QComboBox::currentIndexChanged, this, &Affectation::Montrer_Compte);

    Offrir_Verification("VerifEns", Vue::Enseignant);
    Offrir_Verification("VerifSalle", Vue::Salle);
    connect(&pupitre, &Pupitre::Examens_Lus, this, [this, &vue = pupitre.emploi.vue] {
        placement.Oublier();
        matieres.clear();   // of another class or week, or placed by what was given up
        panneau->choix_matiere->clear();
        const std::pair choisie(vue.tranche, vue.Semn);
        if (std::exchange(semaine, choisie) != choisie)
            deux_sessions.reset();
    });
    connect(&pupitre, &Pupitre::Verrou_Change, this, [this](bool verrou) {
        if (!verrou)
            placement.Oublier();
    });
    connect(&pupitre, &Pupitre::Semaine_Montree, this, &Affectation::Permettre);
    Relier(&pupitre, &Pupitre::Semaine_Montree, &pupitre.fenetre, [this] { Recompter(); });
    Permettre();
}

void Affectation::Offrir_Verification(const QString& nom, Vue::Genre genre)
{
    QToolButton* bouton = Panneau::Bouton_Verifier(nom);
    bouton->setEnabled(false);
    pupitre.choix.Ajouter(bouton, genre);
    Relier(bouton, &QToolButton::clicked, &pupitre.fenetre, [this, bouton] { Verifier(*bouton); });
    connect(&pupitre, &Pupitre::Semaine_Montree, bouton, [this, bouton, genre] {
        bouton->setChecked(false);
        bouton->setEnabled(pupitre.emploi.vue.genre == genre);
    });
}

// An exam belongs to a class: only its view makes or clears any.
void Affectation::Permettre()
{
    const Vue& vue = pupitre.emploi.vue;
    const bool modifiable = contexte.Locale && !vue.nom.isEmpty() && pupitre.emploi.semaine.Lue;
    panneau->setEnabled(pupitre.Voit_Tout());
    for (KiFlaXP* bouton : {panneau->lister_matieres, panneau->placer_matieres, panneau->effacer_matieres})
        bouton->setEnabled(modifiable && vue.genre == Vue::Classe);
    for (KiFlaXP* bouton : {panneau->affecter_enseignants, panneau->affecter_salles, panneau->valider})
        bouton->setEnabled(modifiable);
}

void Affectation::Dire(const char* texte) const
{
    Afficher_Message(Traduit(texte));
}

// Takes in, and shows, what other stations have stored meanwhile.
void Affectation::Relire()
{
    pupitre.emploi.brouillon.Relire(contexte.base);
    emit pupitre.Montrer_Semaine();
}

void Affectation::Montrer(const BilanPlacement& bilan, const char* phrase)
{
    if (bilan.faits > 0)
        pupitre.fLock();
    emit pupitre.Montrer_Semaine();
    Afficher_Bilan(phrase, bilan);
}

void Affectation::Lister_Matieres()
{
    Relire();
    const bool annuel = panneau->annuelles->isChecked();
    matieres = placement.Lister_Matieres(annuel);
    if (const QStringList toutes = placement.Lister_Matieres(annuel, true); toutes != matieres) {
        if (!deux_sessions)
            deux_sessions = Messages::Demander(
                &pupitre.fenetre, Traduit("Des matières ont leur examen dans l'autre semaine. Est-ce une autre session ?"));
        if (*deux_sessions)
            matieres = toutes;
    }
    Remplir_Noms(panneau->choix_matiere, contexte.noms, matieres, Noms::Matiere);
    if (matieres.isEmpty())
        Dire("Aucune matière de cette classe n'attend son examen");
}

void Affectation::Placer_Matieres()
{
    if (matieres.isEmpty())
        return Dire("Dressez d'abord la liste, par le bouton au-dessus d'elle");
    Relire();
    BilanPlacement bilan = placement.Placer_Matieres(matieres, panneau->annuelles->isChecked());
    for (QString& matiere : bilan.restent)
        matiere = contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
    Montrer(bilan, "Matières placées : %1 sur %2");
    Remplir_Noms(panneau->choix_matiere, contexte.noms, matieres, Noms::Matiere);
}

void Affectation::Effacer_Matieres()
{
    if (placement.Effacer_Matieres() == 0)
        return Dire("Cette semaine n'a aucun examen");
    pupitre.fLock();
    emit pupitre.Montrer_Semaine();
}

void Affectation::Changer_Coefficient()
{
    const QString texte = panneau->champ_coefficient->text();
    const std::optional<double> coefficient = Lire_Coefficient(texte);
    if (!coefficient)
        throw Erreur(Traduit("Le coefficient est un nombre de 0 à 100, comme 0,48. Rien n'a été changé."));
    contexte.reglages.Ecrire(ClesExamens::Coefficient_Ex, texte);
    const int grades = Appliquer_Coefficient(contexte.base, *coefficient);
    Afficher_Message(Traduit("Grades dont le quota est recalculé : %1").arg(grades));
}

void Affectation::Lister_Enseignants()
{
    Relire();
    surveillants = Compter_Surveillances(contexte.base, pupitre.emploi.brouillon.Examens());
    if (panneau->enseignants_libres->isChecked())
        Filtrer_Enseignants_Libres(surveillants);
    if (surveillants.empty())
        Dire("La liste est vide");
    QStringList noms;
    for (const Surveillant& surveillant : surveillants)
        noms << surveillant.nom;
    Remplir_Noms(panneau->choix_enseignant, contexte.noms, noms, Noms::Enseignant);
    Montrer_Compte();
}

void Affectation::Affecter_Enseignants()
{
    if (surveillants.empty())
        return Dire("Dressez d'abord la liste, par le bouton au-dessus d'elle");
    const size_t premier = size_t(std::max(0, panneau->choix_enseignant->currentIndex()));
    Relire();
    Montrer(placement.Affecter_Surveillants(surveillants, premier), "Examens pourvus d'un surveillant : %1 sur %2");
    panneau->choix_enseignant->setCurrentIndex(0);   // the next class begins at the top again
}

// The list may be that of another week, or its exams have changed since.
void Affectation::Recompter()
{
    if (surveillants.empty())
        return;
    for (const Surveillant& compte : Compter_Surveillances(contexte.base, pupitre.emploi.brouillon.Examens()))
        if (const auto offert = std::ranges::find(surveillants, compte.nom, &Surveillant::nom); offert != surveillants.end())
            offert->compte = compte.compte;
    Montrer_Compte();
}

void Affectation::Montrer_Compte()
{
    const int rang = panneau->choix_enseignant->currentIndex();
    panneau->surveillances->setText(rang < 0 ? QString() : QString::number(surveillants[size_t(rang)].compte));
}

void Affectation::Lister_Salles()
{
    QStringList salles = Listes::Tous(contexte, Vue::Salle, {});
    Relire();
    if (panneau->salles_libres->isChecked())
        salles = placement.Filtrer_Salles_Libres(salles);
    if (salles.isEmpty())
        Dire("La liste est vide");
    Remplir_Noms(panneau->choix_salle, contexte.noms, salles, Noms::Salle);
}

void Affectation::Affecter_Salles()
{
    if (panneau->choix_salle->count() == 0)
        return Dire("Dressez d'abord la liste, par le bouton au-dessus d'elle");
    Relire();
    Montrer(placement.Affecter_Salle(panneau->choix_salle->currentData().toString()), "Examens pourvus d'une salle : %1 sur %2");
}

// The summary only covers the grid: the exams stay as they are, and a second press shows them again.
void Affectation::Verifier(QAbstractButton& bouton)
{
    const bool demandee = bouton.isChecked();
    Relire();
    if (!demandee)
        return;
    const Doublons doublons = Doublons::Chercher(contexte, pupitre.emploi);
    emit pupitre.Recouvrir(doublons.semaine);
    bouton.setChecked(true);
    Afficher_Message(Traduit("Séances en conflit : %1").arg(doublons.conflits));
}
}
