#include "timetable/window/ActesSeances.h"

#include "common/run/Numerotes.h"
#include "common/school/Refus.h"
#include "common/school/Repertoire.h"
#include "common/tables/FichiersBase.h"
#include "controls/forms/Controles.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/attendance/ActesPointage.h"
#include "timetable/attendance/PresencesTenues.h"
#include "timetable/editing/CopieEmploi.h"
#include "timetable/entry/XSaisie.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/views/RenduVue.h"
#include "controls/week/BarreEmploi.h"
#include "common/school/Listes.h"
#include "common/sessions/CopieSemaine.h"
#include "timetable/window/PanneauChoix.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QClipboard>
#include <QToolTip>

#include <set>

namespace
{
struct MarquesPerdues
{
    QStringList dites;
};

QString Dire(const Contexte& contexte, const Pointages::Oubliees& oubliees)
{
    QStringList marques;
    for (const QString& nom : oubliees.presents)
        marques << Traduit("la présence de %1").arg(contexte.noms.Nom_Enseignant(nom));
    if (oubliees.absents > 0)
        marques << Traduit("l'appel (absents : %1)").arg(oubliees.absents);
    return marques.join(", ");
}
}

ActesSeances::ActesSeances(Pupitre& pupitre)
    : pupitre(pupitre), contexte(pupitre.contexte), emploi(pupitre.emploi), fenetre(pupitre.fenetre), grille(pupitre.grille),
      conflits(pupitre.conflits), edition(contexte, conflits, emploi.vue, emploi.grille, emploi.semaine), offre(contexte, conflits)
{
    Relier(&grille, &GrilleSemaine::Deposee, &fenetre,
        [this](const std::optional<Position>& depart, Position arrivee) { Deposer(depart, arrivee); });
    Relier(&grille, &GrilleSemaine::Marque_Pressee, &fenetre, [this](Position place) { Basculer_Marque(place); });
    Relier(&grille, &GrilleSemaine::Duree_Demandee, &fenetre, [this](Position place, int minutes) { Changer_Duree(place, minutes); });
    Relier(&grille, &GrilleSemaine::Duree_Pressee, &fenetre, [this](Position place) { Indiquer_Placements(place); });
    Relier(&grille, &GrilleSemaine::Demandee, &fenetre,
        [this](const std::optional<Position>& place, Seance::Demande demande) { Repondre(place, demande); });
    Relier(&grille, &GrilleSemaine::Duree_Relachee, &fenetre, [this] { grille.Marquer(emploi.semaine.icones); });
    Relier(&pupitre, &Pupitre::Emploi_Affiche, &fenetre, [this] {
        conflits.repertoire.Relever(contexte.base);
        if (emploi.vue.genre == Vue::Classe)
            Categorie_Courante = contexte.noms.Categorie_Classe(emploi.vue.nom);
    });
    Relier(&pupitre.barre, &BarreEmploi::Valider, &fenetre, [this] { Valider(); });
    Relier(&pupitre.barre, &BarreEmploi::Annuler, &fenetre, [this] {
        if (Confirmer_Annulation())
            Annuler();
    });
    // What the statistics cover isn't changed by a key that is meant for them.
    const auto en_vue = [this](auto acte) {
        return [this, acte](auto... touches) {
            if (this->pupitre.statistiques.isHidden() || qobject_cast<Seance*>(fenetre.focusWidget()))
                acte(touches...);
        };
    };
    pupitre.clavier.Lier(Qt::Key_Escape, en_vue([this] { Basculer_Marques(false); }));
    pupitre.clavier.Lier(Qt::SHIFT | Qt::Key_Escape, en_vue([this] { Basculer_Marques(true); }));
    pupitre.clavier.Lier(Qt::CTRL | Qt::Key_X, en_vue([this] { Creer_Controle(); }));
    pupitre.clavier.Lier_Toujours(   // that of the keypad too
        Qt::Key_Delete, en_vue([this](Qt::KeyboardModifiers touches) { Effacer_Rattrapage(touches & ~Qt::KeypadModifier); }));
}

QString ActesSeances::Empechement() const
{
    const Vue& vue = emploi.vue;
    const char* raison = emploi.Occupation ? "Pressez encore « Vérifier » pour revenir à l'emploi du temps"
        : emploi.Consultation()            ? "Les examens se consultent ici ; ils se modifient dans le programme des examens"
        : vue.genre != Vue::Classe && !vue.Enseignant_Modifiable() ? "La Modification n'est possible que sur les Classes"
        : !contexte.Peut_Saisir(vue.Mode_Rattrapage)               ? "Ce poste ne peut pas enregistrer d'emplois."
                                                                   : "";
    return Traduit(raison);
}

bool ActesSeances::Refuser_Consultation() const
{
    return emploi.Consultation() && Refuser_Retouche();
}

// At the first act: what is entered where it can't be stored would be lost.
bool ActesSeances::Refuser_Retouche() const
{
    const QString raison = Empechement();
    if (!raison.isEmpty())
        QToolTip::showText(QCursor::pos(), raison, &fenetre);
    return !raison.isEmpty();
}

bool ActesSeances::Confirmer_Toutes_Semaines() const
{
    return !emploi.vue.Mode_Rattrapage
        || Messages::Demander(&fenetre, Traduit("Ce changement vaut pour toutes les semaines, pas seulement pour celle-ci. Continuer ?"));
}

bool ActesSeances::Abandonner(const Cellule& delogee) const
{
    const QString question = Traduit("La séance « %1 » a dû céder sa place et n'en a pas d'autre. L'effacer de la semaine ?");
    QStringList matieres;   // all that is deleted
    for (const Partie& partie : delogee.seine.Forme().Parties())
        if (const QString matiere = delogee.seine.Matiere(partie.bloc).trimmed(); !matiere.isEmpty())
            matieres << contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
    matieres.removeDuplicates();
    return Messages::Demander(&fenetre, question.arg(matieres.join('/')));
}

void ActesSeances::Indiquer_Placements(const Position& place)
{
    if (Refuser_Consultation())
        return;
    grille.Marquer(conflits.Ouvrir(emploi.vue, emploi.semaine).Indiquer_Placements(emploi.semaine, place));
}

void ActesSeances::Repondre(const std::optional<Position>& place, Seance::Demande demande)
{
    const bool retouche = demande == Seance::Saisie || demande == Seance::Rattrapage;
    if (retouche ? Refuser_Retouche() : demande != Seance::Emploi_Enseignant && Refuser_Consultation())
        return;
    if (demande == Seance::Saisie)
        Montrer(Saisir(place));
    else if (place && demande == Seance::Rattrapage)
        Creer_Rattrapage(*place, false);
    else if (place && demande == Seance::Emploi_Enseignant)
        Montrer_Emploi_Enseignant(emploi.semaine[*place].seine.Enseignants());
}

// The first one: a session may have its only teacher in the second group or week.
void ActesSeances::Montrer_Emploi_Enseignant(const QStringList& enseignants)
{
    if (enseignants.isEmpty())
        return QToolTip::showText(QCursor::pos(), contexte.textes.Texte(Numerote::Sans_Enseignant), &fenetre);
    emit pupitre.Montrer_Emp_Ens(enseignants[0]);
}

bool ActesSeances::Saisir(const std::optional<Position>& place, bool rattrapage)
{
    const DemandeSaisie demande{.vue = emploi.vue,
        .position = place,
        .bloc = place && !emploi.vue.Mode_Rattrapage ? grille.Seance_De(*place).Bloc_Clique() : std::nullopt,
        .grille = emploi.grille,
        .Nouveau_Rattrapage = rattrapage,
        .Categorie_Courante = Categorie_Courante,
        .filtre = pupitre.choix.Filtre()};
    return XSaisie::Ouvrir(contexte, offre, edition, demande, emploi.semaine, &fenetre);
}

// The entry dialog of a make-up session that was made just now. Left without an answer or erased, the week is what it was `avant`.
// One that is made `sur_place` of a session keeps its room; a dropped one loses a room that is taken at the new place.
void ActesSeances::Saisir_Rattrapage(const Position& place, const Semaine& avant, bool sur_place)
{
    Semaine& semaine = emploi.semaine;
    const bool ferie = !avant[place].RattrapageL && !semaine.feries[size_t(semaine.Colonne(place.jour))].isEmpty();
    if (ferie && !Messages::Demander(&fenetre, Traduit("Ce jour est un congé. Y placer la séance quand même ?"))) {
        semaine = avant;
        return Montrer();
    }
    emit pupitre.Montrer_Semaine();
    bool a_valider = Saisir(place, sur_place) && (!semaine[place].Vide() || avant[place].RattrapageL);
    if (a_valider && semaine[place].Vide() && !contexte.utilisateur.Corrige()) {
        Messages::Dire(&fenetre, contexte.textes.Texte(Numerote::Retrait_Interdit));
        a_valider = false;
    }
    if (!a_valider)
        semaine = avant;
    Montrer(a_valider);
    emit pupitre.Afficher_Emploi();   // another station may have stored something meanwhile
}

// The session becomes a make-up session, a supervised test when told so.
void ActesSeances::Creer_Rattrapage(const Position& place, bool controle)
{
    const Semaine avant = emploi.semaine;
    Cellule& cellule = emploi.semaine[place];
    cellule.RattrapageL = true;
    cellule.Controlc |= controle;   // a test that is opened again stays one
    Saisir_Rattrapage(place, avant, true);
}

void ActesSeances::Deposer(const std::optional<Position>& depart, const Position& arrivee)
{
    if (Refuser_Retouche())
        return;
    const Semaine avant = emploi.semaine;
    const bool delogee = edition.Delogee();
    const bool fusionner = QApplication::keyboardModifiers() & Qt::ShiftModifier;
    Depot depot = edition.Deposer_Seance(depart, arrivee, fusionner);
    if (depot.suite == Depot::En_Parties) {
        const auto part = Demander_Part(&fenetre, contexte.textes, avant[*depart].seine);
        depot = part ? edition.Rattraper(*depart, arrivee, *part) : Depot();
    }
    if (depot.suite == Depot::Question)
        depot = Messages::Demander(&fenetre, depot.message) ? edition.Deposer_Seance(depart, arrivee, fusionner, true) : Depot();
    if (delogee && depart && emploi.semaine.SeanceTmp != avant.SeanceTmp && !Abandonner(avant.SeanceTmp)) {
        emploi.semaine = avant;
        edition.Fixer_Delogee(true);
        return Montrer();
    }
    switch (depot.suite) {
    case Depot::Rien:
    case Depot::Question:
    case Depot::En_Parties: break;
    case Depot::Ramassee:
        Montrer();
        if (emploi.vue.Mode_Rattrapage && depart != arrivee)   // the place is taken, be it by a lesson of the other week
            Afficher_Message(Traduit("Cette place a déjà une séance. Tab + clic y met une autre séance, à cette date seulement."));
        break;
    case Depot::Conflit:
        grille.Choisir(depart);   // the frame stays with the session
        Messages::Avertir(&fenetre, depot.message, Traduit("Attention"));
        break;
    case Depot::Placee: Montrer(true); break;
    case Depot::A_Saisir: Saisir_Rattrapage(arrivee, avant, false); break;
    }
}

void ActesSeances::Changer_Duree(const Position& place, int minutes)
{
    const QString conflit = Refuser_Retouche() ? QString() : edition.Changer_Duree(place, minutes);
    Montrer(conflit.isEmpty() && edition.Changed());
    if (!conflit.isEmpty())
        Messages::Avertir(&fenetre, conflit, Traduit("Attention"));
}

void ActesSeances::Aligner(int rangee, bool toutes)
{
    if (Refuser_Retouche() || !Confirmer_Toutes_Semaines())
        return;
    const Semaine& semaine = emploi.semaine;
    std::vector<Position> places = semaine.Places();
    std::erase_if(places, [&](const Position& place) { return !toutes && place.rangee != rangee + 1; });
    const QStringList conflits_trouves = edition.Aligner(places);
    semaine_remplacee |= toutes && edition.Changed();   // the hours that they had stand nowhere else
    Montrer(edition.Changed());
    if (!conflits_trouves.isEmpty())
        Messages::Avertir(
            &fenetre, Messages::Avec_Liste(Traduit("Ces séances restent à leur heure :"), conflits_trouves), Traduit("Attention"));
}

// At the first place of the week until another one is pressed.
void ActesSeances::Creer_Controle()
{
    if (emploi.vue.Mode_Rattrapage && !Refuser_Retouche())
        Creer_Rattrapage(grille.Choisie().value_or(Position{emploi.semaine.Jour(0), 1}), true);
}

// With Shift for all classes that share it. It goes at once.
void ActesSeances::Effacer_Rattrapage(Qt::KeyboardModifiers touches)
{
    const auto place = grille.Choisie();
    if (!place || !emploi.semaine[*place].RattrapageL || Refuser_Retouche())
        return;
    if (!Listes::Completes(contexte) || !contexte.utilisateur.Corrige())
        return Messages::Dire(&fenetre, contexte.textes.Texte(Numerote::Retrait_Interdit));

    const Semaine avant = emploi.semaine;
    if (touches == Qt::NoModifier || touches == Qt::ShiftModifier) {
        edition.Effacer(*place, touches == Qt::ShiftModifier);
        Montrer();
    }
    if (Valider() || oubliees.isEmpty())
        return;
    emploi.semaine = avant;   // its marks shall stay, and so does it
    edition.Changed() ? Montrer() : Annuler();
}

// A make-up session takes its marks along, whichever way it went.
void ActesSeances::Oublier_Marques_Effacees()
{
    Pointages pointages(contexte.base, contexte.utilisateur.Niveau());
    QStringList perdues;
    const auto& ecritures = emploi.semaine.a_ecrire;
    for (const auto& [cle, ecriture] : ecritures) {
        if (cle.table != Ecriture::Ratrap || ecriture.seine)
            continue;
        SeancePointee ou{cle.classe, {}, cle.position, cle.date, {}, cle.tranche};
        pointages.Oublier_Absences(ou, {cle.classe}, {Pointages::Abscence, Pointages::AbsenceGlobale}, ecriture.avant);
        const std::optional<Creneau> horaire = ecriture.avant ? ecriture.avant->Horaire() : std::nullopt;
        if (!horaire)
            continue;
        ou.horaire = *horaire;
        std::optional<SeancePointee> vers;   // where it has moved
        for (const auto& [ailleurs, autre] : ecritures)
            if (ailleurs.table == Ecriture::Ratrap && autre.seine && autre.seine->Horaire() && Base::Egaux(ailleurs.classe, cle.classe)
                && autre.origine && autre.origine->position == cle.position)
                vers = {cle.classe, autre.seine->Matiere(), ailleurs.position, ailleurs.date, *autre.seine->Horaire(), cle.tranche};
        const QString marques = Dire(contexte, pointages.Oublier_Rattrapage(ou, *ecriture.avant, emploi.Alternance(cle.date), vers));
        if (!marques.isEmpty())
            perdues << Traduit("%1 : %2").arg(Dire_Place(contexte, cle.classe, cle.position), marques);
    }
    if (!std::ranges::all_of(perdues, [&](const QString& marque) { return oubliees.contains(marque); }))
        throw MarquesPerdues{perdues};
}

void ActesSeances::Get_Copie()
{
    if (!emploi.semaine.Lue || Refuser_Consultation())
        return;
    const QString copie = CopieEmploi::Ecrire(emploi.semaine);
    QGuiApplication::clipboard()->setText(copie);
    CopieSemaine::Garder(copie);
    // The copy has a fixed place for each session of the day. Those of a day that was longer once stand in the spare ones.
    const Semaine& semaine = emploi.semaine;
    const auto en_trop = std::ranges::count_if(semaine.Places(true), [&](const Position& place) {
        return place.rangee > semaine.Nb_Seances[size_t(semaine.Colonne(place.jour))] && !semaine[place].Vide();
    });
    if (en_trop > 0)
        Messages::Avertir(&fenetre, Traduit("Séances non copiées, au-delà du nombre de séances par jour : %1").arg(en_trop), "Attention");
}

void ActesSeances::Paste_Copie()
{
    if (const QString raison = Empechement(); !raison.isEmpty())
        return Messages::Dire(&fenetre, raison);
    if (emploi.vue.Enseignant_Modifiable())   // a copy may hold joined names, which this view would store
        return Messages::Dire(&fenetre, Traduit("La Modification n'est possible que sur les Classes"));
    const QString copie = CopieSemaine::Reprendre();
    const auto seances = CopieEmploi::Lire(copie, emploi.semaine);
    if (!seances)
        return Messages::Avertir(&fenetre, contexte.textes.Texte(Numerote::Copie_Inutilisable));
    if (!Confirmer_Toutes_Semaines())
        return;
    pupitre.statistiques.hide();                                           // a whole week doesn't change unseen
    std::map<Position, Seine> collees(seances->begin(), seances->end());   // every other place is emptied
    RenduVue rendu(contexte, emploi.vues.libelles, emploi.vue, {}, emploi.grille, emploi.semaine);
    for (const Position& place : emploi.semaine.Places(true)) {
        semaine_remplacee |= !emploi.semaine[place].Vide();
        Seine& seine = collees[place];
        if (seine.Vide()) {
            edition.Effacer(place);
            continue;
        }
        seine.Poser_Classe(emploi.vue.nom);   // the copy names the class that it was taken from
        const Cellule& avant = emploi.semaine[place];
        Cellule collee = rendu.Cellule_De(seine, place.rangee);
        collee.RattrapageL = avant.RattrapageL;   // a make-up session stays one: the weekly session lies under it
        collee.Controlc = avant.Controlc;
        collee.Reserve = avant.Reserve;
        edition.Modifier(place, collee);
    }
    Montrer(edition.Changed());
    if (const QStringList genes = edition.Deja_Pris() + edition.Objections_En_Attente(); !genes.isEmpty())
        Messages::Avertir(&fenetre, Messages::Avec_Liste(Traduit("Ces séances en gênent d'autres. Corrigez-les avant de valider :"), genes),
            Traduit("Attention"));
}

void ActesSeances::Effacer_Totalite_Classe()
{
    if (const QString raison = Empechement(); !raison.isEmpty())
        return Messages::Dire(&fenetre, raison);
    if (!Confirmer_Toutes_Semaines())
        return;
    pupitre.statistiques.hide();
    for (const Position& place : emploi.semaine.Places(true)) {
        semaine_remplacee |= !emploi.semaine[place].Vide();
        edition.Effacer(place);
    }
    Montrer(edition.Changed());
}

// Refusals or wishes of the shown teacher; they are stored with "Valider".
void ActesSeances::Basculer_Marque(const Position& place)
{
    Montrer_Marques(Refus::Basculer(emploi.semaine, place, pupitre.affichage.Marque()));
}

void ActesSeances::Montrer_Marques(bool change)
{
    marques_changees |= change;
    Montrer(change);
}

// Teachers mark their own weeks. Not in the study-plan mode: the proposals rest on the marks.
bool ActesSeances::Peut_Marquer() const
{
    const Vue& vue = emploi.vue;
    const Utilisateur& qui = contexte.utilisateur;
    const bool concerne = Listes::Completes(contexte) || (qui.domaine == Utilisateur::Normal && vue.nom == qui.User);
    return vue.genre == Vue::Enseignant && !vue.Mode_Rattrapage && !emploi.Consultation() && !vue.nom.isEmpty() && concerne && qui.Corrige()
        && !vue.Chk_Dido;
}

void ActesSeances::Basculer_Marques(bool fixes)
{
    const Vue& vue = emploi.vue;
    Semaine& semaine = emploi.semaine;
    const bool refus = pupitre.affichage.Marque() == Icone::Refus;
    if (!Peut_Marquer() || (fixes && !refus))
        return;
    // The key that closes dialogs elsewhere is soon pressed once too often.
    const char* question = fixes ? "Inverser les refus des heures tardives de %1 ? Ils sont enregistrés aussitôt."
        : refus                  ? "Inverser tous les refus de %1 ? Les heures refusées deviennent libres, et les autres refusées."
                                 : "Inverser tous les souhaits de %1 ? Les heures souhaitées ne le sont plus, et les autres le sont.";
    if (!Messages::Demander(&fenetre, Traduit(question).arg(contexte.noms.Traduire_Nom(vue.nom, Noms::Enseignant))))
        return;
    if (!fixes) {
        Montrer_Marques(Refus::Basculer_Tout(semaine, pupitre.affichage.Marque()));
    } else {
        contexte.annuaire.Exiger_Enseignant(vue.nom);
        Refus::Basculer_Refus_Fixes(semaine);
        Refus::Sauver_Refus(contexte.base, vue, semaine, Icone::Refus);
        semaine.icones_lues = semaine.icones;
        marques_changees = false;
        if (!edition.Changed())
            return Annuler();
        emit pupitre.Montrer_Semaine();   // proposals that were entered still wait for "Valider"
    }
}

void ActesSeances::Montrer(bool change)
{
    retouches += change;
    if (change || edition.Changed())
        pupitre.fLock();
    emit pupitre.Montrer_Semaine();
}

bool ActesSeances::Valider(bool en_partant)
{
    Semaine& semaine = emploi.semaine;
    oubliees.clear();
    if (edition.Delogee() && !Abandonner(semaine.SeanceTmp))
        return false;
    const std::vector<Report> reports = Reporter(contexte, conflits, semaine);
    try {
        if (const QString raison = Empechement(); !semaine.a_ecrire.empty() && !raison.isEmpty())   // the rights may have changed meanwhile
            throw Erreur(raison);
        if (semaine_remplacee) {
            const Sablier sablier;
            FichiersBase::Copier_Securite(contexte.base, FichiersBase::Courant);
        }
        // Sessions, marks and absences are stored together or not at all.
        const auto aussi = [&] {
            if (emploi.vue.Mode_Rattrapage && emploi.Perime())
                Refuser_Sauvegarde({Traduit("Un autre poste a changé les périodes ou les horaires.")});
            if (marques_changees) {
                contexte.annuaire.Exiger_Enseignant(emploi.vue.nom);
                Refus::Sauver_Refus(contexte.base, emploi.vue, semaine, pupitre.affichage.Marque());
            }
            Oublier_Marques_Effacees();
        };
        if (!Enregistrer(edition, semaine, {}, aussi))
            return false;
    } catch (const Erreur& erreur) {
        Messages::Avertir(&fenetre, erreur.Texte(), Traduit("Erreurs dans les Données"));
        return false;
    }
    Deverrouiller();
    emit pupitre.Raf_Seances();
    emit pupitre.Enregistre();
    Messages::Proteger(&fenetre, [&] { Reporter_Ailleurs(reports, en_partant); });   // what is stored here is stored
    return true;
}

// Stores the edits of a period. `pris`: whom the user knows to be booked twice. Another station may have added to these while a question
// was open: false when he then leaves it at that.
bool ActesSeances::Enregistrer(Edition& editee, const Semaine& semaine, QStringList pris, const std::function<void()>& aussi)
{
    const PresencesTenues presences(contexte, semaine);
    const Messages::Reponse suivre = presences.Seances().isEmpty()
        ? Messages::Non
        : Messages::Proposer(&fenetre,
            Messages::Avec_Liste(Traduit("Ces séances changent de type ou de durée. Leurs présences déjà notées doivent-elles suivre ?")
                    + ' ' + Traduit("« Non » : elles sont payées comme avant."),
                presences.Seances()),
            {}, true);
    if (suivre == Messages::Annuler)
        return false;
    const auto tout = [&] {
        aussi();
        if (suivre == Messages::Oui)   // as they are noted by now
            PresencesTenues(contexte, semaine).Suivre(contexte.base);
    };
    for (;;) {
        QString question;
        try {
            pris = editee.Valider(tout, pris);
            if (pris.isEmpty())
                return true;
            question = Messages::Avec_Liste(Traduit("Ces séances feraient une double réservation. Enregistrer quand même ?"), pris);
        } catch (const MarquesPerdues& marques) {
            oubliees = marques.dites;
            question = Messages::Avec_Liste(Traduit("Un rattrapage effacé ou déplacé perd ce qui y est noté. Continuer ?"), oubliees);
        }
        if (!Messages::Demander(&fenetre, question))
            return false;
    }
}

// Else the old sessions would be back on the day after Ramadan.
void ActesSeances::Reporter_Ailleurs(const std::vector<Report>& reports, bool en_partant)
{
    QStringList differentes;
    for (const auto& [tranche, ecritures] : reports) {
        const QString periode = Calendrier::Nom_Tranche(contexte.base, tranche, contexte.textes.langue);
        if (!ecritures) {
            differentes << periode;
            continue;
        }
        const Vue vue{.nom = emploi.vue.nom, .tranche = tranche};
        Semaine semaine;
        semaine.a_ecrire = *ecritures;
        Edition la(contexte, conflits, vue, emploi.grille, semaine);
        const QStringList pris = la.Deja_Pris();
        QStringList genes = pris + la.Objections_En_Attente();
        genes.removeDuplicates();   // a common session has a line for each class
        QString question = Traduit("Faire ce changement aussi dans « %1 » ?").arg(periode);
        std::set<Position> cases;   // a common session has one for all its classes
        for (const auto& [cle, ecriture] : *ecritures)
            cases.insert(cle.position);
        if (cases.size() > 2)   // more than a session that moves
            question += ' ' + Traduit("Cases qui y changent : %1.").arg(cases.size());
        if (!genes.isEmpty())
            question = Messages::Avec_Liste(question + ' ' + Traduit("Ce qui s'y oppose :"), genes);
        if (!Messages::Demander(&fenetre, question))
            continue;
        try {
            if (Enregistrer(la, semaine, pris)) {
                emit pupitre.Raf_Seances();   // the load of the year
                emit pupitre.Enregistre();
            }
        } catch (const Erreur& erreur) {   // what it says after the places is true of a single save
            Messages::Avertir(
                &fenetre, Traduit("Ce changement n'est pas fait dans « %1 » :").arg(periode) + '\n' + erreur.Texte().section("\n\n", 0, 0));
        }
    }
    if (differentes.isEmpty())
        return;
    const QString avis
        = Traduit("Ce changement n'est pas fait dans « %1 », où les séances ou leurs heures diffèrent.").arg(differentes.join(", "));
    en_partant ? Messages::Dire(&fenetre, avis) : Afficher_Message(avis);   // last: an answer would take the notice away
}

bool ActesSeances::Confirmer_Annulation() const
{
    const Semaine& semaine = emploi.semaine;   // proposals count, too: those that were taken out would be back
    const bool en_attente = !semaine.a_ecrire.empty() || !semaine.SeanceTmp.Vide() || semaine.icones != semaine.icones_lues;
    const QString question = Traduit("Annuler les %1 modifications de cette semaine ?");
    return !en_attente || retouches <= 1 || Messages::Demander(&fenetre, question.arg(retouches));
}

// Under the lock the window has heard nothing of the other stations.
void ActesSeances::Annuler()
{
    if (edition.Delogee())   // it is back in its place
        emploi.semaine.SeanceTmp = {};
    Deverrouiller();
    pupitre.Relire();
}

void ActesSeances::Deverrouiller()
{
    marques_changees = semaine_remplacee = false;
    retouches = 0;
    edition.Fixer_Delogee(false);
    pupitre.funLock();
}
