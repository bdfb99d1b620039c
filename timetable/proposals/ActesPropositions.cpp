#include "timetable/proposals/ActesPropositions.h"

#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "common/tables/FichiersBase.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/output/Serie.h"
#include "controls/week/BarreEmploi.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "timetable/assignment/Affecteur.h"
#include "timetable/proposals/TableauDido.h"
#include "timetable/window/Disposition.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"
#include "controls/week/TitreEmploi.h"

#include <QBoxLayout>
#include <QCheckBox>

namespace
{
constexpr const char* mots_vues[] = {"Classes", "Enseignants", "", ""};   // by Vue::Genre

// Whether classes are assigned to teachers, or a plan names some.
bool Nomme_Des_Enseignants(const Base& base)
{
    return !base.Lire("SELECT 1 FROM `Affectations` UNION SELECT 1 FROM `Pl_Etude` WHERE `Enseignant`<>'' OR `Enseignant1`<>'' LIMIT 1")
                .Vide();
}

// Where a plan that is missing is written.
QString Conseil_Plan(const Contexte& contexte)
{
    const QString conseil = Traduit("Le plan est celui de la catégorie : écrivez-le avec « Plan d'Etudes », dans la barre.");
    return contexte.etablissement.Est_Superieur()
        ? conseil
        : conseil + '\n' + Traduit("Un clic sur le titre de la barre, puis Maj + F1, y montre ce bouton.");
}
}

ActesPropositions::ActesPropositions(Pupitre& pupitre)
    : pupitre(pupitre), contexte(pupitre.contexte), emploi(pupitre.emploi), propositions(contexte, pupitre.conflits),
      avec_plan(Nomme<QCheckBox>("Chk_Dido", "Plan d'Etudes")), avec_propositions(Nomme<QCheckBox>("Chk_Propos", "Propositions")),
      table_plan(new TableauDido(contexte, pupitre.fenetre, pupitre.grille))
{
    QWidget* const fenetre = &pupitre.fenetre;
    auto* section = new QWidget;
    auto* lignes = new QVBoxLayout(section);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(Apparence::Pas);
    for (QCheckBox* boite : {avec_plan, avec_propositions}) {
        boite->setFocusPolicy(Qt::TabFocus);
        lignes->addWidget(boite);
    }
    pupitre.panneau.Ajouter(section, PanneauCommandes::Choix);
    if (emploi.vue.Mode_Rattrapage)   // that mode marks and makes up stored sessions: it plans none
        section->hide();
    Relier(avec_plan, &QCheckBox::toggled, fenetre, [this](bool oui) { Choisir_Dido(oui); });
    Relier(avec_propositions, &QCheckBox::toggled, fenetre, [this](bool oui) { Choisir_Propositions(oui); });
    Relier(&pupitre, &Pupitre::Emploi_Affiche, fenetre, [this] { Proposer(); });
    Relier(&pupitre.titre, &TitreEmploi::Titre_Presse, fenetre, [this](Qt::KeyboardModifiers touches) { Titre_Presse(touches); });
    connect(&pupitre, &Pupitre::Verrou_Change, this, &ActesPropositions::Permettre);
    connect(&pupitre, &Pupitre::Quitter_Dido, this, [this] {
        if (avec_plan->isEnabled())
            avec_plan->setChecked(false);
    });
    pupitre.clavier.Lier(Qt::CTRL | Qt::Key_F10, [this] { Generer_Propositions(); });
    pupitre.clavier.Lier(Qt::ALT | Qt::Key_G, [this] {
        if (emploi.vue.Chk_Dido)
            table_plan->Basculer();
    });
    Permettre();
}

void ActesPropositions::Permettre()
{
    avec_plan->setEnabled(contexte.Locale && !pupitre.Changed() && !emploi.vue.Mode_Examen());
    avec_propositions->setVisible(emploi.vue.genre == Vue::Enseignant);
    avec_propositions->setEnabled(!pupitre.Changed());
}

void ActesPropositions::Choisir_Dido(bool oui)
{
    emploi.vue.Chk_Dido = oui;
    if (oui)
        pupitre.affichage.Montrer_Vide = true;
    else
        table_plan->hide();
    emit pupitre.Disposer();
    emit pupitre.Raf_Memoire();
    if (oui && Propositions::Concerne(emploi) && table_plan->Nb_Lignes() == 0)
        Afficher_Message(Conseil_Sans_Plan());
}

QString ActesPropositions::Conseil_Sans_Plan() const
{
    if (emploi.vue.genre == Vue::Enseignant)
        return Traduit("Affectez d'abord à cet enseignant des classes qui ont sa matière dans leur plan d'études.");
    if (contexte.noms.Categorie_Classe(emploi.vue.nom).trimmed().isEmpty())
        return Traduit("Choisissez d'abord, dans « Paramètres », la catégorie de la classe, dont elle suit le plan d'études.");
    return Traduit("Cette classe n'a pas de plan d'études pour ce semestre.") + '\n' + Conseil_Plan(contexte);
}

void ActesPropositions::Choisir_Propositions(bool oui)
{
    if (oui && emploi.vue.nom.isEmpty())
        return avec_propositions->setChecked(false);
    emploi.vue.Chk_Propos = oui;
    emit pupitre.Raf_Memoire();
}

void ActesPropositions::Proposer()
{
    Permettre();
    const bool concerne = Propositions::Concerne(emploi);
    const bool flottante = emploi.semaine.SeanceTmp.Dido;
    if (flottante)   // it belongs to the plan that was shown before
        emploi.semaine.SeanceTmp = {};
    const PlanDido plan = concerne ? propositions.Proposer(emploi) : PlanDido();
    table_plan->Montrer(plan, emploi.vue.genre == Vue::Enseignant);
    pupitre.titre.Montrer_Compte(concerne ? plan.Texte_Compte() : QString());
    if (!pupitre.Changed())   // proposals can be taken as they are
        pupitre.barre.Offrir_Valider(!emploi.semaine.a_ecrire.empty());
    if (concerne || flottante)
        emit pupitre.Montrer_Semaine();
}

void ActesPropositions::Generer_Propositions()
{
    QWidget* const fenetre = &pupitre.fenetre;
    if (emploi.vue.Mode_Rattrapage)
        return;
    if (emploi.vue.Mode_Examen())
        return Messages::Dire(fenetre, Traduit("Quittez d'abord la vue des examens"));
    if (!contexte.Locale)
        return Messages::Dire(fenetre, Traduit("Ce poste ne peut pas enregistrer d'emplois."));
    if (pupitre.Changed())
        return Messages::Dire(fenetre, Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
    const QString genre = QString::fromUtf8(mots_vues[emploi.vue.genre]);
    if (genre.isEmpty())
        return Messages::Dire(fenetre, Traduit("La Modification n'est possible que sur les Classes"));
    const QStringList noms = pupitre.choix.Noms();
    if (!Messages::Demander(fenetre,
            Traduit("Est-ce qu'il faut Générer une Proposition d'Emplois des " + genre + " ?") + "\n\n"
                + Traduit("Emplois complétés et enregistrés aussitôt : %1").arg(noms.size()) + '\n'
                + Traduit("L'emploi d'avant reste dans « Backup ».")
                + (Nomme_Des_Enseignants(contexte.base)
                        ? QString()
                        : "\n\n" + Traduit("Affectez d'abord les classes aux enseignants : sinon, les séances n'en auront pas."))))
        return;
    {
        const Sablier sablier;
        FichiersBase::Copier_Securite(contexte.base);
    }

    emit pupitre.Raf_Memoire();   // another station may have changed the hours of the day
    EmploiMontre courant = emploi;
    courant.vue.Chk_Dido = true;
    const OptionsVue options = Options_Vue(contexte, pupitre.affichage);
    // Once they are stored, nothing gives the sessions a room but the planner's hand.
    Affecteur affecteur(contexte, pupitre.conflits, courant.vue, courant.grille, courant.semaine);
    const int zone = pupitre.choix.Filtre().zone;
    BilanPlacement salles;   // of one timetable
    const auto donner_les_salles = [&] { salles = affecteur.Affecter_Salles(zone, true); };
    qsizetype sans_salle = 0;
    Propositions::Bilan somme;
    QStringList incomplets, sans_plan;
    const auto qui = Semestre::Qui(emploi.vue.genre);
    const Serie::Bilan bilan
        = Serie::Pour_Chacun(contexte, fenetre, Traduit("Création d'Emplois des: " + genre), qui, noms, [&](const QString& nom) {
              const Propositions::Bilan sien = propositions.Generer(courant, nom, options, donner_les_salles, zone);
              somme.nouvelles += sien.nouvelles;
              somme.placees += sien.placees;
              somme.prevues += sien.prevues;
              somme.sans_enseignant += sien.sans_enseignant;
              sans_salle += salles.restent.size();
              if (sien.prevues == 0 && qui == Semestre::Classe)
                  sans_plan << Nom_Montre(contexte, qui, nom);
              if (sien.placees < sien.prevues)
                  incomplets << Traduit("%1 : %2").arg(
                      Nom_Montre(contexte, qui, nom), QStringLiteral("%1/%2").arg(sien.placees).arg(sien.prevues));
          });

    emploi.vue.nom = courant.vue.nom;
    emit pupitre.Raf_Memoire();
    if (somme.nouvelles > 0)
        emit pupitre.Enregistre();
    const QString compte = Traduit("Séances placées : %1 sur %2").arg(somme.placees).arg(somme.prevues);
    QStringList suites;
    if (!incomplets.isEmpty())
        suites << Messages::Avec_Liste(Traduit("Il en manque pour :"), incomplets);
    if (somme.sans_enseignant > 0)
        suites << Traduit("Nouvelles séances sans enseignant : %1").arg(somme.sans_enseignant) + '\n'
                + Traduit("Affectez les classes aux enseignants, puis pressez « Aff. Ens. » dans chaque emploi.");
    if (sans_salle > 0 && !pupitre.conflits.Tables()->Salles_A_Donner(zone).empty())   // a school may do without rooms
        suites << Traduit("Nouvelles séances sans salle : %1").arg(sans_salle) + '\n'
                + Traduit("« Vérification Totale » les nomme : choisissez-leur une salle, ou une heure où une salle est libre.");
    if (!sans_plan.isEmpty())
        suites << Messages::Avec_Liste(Traduit("Ces classes n'ont pas de plan d'études pour ce semestre :"), sans_plan)
               << Conseil_Plan(contexte);
    if (!suites.isEmpty())   // in a box that stays
        Messages::Dire(fenetre, compte + '\n' + suites.join("\n\n"));
    else if (bilan.Complet())
        Afficher_Message(compte);
}

// With Shift, a teacher's name leads to his assignments in the program of the study plans.
void ActesPropositions::Titre_Presse(Qt::KeyboardModifiers touches)
{
    const Vue& vue = emploi.vue;
    if (touches != Qt::ShiftModifier || vue.genre != Vue::Enseignant || vue.Mode_Rattrapage || !Listes::Completes(contexte))
        return pupitre.titre.Editer_Titre();
    const QString ligne = "Enseignant=" + vue.nom.trimmed();
    Programmes::Exiger(Suite::Plan_Etudes, ligne, Billet::Emettre(contexte));
    pupitre.fenetre.close();
}
