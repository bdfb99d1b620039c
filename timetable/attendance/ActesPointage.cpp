#include "timetable/attendance/ActesPointage.h"

#include "common/run/Numerotes.h"
#include "common/school/Calendrier.h"
#include "common/school/Repertoire.h"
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
constexpr Numerote groupes[] = {Numerote::Groupe_1, Numerote::Groupe_2, Numerote::Groupe_3};

// The entry that was chosen at the pointer, −1 for none.
int Choisir(QWidget* fenetre, const QStringList& entrees)
{
    QMenu menu(fenetre);
    for (const QString& entree : entrees)
        menu.addAction(entree);
    return int(menu.actions().indexOf(menu.exec(QCursor::pos())));
}

QStringList Nommes(const PartAbsente::Enseignants& places)
{
    QStringList noms(places.begin(), places.end());
    noms.removeAll(QString());
    return noms;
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

    // Marks are stored at once, so the make-up session that they are about can't wait: "Annuler" would leave them without it.
    Semaine& semaine = pupitre.emploi.semaine;
    if (std::ranges::any_of(semaine.a_ecrire, [&](const auto& attente) { return attente.first.position == place; }) && !valider())
        return;

    const Empreinte lue = contexte.base.Marque(tables_seances);
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    const Constats constats = Constats::Lire(contexte.base, semaine);
    const bool perime = pupitre.emploi.Perime();
    if (perime || constats.Perimee(*semestre, vue, semaine, place)) {   // somebody else would get the mark
        Messages::Dire(fenetre,
            perime ? Traduit("Un autre poste a changé les périodes ou les horaires.")
                   : Dire_Place_Modifiee(Dire_Place(contexte, vue.nom, place)));
        emit pupitre.Afficher_Emploi();
        return;
    }
    const std::vector<SeanceDeDate> seances = constats.Seances_De(*semestre, vue, semaine, place);
    try {
        if (demande == Seance::Absence_Enseignants && semaine.Marque(place) == Icone::Absence) {
            Retirer_Absence(place, constats);
        } else if (!seances.empty()) {
            const Cellule& cellule = semaine[place];
            const Seine seine = Reunir(seances, vue);
            const QDate jour = semaine.Date(place);
            const bool parties = vue.genre == Vue::Enseignant && seances[0].position == place && demande != Seance::Absence_Enseignants;
            if (vue.du_jour[size_t(place.jour)] == 0
                && !Messages::Demander(fenetre,
                    Traduit("Le %1 n'est dans aucun semestre. Continuer ?").arg(Calendrier::Date_Longue(jour, contexte.textes.langue))))
                return;
            const SeancePointee ou{.classe = seances[0].classe,
                .matiere = seine.Matiere(),
                .position = seances[0].position,
                .jour = jour,
                .horaire = cellule.Horaire(),
                .tranche = vue.Tranche_Du(place.jour),
                .rangees = constats.Rangees(*semestre, seances),
                .partant = parties ? vue.nom : QString()};
            (this->*actes.at(demande))({place, cellule, seances, seine, ou, pupitre.emploi.Alternance(jour), lue});
        } else if (demande == Seance::Presence && constats.A_Change(constats.presences, *semestre, vue, place)) {
            Retirer("Présence", constats.presences, place);
        } else if (demande == Seance::Absence_Globale && constats.A_Change(constats.absences_globales, *semestre, vue, place)) {
            Retirer("AbsenceG", constats.absences_globales, place);
        } else if (demande == Seance::Absence_Etudiants) {
            Rouvrir_Appel(place);
        }
    } catch (const Erreur& erreur) {
        Messages::Avertir(fenetre, erreur.Texte(), Traduit("Erreurs dans les Données"));
    }

    if (!pupitre.Changed()) {
        emit pupitre.Afficher_Emploi();
        return;
    }
    // A make-up session waits for "Valider": the cells stay, and only their marks are read again.
    Constats::Lire(contexte.base, semaine).Marquer(*semestre, vue, semaine);
    emit pupitre.Montrer_Semaine();
}

void ActesPointage::Verifier(const Cible& cible) const
{
    if (contexte.base.Marque(tables_seances) == cible.lue)
        return;
    const Semaine& semaine = pupitre.emploi.semaine;
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    const Constats constats = Constats::Lire(contexte.base, semaine);
    if (pupitre.emploi.Perime() || constats.Perimee(*semestre, vue, semaine, cible.place)
        || constats.Seances_De(*semestre, vue, semaine, cible.place) != cible.seances)
        throw Erreur(Dire_Place_Modifiee(Dire_Place(contexte, cible.ou.classe, cible.ou.position)));
}

// Of the shown teacher, at a session that he no longer has here.
void ActesPointage::Retirer(const QString& table, const Constats::Marques& marques, const Position& place)
{
    if (!contexte.utilisateur.Corrige())
        return Signaler(Numerote::Retrait_Interdit);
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
        EtudiantDialog::Ouvrir(
            contexte, {vue.nom, appel.Texte("Matière"), place, jour, Creneau::Entre(debut, fin), vue.Tranche_Du(place.jour)}, fenetre);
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

    const Semaine& semaine = pupitre.emploi.semaine;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee) {
            const Position place{semaine.Jour(colonne), rangee};
            const Cellule& cellule = semaine[place];
            const bool occupee = !cellule.Vide(), heures = occupee && pointer && vue.genre != Vue::Matiere;
            QStringList gestes{
                occupee ? interdit : QString(),
                texte(occupee && classe && pointer, Numerote::Gestes_Absences),
                texte(occupee && classe && saisir && !cellule.RattrapageL, Numerote::Gestes_Rattraper),
                texte(occupee && classe && corriger && cellule.RattrapageL, Numerote::Gestes_Rattrapage),
                texte(occupee && !classe && saisir, Numerote::Gestes_Dans_La_Classe),
                texte(!occupee && classe && saisir, Numerote::Geste_Case_Libre),
                !occupee && (cellule.Presence || cellule.Absence_Globale)
                    ? Traduit("Noté à une séance que l'emploi n'a plus ici : un clic sur l'heure l'efface")
                    : QString(),
            };
            gestes.removeAll(QString());
            pupitre.grille.Seance_De(place).Conseiller({
                .seance = gestes.join('\n'),
                .debut = texte(heures, Numerote::Geste_Presence),
                .fin = texte(heures, Numerote::Geste_Non_Tenue),
                .absence = texte(corriger && (classe || vue.genre == Vue::Salle), Numerote::Geste_Retirer_Absence),
            });
        }
    }
}

// A dialog that has just closed gives the keyboard back a moment later, and that would take the tooltip away.
void ActesPointage::Signaler(const QString& texte) const
{
    constexpr int retour_du_clavier = 250;
    const auto dire = [texte, fenetre = fenetre] { QToolTip::showText(QCursor::pos(), texte, fenetre); };
    fenetre->isActiveWindow() ? dire() : QTimer::singleShot(retour_du_clavier, fenetre, dire);
}

void ActesPointage::Signaler(Numerote raison, const QString& enseignant) const
{
    Signaler(contexte.textes.Texte(raison).replace("%1", contexte.noms.Nom_Enseignant(enseignant)));
}

std::optional<PartAbsente> Demander_Part(
    QWidget* fenetre, const Textes& textes, const Seine& seance, const QuestionsPart& questions, bool classe_entiere)
{
    int semaine = 1, groupe = -1;
    if (questions.semaine)
        semaine = 1 + Choisir(fenetre, {textes.Texte(Numerote::Semaines_Impaires), textes.Texte(Numerote::Semaines_Paires)});
    if (semaine == 0)
        return {};
    if (questions.groupe) {
        QStringList entrees;
        if (classe_entiere)
            entrees << textes.Texte(Numerote::Toute_La_Classe);
        const FormeSemaine& forme = seance.Forme();
        for (int g = 0; g < forme.parties[size_t(forme.nombre - 1)].groupe; ++g)   // the last part is the last group's
            entrees << textes.Texte(groupes[g]);
        const int choix = Choisir(fenetre, entrees);
        if (choix < 0)
            return {};
        groupe = classe_entiere ? choix : choix + 1;
    }
    return Part_Choisie(semaine, groupe);
}

std::optional<PartAbsente> ActesPointage::Choisir_Part(const Cible& cible, const QuestionsPart& questions, bool classe_entiere) const
{
    const std::optional<PartAbsente> sienne = Part_Concernee(cible.seine, vue, cible.semaine);
    return sienne ? sienne : Demander_Part(fenetre, contexte.textes, cible.seine, questions, classe_entiere);
}

void ActesPointage::Appeler(const Cible& cible)
{
    QStringList matieres;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        matieres << cible.seine.Matiere(bloc);
    if (!cible.cellule.RattrapageL && Rouvrir_Appel(cible.place, matieres))
        return;
    const std::optional<PartAbsente> part = Choisir_Part(cible, QuestionsPart::Presence(cible.seine));
    if (!part)
        return;
    SeancePointee ou = cible.ou;
    ou.matiere = Matiere_Choisie(cible.seine, *part);
    if (ou.matiere.trimmed().isEmpty())
        return Signaler(Numerote::Part_Sans_Seance);
    const auto banniere
        = Banniere("Lab_Abs", contexte.textes.Texte(Numerote::Banniere_Appel), qRgb(255, 255, 0), pupitre.grille.Seance_De(cible.place));
    EtudiantDialog::Ouvrir(contexte, ou, fenetre, [&] { Verifier(cible); });
}

void ActesPointage::Noter_Retard(const Cible& cible)
{
    QStringList enseignants = cible.seine.Enseignants();
    enseignants.removeDuplicates();
    const auto banniere = Banniere(
        "Lab_Retard", contexte.textes.Texte(Numerote::Banniere_Retard), qRgb(255, 224, 192), pupitre.grille.Seance_De(cible.place));
    RetardDialog::Ouvrir(contexte, cible.ou, enseignants, fenetre, [&] { Verifier(cible); });
}

// The presence of the first teacher bars the mark. A colleague who was there is only left out of it.
void ActesPointage::Noter_Absence(const Cible& cible)
{
    Pointages pointages = Ecrire();
    if (const QString& premier = cible.seine.Enseignant(); !premier.isEmpty() && pointages.Presence_Existe(premier, cible.ou))
        return Signaler(Numerote::Deja_Present, premier);

    const QuestionsPart questions = QuestionsPart::Absence(cible.seine);
    const std::optional<PartAbsente> part = Choisir_Part(cible, questions, true);
    if (!part)
        return;
    const PartAbsente::Enseignants proposes = part->Proposer(pointages.Sans_Les_Presents(cible.ou, cible.seine));
    std::optional<PartAbsente::Enseignants> absents;
    if (Nommes(proposes).size() > 1) {
        absents = Abs_Ens::Demander(contexte, proposes, false, QCursor::pos(), fenetre);
        if (!absents)
            return;
        if (Nommes(*absents).isEmpty())   // such a record would be nobody's absence
            return Signaler(Numerote::Personne_Coche);
    }
    const auto restreindre
        = [&](const Seine& seance) { return questions.groupe || absents ? Restreindre_Seance(seance, *part, absents) : seance; };
    const Seine absente = restreindre(cible.seine);

    bool notee = false;
    contexte.base.Transaction([&] {
        Verifier(cible);
        for (const Cible& une : cible.Separer(vue))
            for (const SeanceDeDate& seance : une.seances)
                notee |= pointages.Nvalider_Abscence(
                    une.ou.De(seance.classe), restreindre(une.seine), cible.cellule.RattrapageL, true, part->Choix_Abs);
    });
    if (!notee)
        Signaler(absente.Enseignants().isEmpty() ? Numerote::Part_Sans_Seance : Numerote::Deja_Present, absente.Enseignants().value(0));
}

// The click may have been meant for a colleague who is absent, too: it tells whose absence has gone. Classes that were absent with the
// shown one keep those of their other groups.
void ActesPointage::Retirer_Absence(const Position& place, const Constats& constats)
{
    if (!contexte.utilisateur.Corrige())
        return Signaler(Numerote::Retrait_Interdit);
    const Semaine& semaine = pupitre.emploi.semaine;
    const QStringList classes = Classes_Absentes(constats.absences, vue, place);
    QStringList retires;
    contexte.base.Transaction([&] {
        for (const SeanceDeDate& absence : constats.absences) {
            if (absence.position != place || !Concerne(vue, absence)
                || (Remplace(vue, semaine[place]) && !Pointages::Vise(absence.seine, semaine[place].seine)))
                continue;
            Ecrire().Oublier_Absences({{}, {}, place, semaine.Date(place), {}}, classes, {Pointages::Abscence}, absence.seine);
            for (const QString& enseignant : absence.seine.Enseignants())
                retires << contexte.noms.Nom_Enseignant(enseignant);
        }
    });
    retires.removeDuplicates();
    if (!retires.isEmpty())
        Signaler(Traduit("Absence retirée : %1").arg(retires.join(", ")));
}

std::vector<ActesPointage::Cible> ActesPointage::Cible::Separer(const Vue& vue) const
{
    std::vector<Cible> separees;
    for (const SeanceDeDate& seance : seances) {
        const Creneau horaire = seance.seine.Horaire().value_or(ou.horaire);
        auto sienne = std::ranges::find(separees, horaire, [](const Cible& autre) { return autre.ou.horaire; });
        if (sienne == separees.end()) {
            sienne = separees.insert(sienne, *this);
            sienne->seances.clear();
            sienne->ou.classe = seance.classe;
            sienne->ou.horaire = horaire;
        }
        sienne->seances.push_back(seance);
        sienne->seine = Reunir(sienne->seances, vue);
    }
    return separees;
}

// Earlier weeks show the timetable of today: who looks there for a mark may not see that it was made.
bool ActesPointage::Confirmer_Seconde_Presence(
    const Pointages& pointages, const Semestre& semestre, const QString& personne, const Pointages::Moments& moments) const
{
    for (const SeancePointee& ou : moments) {
        if (ou.matiere.isEmpty() || pointages.Presence_Existe(personne, ou))
            continue;
        const std::optional<Ligne> presence = Deja_Tenue(contexte.base, semestre, ou, personne, pupitre.emploi.semaine);
        if (!presence)
            continue;
        const QString present = contexte.noms.Nom_Enseignant(presence->Texte("Nom"));
        return Messages::Demander(fenetre,
            Base::Egaux(presence->Texte("Nom"), personne)
                ? Traduit("%1 est déjà noté présent à cette séance, le %2. Noter aussi cette date ?")
                      .arg(present, Calendrier::Date_Jour(presence->Date("Jour"), contexte.textes.langue))
                : Traduit("%1 a été noté présent à cette séance. Noter aussi %2 ?").arg(present, contexte.noms.Nom_Enseignant(personne)));
    }
    return true;
}

void ActesPointage::Presence(const Cible& cible)
{
    const std::optional<PartAbsente> part = Choisir_Part(cible, QuestionsPart::Presence(cible.seine));
    if (!part)
        return;
    QStringList personnes{Personne_Presente(cible.seine, vue, *part)};
    if (const auto proposes = part->Proposer(cible.seine); Nommes(proposes).size() > 1) {
        const auto presents = Abs_Ens::Demander(contexte, proposes, true, QCursor::pos(), fenetre);
        if (!presents)
            return;
        personnes = Nommes(*presents);
        if (personnes.isEmpty())
            return Signaler(Numerote::Personne_Coche);
    }
    if (personnes[0].isEmpty())
        return Signaler(Numerote::Sans_Enseignant);

    Pointages pointages = Ecrire().Retirant(cible.cellule.Presence);
    for (const QString& personne : personnes) {
        const bool present = pointages.Presence_Existe(personne, cible.ou);
        if (present && !contexte.utilisateur.Corrige())
            Signaler(Numerote::Retrait_Interdit);
        else if (!present && pointages.Enseignant_Absent(personne, cible.ou))
            Signaler(Numerote::Deja_Absent, personne);
    }
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, vue);
    std::vector<std::pair<QString, Pointages::Moments>> presents;
    for (const QString& personne : personnes) {
        Pointages::Moments moments;
        for (const Cible& une : cible.Separer(vue)) {
            if (!une.seine.Nomme_Enseignant(personne))
                continue;
            moments.push_back(une.ou);
            if (cible.cellule.RattrapageL)
                moments.back().matiere.clear();   // a make-up session is stored for its date
            else
                moments.back() = Seance_Donnee(une.ou, *semestre, personne, cible.semaine);
        }
        if (Confirmer_Seconde_Presence(pointages, *semestre, personne, moments))
            presents.emplace_back(personne, moments);
    }
    bool notee = false;
    contexte.base.Transaction([&] {
        Verifier(cible);
        for (const auto& [personne, moments] : presents)
            notee |= pointages.Set_Presence(moments, personne);
    });
    QApplication::beep();
    if (notee && !cible.cellule.RattrapageL)
        Dire_Conge(cible);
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
    std::vector<std::pair<SeancePointee, SalleVide>> vides;
    for (const Cible& une : cible.Separer(vue)) {
        const std::optional<PartAbsente> part = Choisir_Part(une, QuestionsPart::Presence(une.seine));
        if (!part)
            return;
        if (const SalleVide vide = Salle_Absente(une.seine, vue, *part); !vide.salle.isEmpty())
            vides.emplace_back(une.ou, vide);
    }
    QApplication::beep();
    if (vides.empty())
        return Signaler(Numerote::Sans_Salle);

    Pointages pointages = Ecrire().Retirant(cible.cellule.Absence_Globale);
    const auto notee_deja = [&](const auto& vide) { return pointages.Absence_Globale_Salle_Existe(vide.second.salle, vide.first); };
    if (!contexte.utilisateur.Corrige() && std::ranges::any_of(vides, notee_deja))
        return Signaler(Numerote::Retrait_Interdit);
    contexte.base.Transaction([&] {
        Verifier(cible);
        const bool notee = pointages.Set_Absence_Globale(vides);
        for (const SeanceDeDate& seance : cible.seances)
            if (std::ranges::any_of(vides, [&](const auto& vide) { return seance.seine.Nomme_Salle(vide.second.salle); }))
                pointages.Nvalider_Abscence(
                    cible.ou.De(seance.classe), seance.seine, cible.cellule.RattrapageL, notee, 1, Pointages::AbsenceGlobale);
    });
}
