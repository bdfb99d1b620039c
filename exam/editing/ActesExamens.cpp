#include "exam/editing/ActesExamens.h"

#include "common/sessions/CopieSemaine.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "exam/editing/Insistance.h"
#include "exam/entry/XSaisie2.h"
#include "exam/window/PanneauAffichage.h"
#include "exam/window/PanneauChoix.h"
#include "platform/Traduction.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMenu>

namespace Vodura
{
ActesExamens::ActesExamens(Pupitre& pupitre) : pupitre(pupitre), contexte(pupitre.contexte), edition(pupitre.contexte, pupitre.emploi)
{
    Construire_Menu();
    pupitre.Valider = [this] { return Valider_Click(); };

    QWidget* fenetre = &pupitre.fenetre;
    Relier(&pupitre, &Pupitre::Examens_Lus, fenetre, [this] { edition.Recommencer(); });
    Relier(&pupitre, &Pupitre::Semaine_Remplie, fenetre, [this] { edition.Decorer(); });
    Relier(&pupitre, &Pupitre::Semaine_Montree, fenetre, [this] { Offrir_Refus(); });
    Relier(&pupitre, &Pupitre::Menu_Demande, fenetre, [this](QPoint ecran) {
        if (contexte.Locale)
            menu->popup(ecran);
    });

    GrilleSemaine* grille = &pupitre.grille;
    Relier(grille, &GrilleSemaine::Demandee, fenetre, [this](Edition::Cible cible, Seance::Demande demande) {
        if (demande == Seance::Saisie && contexte.Locale)
            Saisir(cible);
    });
    Relier(grille, &GrilleSemaine::Deposee, fenetre, [this](Edition::Cible de, Position vers) { Deplacer(de, vers); });
    Relier(grille, &GrilleSemaine::Duree_Demandee, fenetre,
        [this](Position place, int minutes) { Faire([&](bool insiste) { return edition.Changer_Duree(place, minutes, insiste); }); });
    Relier(grille, &GrilleSemaine::Marque_Pressee, fenetre,
        [this](Position place) { Faire([&](bool) { return edition.Basculer_Refus(place); }); });
}

void ActesExamens::Construire_Menu()
{
    menu = Nomme<QMenu>("Menu", &pupitre.fenetre);
    menu->setLayoutDirection(QGuiApplication::layoutDirection());   // the window itself is not mirrored
    const auto ajouter = [this](const char* nom, const char* legende, const char* icone, const std::function<void()>& acte) {
        QAction* action = menu->addAction(icone ? Apparence::Icone(icone) : QIcon(), QString::fromUtf8(legende));
        action->setObjectName(nom);
        Relier(action, &QAction::triggered, &pupitre.fenetre, acte);
        return action;
    };
    ajouter("Copier", "Copier une Classe", "dupliquer", [this] { Copier(); });
    coller = ajouter("Coller", "Coller une Classe", "coller", [this] { Coller(); });
    coller->setEnabled(false);
    ajouter("Effacer", "Effacer une Classe", "supprimer", [this] { Faire([this](bool) { return edition.Effacer_Totalite_Classe(); }); });
    menu->addSeparator();
    ajouter("Vider_Session", "Effacer Session Actuelle", "attention", [this] { Vider_Session(); });
    menu->addSeparator();
    ajouter("ChgHoraire", "Changer Horaire S. Examens", nullptr, [this] { emit pupitre.Horaires_Demandes(false); });
    ajouter("ChgControl", "Changer Horaire S. Contrôle", nullptr, [this] { emit pupitre.Horaires_Demandes(true); });
    ajouter("ZoomX", "Zoom", "rechercher", [this] { emit pupitre.Zoom_Demande(); });
}

void ActesExamens::Offrir_Refus()
{
    const bool offerts = pupitre.emploi.vue.genre == Vue::Enseignant && pupitre.affichage.Montrer_Refus;
    pupitre.grille.Offrir_Marques(offerts ? Icone::Refus : Icone::Aucune, Traduit("Cliquer pour Accepter Cette Séance"),
        Traduit("Cliquer pour Refuser Cette Séance"));
}

void ActesExamens::Faire(const std::function<Effet(bool insiste)>& edit)
{
    if (Tenter(&pupitre.fenetre, edit).modifie)
        pupitre.fLock();
    Rafraichir();
}

// Other stations' work comes in only here, together with its showing: the next edit is then made in sight of it.
void ActesExamens::Rafraichir()
{
    Messages::Proteger(&pupitre.fenetre, [this] { pupitre.emploi.brouillon.Relire(contexte.base); });
    emit pupitre.Montrer_Semaine();
}

void ActesExamens::Saisir(const Edition::Cible& cible)
{
    Rafraichir();
    XSaisie2 dialogue(contexte, pupitre.emploi, edition, cible, pupitre.choix.Souhaits(), &pupitre.fenetre);
    connect(&dialogue, &XSaisie2::Dupliquee, &pupitre, &Pupitre::Montrer_Semaine);
    Faire([&](bool) { return Effet{dialogue.exec() == QDialog::Accepted}; });
}

void ActesExamens::Deplacer(const Edition::Cible& de, const Position& vers)
{
    const QString question = edition.Question_Deplacer(de, vers);
    const Messages::Reponse ensemble = question.isEmpty() ? Messages::Oui : Messages::Proposer(&pupitre.fenetre, question);
    Faire([&](bool insiste) {
        return ensemble == Messages::Annuler ? Effet() : edition.Deplacer(de, vers, insiste, ensemble == Messages::Oui);
    });
}

void ActesExamens::Copier()
{
    const QString copie = edition.Get_Copie();
    QGuiApplication::clipboard()->setText(copie);
    CopieSemaine::Garder(copie);
    coller->setEnabled(true);
}

void ActesExamens::Coller()
{
    pupitre.vues.Regler(&Affichage::Masquer_Vides, false);
    Faire([this, copie = CopieSemaine::Reprendre()](bool insiste) { return edition.Paste_Copie(copie, insiste); });
}

void ActesExamens::Vider_Session()
{
    const QString combien = edition.Dire_Session_Actuelle();
    if (combien.isEmpty() && !pupitre.emploi.brouillon.En_Attente())
        return Afficher_Message(Traduit("Cette semaine n'a aucun examen"));
    QStringList question{Traduit("Faut-il effacer les examens de toutes les classes ?"),
        pupitre.choix.Nom_Tranche() + ", " + Noms_Semaines().value(pupitre.emploi.vue.Semn - 1)};
    if (!combien.isEmpty())
        question << combien;
    if (pupitre.emploi.brouillon.En_Attente())
        question << Traduit("Les changements qui ne sont pas enregistrés sont perdus.");
    if (!Messages::Demander(&pupitre.fenetre, question.join('\n') + Et_Copie(contexte.base)))
        return;
    Messages::Proteger(&pupitre.fenetre, [this] { edition.Vider_Session_Actuelle(); });
    Rafraichir();
}

bool ActesExamens::Valider_Click()
{
    const std::optional<Examen> flottant = edition.Sans_Place();
    if (flottant
        && !Messages::Demander(&pupitre.fenetre,
            Traduit("L'examen qui flotte n'a pas de place : %1. Faut-il l'effacer ?")
                .arg(Nom_Montre(contexte, Semestre::Matiere, flottant->seine.Matiere()))))
        return false;
    QStringList pris;
    do {
        if (!pris.isEmpty()
            && !Messages::Demander(&pupitre.fenetre,
                Messages::Avec_Liste(Traduit("Ces séances feraient une double réservation. Enregistrer quand même ?"), pris)))
            return false;
        const auto enregistrer = [&] {
            const Sablier sablier;
            pris = edition.Enregistrer(pris);
        };
        if (!Messages::Proteger(&pupitre.fenetre, enregistrer))
            return false;
    } while (!pris.isEmpty());
    pupitre.funLock();
    Rafraichir();
    return true;
}
}
