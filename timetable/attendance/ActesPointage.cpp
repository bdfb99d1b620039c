#include "timetable/attendance/ActesPointage.h"

#include "common/run/Numerotes.h"
#include "common/school/Calendrier.h"
#include "common/school/Repertoire.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/attendance/ChoixAbsents.h"
#include "timetable/attendance/FenetreAppel.h"
#include "timetable/attendance/RetardDialog.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QCursor>
#include <QLabel>
#include <QMenu>
#include <QTimer>
#include <QToolTip>

namespace
{
constexpr std::initializer_list<const char*> tables_seances{"Emplois", "Ratrap"};
constexpr const char* non_tenue = "Cette séance est notée comme non tenue. Retirer cette marque ?";
constexpr Numerote groupes[] = {Numerote::Groupe_1, Numerote::Groupe_2, Numerote::Groupe_3};

// The entry that was chosen at the pointer, −1 for none. Only a proposed one lies under it: the second click of a double click takes that.
int Choisir(QWidget* fenetre, const QStringList& entrees, int proposee = -1)
{
    const QPoint dans_l_entree = proposee < 0 ? QPoint() : QPoint(8, 8);
    QMenu menu(fenetre);
    for (const QString& entree : entrees)
        menu.addAction(entree);
    menu.setActiveAction(menu.actions().value(proposee));
    return int(menu.actions().indexOf(menu.exec(QCursor::pos() - dans_l_entree, menu.activeAction())));
}

// Weeks A (1) or B (2); 0 when the menu is closed without a choice.
int Choisir_Semaine(QWidget* fenetre, const Textes& textes, int proposee = 0)
{
    return 1 + Choisir(fenetre, {textes.Texte(Numerote::Semaines_Impaires), textes.Texte(Numerote::Semaines_Paires)}, proposee - 1);
}

// One of these groups, or all of them; nothing when the menu is closed without a choice.
std::optional<std::vector<int>> Choisir_Groupe(QWidget* fenetre, const Textes& textes, const std::vector<int>& blocs, bool classe_entiere)
{
    if (blocs.size() < 2)
        return blocs;
    QStringList entrees;
    for (const int bloc : blocs)
        entrees << textes.Texte(groupes[bloc % Seine::premier_bloc_B]);
    if (classe_entiere)
        entrees.prepend(textes.Texte(Numerote::Toute_La_Classe));
    const int choix = Choisir(fenetre, entrees), groupe = choix - int(classe_entiere);
    if (choix < 0)
        return {};
    return groupe < 0 ? blocs : std::vector<int>{blocs[size_t(groupe)]};
}

// Lies over a session for as long as it lives: the dialog that is open is about this one.
std::unique_ptr<QLabel> Banniere(const QString& nom, const QString& texte, QRgb fond, const Seance& seance)
{
    constexpr QSize taille(112, 45);
    constexpr int descente = 13;
    std::unique_ptr<QLabel> banniere(Nomme<QLabel>(nom, texte, seance.parentWidget()));
    banniere->setFont(Apparence::Police(13, QFont::Bold));
    banniere->setAlignment(Qt::AlignCenter);
    banniere->setWordWrap(true);
    banniere->setAutoFillBackground(true);
    Apparence::Colorer(banniere.get(), QPalette::Window, fond);
    Apparence::Colorer(banniere.get(), QPalette::WindowText, Couleurs::Refus);
    banniere->setGeometry({seance.pos() + QPoint((seance.width() - taille.width()) / 2, descente), taille});
    banniere->show();
    return banniere;
}
}

ActesPointage::ActesPointage(Pupitre& pupitre, std::function<bool()> passer, std::function<bool()> valider)
    : pupitre(pupitre), passer(std::move(passer)), valider(std::move(valider)), contexte(pupitre.contexte), vue(pupitre.emploi.vue),
      fenetre(&pupitre.fenetre)
{
    if (!vue.Mode_Rattrapage)
        return;
    Relier(&pupitre.grille, &GrilleSemaine::Demandee, fenetre, [this](const std::optional<Position>& place, Seance::Demande demande) {
        if (place)
            Repondre(*place, demande);
    });
    Relier(&pupitre, &Pupitre::Semaine_Montree, fenetre, [this] { Conseiller(); });
}

void ActesPointage::Repondre(const Position& place, Seance::Demande demande)
{
    using Acte = void (ActesPointage::*)(const Cible&);
    static const std::map<Seance::Demande, Acte> actes = {
        {Seance::Absence_Etudiants, &ActesPointage::Appeler},
        {Seance::Retard, &ActesPointage::Noter_Retard},
        {Seance::Absence_Enseignants, &ActesPointage::Noter_Absence},
        {Seance::Presence, &ActesPointage::Presence},
        {Seance::Absence_Globale, &ActesPointage::Absence_Globale},
    };
    if (!actes.contains(demande) || pupitre.emploi.Consultation() || passer())
        return;

    const Semaine& semaine = pupitre.emploi.semaine;
    if (Attend(place))
        Relire_Marques();   // it shows those of what stood there
    lue = contexte.base.Marque(tables_seances);
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    const Constats constats = Constats::Lire(contexte.base, semaine);
    const bool perime = pupitre.emploi.Perime();
    if (perime || (!Attend(place) && constats.Perimee(*semestre, vue, semaine, place))) {   // somebody else would get the mark
        Messages::Dire(fenetre,
            perime ? Traduit("Un autre poste a changé les périodes ou les horaires.")
                   : Dire_Place_Modifiee(Dire_Place(contexte, vue.nom, place)));
        emit pupitre.Afficher_Emploi();
        return;
    }
    const std::vector<SeanceDeDate> seances = constats.Seances_De(*semestre, vue, semaine, place);
    const bool absente = demande == Seance::Absence_Enseignants && semaine.Marque(place) == Icone::Absence;
    try {
        if (absente && (seances.empty() || vue.genre != Vue::Classe)) {
            Retirer_Absence(place);
        } else if (!seances.empty()) {
            const Cellule& cellule = semaine[place];
            const QDate jour = semaine.Date(place);
            const bool parties = vue.genre == Vue::Enseignant && seances[0].position == place;
            static const Constats::Marques aucune;   // an absence names its teachers itself
            const Constats::Marques* marques = absente                          ? &aucune
                : demande == Seance::Presence && cellule.Presence               ? &constats.presences
                : demande == Seance::Absence_Globale && cellule.Absence_Globale ? &constats.absences_globales
                                                                                : nullptr;
            if (vue.du_jour[size_t(place.jour)] == 0
                && !Messages::Demander(fenetre,
                    Traduit("Le %1 n'est dans aucun semestre. Continuer ?").arg(Calendrier::Date_Longue(jour, contexte.textes.langue))))
                return;
            const std::optional<Tenue> tenue = Choisir_Tenue(place, seances, marques);
            if (!tenue)
                return;
            const SeancePointee ou{.classe = tenue->seances[0].classe,
                .matiere = tenue->seine.Matiere(tenue->blocs[0]),
                .position = tenue->seances[0].position,
                .jour = jour,
                .horaire = cellule.Horaire(),
                .tranche = vue.Tranche_Du(place.jour),
                .rangees = constats.Rangees(*semestre, tenue->seances),
                .partant = parties ? vue.nom : QString(),
                .semaine = cellule.RattrapageL ? 0 : tenue->semaine};
            (this->*actes.at(demande))({*tenue, place, cellule, ou});
        } else if (demande == Seance::Presence && constats.A_Change(constats.presences, *semestre, vue, place)) {
            Retirer("Présence", constats.presences, place, Question_Presence({vue.nom}));
        } else if (demande == Seance::Absence_Globale && constats.A_Change(constats.absences_globales, *semestre, vue, place)) {
            Retirer("AbsenceG", constats.absences_globales, place, Traduit(non_tenue));
        } else if (demande == Seance::Absence_Etudiants) {
            Rouvrir_Appel(place);
        }
    } catch (const Erreur& erreur) {
        Messages::Avertir(fenetre, erreur.Texte(), Traduit("Erreurs dans les Données"));
    }

    pupitre.Changed() ? Relire_Marques() : emit pupitre.Afficher_Emploi();
    if (absente)
        Dire_Salles_Prises(seances);
}

// An absence leaves the room to make-up sessions. One may be there when it is taken back.
void ActesPointage::Dire_Salles_Prises(const std::vector<SeanceDeDate>& seances) const
{
    const Verification verification = pupitre.conflits.Ouvrir(vue, pupitre.emploi.semaine);
    QStringList prises;
    for (const SeanceDeDate& seance : seances)
        if (const std::optional<Engagement> tenue = verification.Tenue(seance.classe, seance.position))
            for (const SeanceDeDate& rattrapage : verification.Rattrapages())
                for (const QString& salle : tenue->seine.Salles())
                    if (!Base::Egaux(rattrapage.classe, seance.classe)
                        && tenue->Gene(rattrapage.Engager(tenue->semaine), Semestre::Salle, salle))
                        prises << Traduit("%1 est prise à cette heure par %2.")
                                      .arg(contexte.noms.Traduire_Nom(salle, Noms::Salle),
                                          contexte.noms.Traduire_Nom(rattrapage.classe, Noms::Classe));
    prises.removeDuplicates();
    if (!prises.isEmpty())
        Messages::Dire(fenetre, prises.join('\n'));
}

bool ActesPointage::Attend(const Position& place) const
{
    return std::ranges::any_of(pupitre.emploi.semaine.a_ecrire, [&](const auto& attente) { return attente.first.position == place; });
}

void ActesPointage::Relire_Marques()
{
    Semaine& semaine = pupitre.emploi.semaine;
    Constats::Lire(contexte.base, semaine)
        .Marquer(*contexte.semestres.Lire(contexte.base, vue), vue, semaine,
            Calendrier::Alternances(pupitre.emploi.Tranches(), semaine, contexte.etablissement.Premier_Jour));
    emit pupitre.Montrer_Semaine();
}

bool ActesPointage::Enregistrer(const Cible& cible, const std::function<void()>& marquer)
{
    if (Attend(cible.place)) {
        if (!valider())
            return false;
        lue = contexte.base.Marque(tables_seances);   // it is stored as it was clicked
    }
    contexte.base.Transaction([&] {
        Verifier(cible);
        marquer();
    });
    return true;
}

std::optional<Tenue> ActesPointage::Choisir_Tenue(
    const Position& place, const std::vector<SeanceDeDate>& seances, const Constats::Marques* marques) const
{
    const QDate jour = pupitre.emploi.semaine.Date(place);
    const int semaine = pupitre.emploi.Alternance(jour);
    const std::vector<Tenue> possibles = Semaines_Possibles(seances, vue, semaine, marques);
    const int choisie = possibles.size() > 1 ? Choisir_Semaine(fenetre, contexte.textes, semaine) : possibles[0].semaine;
    const Tenue& tenue = choisie == semaine ? possibles.front() : possibles.back();
    if (tenue.blocs.empty())
        Signaler(Numerote::Part_Sans_Seance);
    if (choisie == 0 || tenue.blocs.empty())
        return {};
    const bool attendue
        = choisie == semaine || marques || pupitre.emploi.semaine[place].RattrapageL || vue.du_jour[size_t(place.jour)] == 0;
    if (!attendue && !Messages::Demander(fenetre, Question_Autre_Semaine(contexte, tenue.seine.Matiere(tenue.blocs[0]), choisie, jour)))
        return {};
    return tenue;
}

void ActesPointage::Verifier(const Cible& cible) const
{
    if (contexte.base.Marque(tables_seances) == lue)
        return;
    const Semaine& semaine = pupitre.emploi.semaine;
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    const Constats constats = Constats::Lire(contexte.base, semaine);
    if (pupitre.emploi.Perime() || constats.Perimee(*semestre, vue, semaine, cible.place)
        || Tenue::De(constats.Seances_De(*semestre, vue, semaine, cible.place), vue, cible.semaine).seances != cible.seances)
        throw Erreur(
            Dire_Place_Modifiee(Dire_Place(contexte, cible.ou.classe, cible.ou.position)) + ' ' + Traduit("Recommencez depuis l'emploi."));
}

// Of the shown teacher, at a session that he no longer has here.
void ActesPointage::Retirer(const QString& table, const Constats::Marques& marques, const Position& place, const QString& question)
{
    if (!Peut_Retirer(question))
        return;
    QVariantList notees;
    for (const Constats::Marque& marque : marques.values({Base::Plier(vue.nom), place.Code()}))
        notees << marque.ident;
    Ecrire().Effacer(table, notees);
}

// That of a session which the class no longer has here, whatever it has today.
bool ActesPointage::Rouvrir_Appel(const Position& place, const QStringList& matieres)
{
    const QDate jour = pupitre.emploi.semaine.Date(place);
    for (const Ligne& appel :
        contexte.base.Lire("SELECT `Matière`, `HeureD`, `HeureF` FROM `Etud_Abs` WHERE `Jour`=? AND `Classe`=? AND `Seance`=?",
            {jour, vue.nom, place.Code()})) {
        if (Contient(matieres, appel.Texte("Matière")))
            continue;
        const int debut = Minutes(appel.Texte("HeureD")).value_or(0), fin = Minutes(appel.Texte("HeureF")).value_or(debut);
        EtudiantDialog::Ouvrir(contexte,
            {vue.nom, appel.Texte("Matière"), place, jour, Creneau::Entre(debut, fin), vue.Tranche_Du(place.jour)}, fenetre,
            Aussitot(contexte.base));
        return true;
    }
    return false;
}

void ActesPointage::Conseiller()
{
    const auto texte = [&](bool permis, Numerote numero) { return permis ? contexte.textes.Texte(numero) : QString(); };
    const bool saisir = contexte.Peut_Saisir(true) && !pupitre.emploi.Consultation(), classe = vue.genre == Vue::Classe;
    const bool pointer = saisir && contexte.utilisateur.Pointe(), corriger = saisir && contexte.utilisateur.Corrige();
    const QString interdit = saisir && !pointer
        ? Traduit("Votre privilège ne permet pas de noter absences et présences : voyez l'administrateur.")
        : QString();

    const auto lignes = [](QStringList textes) {
        textes.removeAll(QString());
        return textes.join('\n');
    };

    const Semaine& semaine = pupitre.emploi.semaine;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{semaine.Jour(colonne), rangee};
            const Cellule& cellule = semaine[place];
            const bool occupee = !cellule.Vide(), heures = occupee && pointer && vue.genre != Vue::Matiere;
            const QString gestes = lignes({
                occupee ? interdit : QString(),
                texte(occupee && classe && pointer, Numerote::Gestes_Absences),
                texte(occupee && classe && saisir && !cellule.RattrapageL, Numerote::Gestes_Rattraper),
                texte(occupee && classe && corriger && cellule.RattrapageL, Numerote::Gestes_Rattrapage),
                texte(occupee && !classe && saisir, Numerote::Gestes_Dans_La_Classe),
                texte(!occupee && classe && saisir, Numerote::Geste_Case_Libre),
                !occupee && (cellule.Presence || cellule.Absence_Globale)
                    ? Traduit("Noté à une séance que l'emploi n'a plus ici : un clic sur l'heure l'efface")
                    : QString(),
            });
            const QString absence = lignes({
                semaine.Marque(place) == Icone::Absence ? Traduit("%1 : %2").arg(Traduit("Absent"), Nommer(Absents(place))) : QString(),
                texte(corriger && (classe || vue.genre == Vue::Salle), Numerote::Geste_Retirer_Absence),
                corriger && vue.genre == Vue::Enseignant
                    ? Traduit("À retirer dans l'emploi de la classe ; effacez d'abord le remplacement, s'il y en a un")
                    : QString(),
            });
            pupitre.grille.Seance_De(place).Conseiller({
                .seance = gestes,
                .debut = texte(heures, Numerote::Geste_Presence),
                .fin = texte(heures, Numerote::Geste_Non_Tenue),
                .absence = absence,
            });
        }
    }
}

// A dialog or menu that has just closed gives the keyboard back a moment later, and that would take the tooltip away.
void ActesPointage::Signaler(const QString& texte) const
{
    constexpr int retour_du_clavier = 250;
    QTimer::singleShot(retour_du_clavier, fenetre, [texte, fenetre = fenetre] { QToolTip::showText(QCursor::pos(), texte, fenetre); });
}

// A question where the click may have been meant for a colleague, or takes somebody's pay.
bool ActesPointage::Peut_Retirer(const QString& question) const
{
    if (contexte.utilisateur.Corrige())
        return question.isEmpty() || Messages::Demander(fenetre, question);
    Signaler(Numerote::Retrait_Interdit);
    return false;
}

QString ActesPointage::Question_Presence(const QStringList& enseignants) const
{
    return Traduit("Retirer la présence de %1 ?").arg(Nommer(enseignants));
}

QString ActesPointage::Nommer(const QStringList& enseignants) const
{
    QStringList noms;
    for (const QString& enseignant : enseignants)
        noms << contexte.noms.Nom_Enseignant(enseignant);
    return noms.join(", ");
}

void ActesPointage::Signaler(Numerote raison, const QString& enseignant) const
{
    Signaler(contexte.textes.Texte(raison).replace("%1", contexte.noms.Nom_Enseignant(enseignant)));
}

std::optional<std::vector<int>> Demander_Part(QWidget* fenetre, const Textes& textes, const Seine& lecon)
{
    const int semaine = lecon.Forme().parties[0].semaine != 0 ? Choisir_Semaine(fenetre, textes) : 1;
    if (semaine == 0)
        return {};
    return Choisir_Groupe(fenetre, textes, Blocs_Tenus(lecon, {}, semaine), true);
}

std::vector<int> ActesPointage::Choisir_Blocs(const Cible& cible, bool classe_entiere) const
{
    return Choisir_Groupe(fenetre, contexte.textes, cible.blocs, classe_entiere).value_or(std::vector<int>());
}

// Of several those that the user ticks. Nothing when he gives up, or ticks nobody where nobody is recorded.
std::optional<QStringList> ActesPointage::Choisir_Enseignants(const QStringList& proposes, const QStringList& notes, bool presents) const
{
    if (proposes.size() < 2)
        return proposes;
    const std::optional<QStringList> choisis = Abs_Ens::Demander(contexte, proposes, notes, presents, fenetre);
    if (!choisis || !choisis->isEmpty() || !notes.isEmpty())
        return choisis;
    Signaler(Numerote::Personne_Coche);
    return {};
}

void ActesPointage::Appeler(const Cible& cible)
{
    QStringList matieres{QString()};   // an older roll may not tell its subject
    for (const int bloc : cible.blocs)
        matieres << cible.seine.Matiere(bloc);
    if (!cible.cellule.RattrapageL && Rouvrir_Appel(cible.place, matieres))
        return;
    const std::vector<int> blocs = Choisir_Blocs(cible);
    if (blocs.empty())
        return;
    SeancePointee ou = cible.ou;
    ou.matiere = cible.seine.Matiere(blocs[0]);
    if (ou.matiere.trimmed().isEmpty())
        return Signaler(Numerote::Part_Sans_Seance);
    const auto banniere
        = Banniere("Lab_Abs", contexte.textes.Texte(Numerote::Banniere_Appel), qRgb(255, 255, 0), pupitre.grille.Seance_De(cible.place));
    EtudiantDialog::Ouvrir(contexte, ou, fenetre, [&](const auto& marquer) { return Enregistrer(cible, marquer); });
}

void ActesPointage::Noter_Retard(const Cible& cible)
{
    QStringList enseignants = cible.seine.Enseignants();
    enseignants.removeDuplicates();
    const auto banniere = Banniere(
        "Lab_Retard", contexte.textes.Texte(Numerote::Banniere_Retard), qRgb(255, 224, 192), pupitre.grille.Seance_De(cible.place));
    RetardDialog::Ouvrir(contexte, cible.ou, enseignants, fenetre, [&](const auto& marquer) { return Enregistrer(cible, marquer); });
}

// Only the week of a class offers it; other classes that attend the session have it noted, too. Who was there is left out of it. Where the
// mark is there, those who are ticked afterwards were absent.
void ActesPointage::Noter_Absence(const Cible& cible)
{
    const bool marquee = pupitre.emploi.semaine.Marque(cible.place) == Icone::Absence;
    const std::vector<int> blocs = marquee ? cible.blocs : Choisir_Blocs(cible, true);
    if (blocs.empty())
        return;
    const QStringList prevus = Enseignants_De(cible.seine, blocs);
    const QStringList proposes = Enseignants_De(Ecrire().Sans_Les_Presents(cible.ou, cible.seine), blocs);
    if (!marquee && proposes.isEmpty() && !prevus.isEmpty())
        return Signaler(Numerote::Deja_Present, prevus[0]);
    const QStringList notes = marquee ? Absents(cible.place) : QStringList();
    QStringList coches = proposes;
    coches.removeIf([&](const QString& nom) { return !Contient(notes, nom); });
    const bool d_autres = coches.size() < notes.size();   // who has left the session, or was there since
    if (marquee && (proposes.size() < 2 || d_autres))
        return Retirer_Absence(cible.place, d_autres || coches != proposes);
    const std::optional<QStringList> absents = Choisir_Enseignants(proposes, coches, false);
    if (!absents || (marquee && absents == coches))
        return;
    bool notee = false;
    const bool enregistree = Enregistrer(cible, [&] {
        if (marquee)
            Oublier_Absences(cible.place, notes);
        if (!marquee || !absents->isEmpty())
            notee = Ecrire().Nvalider_Abscence(
                cible.ou, Restreindre_Seance(cible.seine, blocs, *absents), cible.cellule.RattrapageL, true, Choix_Absence(blocs));
    });
    if (notee)
        Dire_La_Part(cible, *absents);
    else if (enregistree && !marquee)
        Signaler(Numerote::Deja_Present, prevus.value(0));   // at another station meanwhile
}

void ActesPointage::Retirer_Absence(const Position& place, bool demander)
{
    const QStringList absents = Absents(place);
    const QString question
        = absents.isEmpty() ? Traduit("Retirer cette absence ?") : Traduit("Retirer l'absence de %1 ?").arg(Nommer(absents));
    if (Peut_Retirer(demander ? question : QString()))
        Oublier_Absences(place, absents);
}

QStringList ActesPointage::Absents(const Position& place) const
{
    QStringList absents;
    for (const SeanceDeDate& absence : Absences_De_La_Semaine(contexte.base, pupitre.emploi.semaine))
        if (absence.position == place && Est_Montree(vue, pupitre.emploi.semaine, absence))
            absents << Montree(absence.seine, vue).Enseignants();
    absents.removeDuplicates();
    return absents;
}

// Those that the user has seen: another station may have noted more. Classes that were absent with the shown one keep those of their other
// groups.
void ActesPointage::Oublier_Absences(const Position& place, const QStringList& absents) const
{
    const Semaine& semaine = pupitre.emploi.semaine;
    contexte.base.Transaction([&] {
        if (Absents(place) != absents)
            throw Erreur(Dire_Place_Modifiee(Dire_Place(contexte, vue.nom, place)));
        const std::vector<SeanceDeDate> absences = Absences_De_La_Semaine(contexte.base, semaine);
        SeancePointee ou;
        ou.position = place;
        ou.jour = semaine.Date(place);
        ou.tranche = vue.Tranche_Du(place.jour);
        for (const SeanceDeDate& montree : absences) {
            if (montree.position != place || !Est_Montree(vue, semaine, montree))
                continue;
            std::vector<int> montres;   // a room shows its own groups
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                if (Partage::Est_Montre(vue, montree.seine, bloc))
                    montres.push_back(bloc);
            for (const SeanceDeDate& autre : absences)
                if (autre.position == place && Pointages::Vise(autre.seine, montree.seine))
                    Pointages(contexte.base, 0)
                        .Oublier_Absence_Groupes(ou.De(autre.classe), autre.seine,
                            autre == montree ? montres : Pointages::Blocs_Communs(autre.seine, Montree(montree.seine, vue)));
        }
    });
}

// Earlier weeks show the timetable of today: who looks there for a mark may not see that it was made.
bool ActesPointage::Confirmer_Seconde_Presence(const Attendu& lui) const
{
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    for (const SeancePointee& ou : lui.moments) {
        const std::optional<Ligne> presence
            = ou.matiere.isEmpty() ? std::nullopt : Deja_Tenue(contexte.base, *semestre, ou, lui.nom, pupitre.emploi.semaine);
        if (!presence)
            continue;
        const QString present = contexte.noms.Nom_Enseignant(presence->Texte("Nom"));
        return Messages::Demander(fenetre,
            Base::Egaux(presence->Texte("Nom"), lui.nom)
                ? Traduit("%1 est déjà noté présent à cette séance, le %2. Noter aussi cette date ?")
                      .arg(present, Calendrier::Date_Jour(presence->Date("Jour"), contexte.textes.langue))
                : Traduit("%1 a été noté présent à cette séance. Noter aussi %2 ?").arg(present, contexte.noms.Nom_Enseignant(lui.nom)));
    }
    return true;
}

void ActesPointage::Presence(const Cible& cible)
{
    // Anew after the question, which takes its time.
    const auto attendus = [&] { return Attendus(cible, vue, *contexte.semestres.Lire(contexte.base, vue), Ecrire()); };
    QStringList personnes, notes;
    for (const Attendu& lui : attendus()) {
        personnes << lui.nom;
        if (lui.present)
            notes << lui.nom;
    }
    if (personnes.isEmpty())
        return Signaler(Numerote::Sans_Enseignant);
    const bool retirer = personnes.size() == 1 && !notes.isEmpty();
    if (retirer && !cible.cellule.Presence)   // noted at another station meanwhile, or with another class
        return Signaler(Numerote::Deja_Present, personnes[0]);
    if (retirer && !Peut_Retirer(Question_Presence(notes)))
        return;
    const std::optional<QStringList> presents = retirer ? QStringList() : Choisir_Enseignants(personnes, notes, true);
    if (!presents)
        return;

    std::vector<Attendu> changes;
    QString refuse;
    bool non_tenue = false;
    for (const Attendu& lui : attendus()) {
        const bool present = presents->contains(lui.nom);
        if (present == notes.contains(lui.nom))
            continue;
        if (present && lui.absent) {
            refuse = lui.nom;
        } else if (!present || Confirmer_Seconde_Presence(lui)) {
            changes.push_back(lui);
            non_tenue |= present && lui.non_tenue;
        }
    }
    if (non_tenue && !Messages::Demander(fenetre, Traduit("Cette séance est notée comme non tenue. Noter quand même la présence ?")))
        return;
    QApplication::beep();
    QStringList notees;
    const auto noter = [&] {
        for (const Attendu& lui : changes)
            if (Ecrire().Set_Presence(lui.moments, lui.nom, presents->contains(lui.nom)))
                notees << lui.nom;
    };
    if (!changes.empty() && Enregistrer(cible, noter) && !notees.isEmpty()) {
        Dire_La_Part(cible, notees);
        if (!cible.cellule.RattrapageL)
            Dire_Conge(cible);
    }
    if (!refuse.isEmpty())   // in place of what was noted: that shows by its mark
        Signaler(Numerote::Deja_Absent, refuse);
}

// The cell shows both weeks, and all groups. `collegues`: nobody has ticked these teachers, one click was for all of them.
void ActesPointage::Dire_La_Part(const Cible& cible, const QStringList& enseignants, bool collegues) const
{
    if (cible.seine.Forme().parties[0].semaine == 0 && !collegues)
        return;
    QStringList notes;
    for (const int bloc : cible.blocs)
        if (std::ranges::any_of(cible.seine.Lire_Bloc(bloc).enseignants, [&](const QString& nom) { return Contient(enseignants, nom); }))
            notes << contexte.noms.Traduire_Nom(cible.seine.Matiere(bloc), Noms::Matiere);
    notes.removeDuplicates();
    notes << (enseignants.isEmpty() ? contexte.noms.Traduire_Nom(cible.ou.matiere, Noms::Matiere) : Nommer(enseignants));
    Signaler(Traduit("Noté : %1").arg(notes.join(", ")));
}

// Make-up sessions are paid on holidays, too.
void ActesPointage::Dire_Conge(const Cible& cible)
{
    const Semaine& semaine = pupitre.emploi.semaine;
    if (semaine.feries[size_t(semaine.Colonne(cible.place.jour))].isEmpty() || conges_dits.contains(cible.ou.jour))
        return;
    conges_dits << cible.ou.jour;
    Messages::Dire(fenetre,
        Traduit("Le %1 est un congé : les présences notées ce jour-là ne sont pas payées.")
            .arg(Calendrier::Date_Longue(cible.ou.jour, contexte.textes.langue)));
}

void ActesPointage::Absence_Globale(const Cible& cible)
{
    Pointages pointages = Ecrire();
    Pointages::Vides vides;
    std::vector<std::pair<SeancePointee, Seine>> copies;   // of their groups, as lists tell them
    for (const Cible& une : cible.Separer(vue)) {
        const std::vector<int> blocs = Choisir_Blocs(une);
        if (blocs.empty())
            return;
        const SalleVide vide = Salle_Absente(une.seine, vue, blocs[0]);
        if (vide.salle.isEmpty())
            continue;
        vides.emplace_back(une.ou, vide);
        for (const SeanceDeDate& seance : une.seances)
            if (const Seine copie = vide.Part_De(De_La_Semaine(seance.seine, cible.semaine)); Pointages::Blocs_Absents(copie) != 0)
                copies.emplace_back(une.ou.De(seance.classe), copie);
    }
    QApplication::beep();
    if (vides.empty())
        return Signaler(Numerote::Sans_Salle);

    QStringList enseignants, presents;   // these would not be paid
    for (const auto& [ou, vide] : vides)
        for (const QString& nom : vide.enseignants) {
            if (!nom.isEmpty() && !Contient(enseignants, nom))
                enseignants << nom;
            if (!nom.isEmpty() && !Contient(presents, nom) && pointages.Presence_Existe(nom, ou))
                presents << nom;
        }
    const bool retirer = cible.cellule.Absence_Globale
        && std::ranges::any_of(vides, [&](const auto& vide) { return pointages.Absence_Globale_Existe(vide.first, vide.second); });
    if (retirer && !Peut_Retirer(enseignants.size() > 1 ? Traduit(non_tenue) : QString()))
        return;
    if (!retirer && !presents.isEmpty()
        && !Messages::Demander(
            fenetre, Traduit("Noté présent à cette séance : %1. La noter quand même comme non tenue ?").arg(Nommer(presents))))
        return;
    const bool enregistree = Enregistrer(cible, [&] {
        pointages.Set_Absence_Globale(vides, !retirer);
        for (const auto& [ou, copie] : copies)
            pointages.Nvalider_Abscence(
                ou, copie, cible.cellule.RattrapageL, !retirer, Pointages::Blocs_Absents(copie), Pointages::AbsenceGlobale);
    });
    if (enregistree && !retirer)
        Dire_La_Part(cible, enseignants, enseignants.size() > 1);
}
