#include "timetable/window/Emploi2.h"

#include "common/run/Cles.h"
#include "common/run/Numerotes.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "controls/windows/Traduction.h"
#include "controls/windows/XDate.h"
#include "platform/Traduction.h"
#include "skin/Habillage.h"
#include "timetable/assignment/PanneauAffectation.h"
#include "timetable/attendance/ActesPointage.h"
#include "timetable/exams/PanneauExamens.h"
#include "timetable/loads/ActesCharges.h"
#include "timetable/printing/Impression.h"
#include "timetable/proposals/ActesPropositions.h"
#include "timetable/reports/ActesNotes.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/reports/Statistiques.h"
#include "timetable/verification/ActesVerification.h"
#include "timetable/styles/ActesCouleurs.h"
#include "timetable/window/ActesSeances.h"
#include "controls/week/BarreEmploi.h"
#include "timetable/window/Disposition.h"
#include "timetable/window/Frm_Img_Ens.h"
#include "timetable/window/Frm_Selection.h"
#include "timetable/window/PanneauAffichage.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/week/TitreEmploi.h"
#include "timetable/window/TouchesAffichage.h"

#include <QApplication>
#include <QCloseEvent>
#include <QElapsedTimer>
#include <QGridLayout>
#include <QKeyEvent>
#include <QScreen>
#include <QTimer>
#include <QWindow>

namespace
{
constexpr int hauteur_titre = 28;   // of a window's own title bar
constexpr int bord_barre = 10;
constexpr int hauteur_titres = 54;   // three lines, clear of the day names

enum Colonne { A_Gauche, Milieu, A_Droite };
enum Rangee { Filet, Corps, Bande, Barre };
}

Emploi2::Emploi2(Contexte& contexte, bool rattrapages) : contexte(contexte), pupitre(contexte, rattrapages, *this)
{
    setObjectName("Emploi2");
    if (affichage.Taille_Fonte == 0)
        affichage.Taille_Fonte = 8;
    affichage.Semaines_Superposees = !contexte.etablissement.Est_Superieur();
    if (rattrapages && !contexte.skins.Skin_Actif)
        Apparence::Fond_Gris(this, true);
    emploi.grille.Mode_Horizontal = affichage.Mode_Horizontal;
    pupitre.style.Rendre_Style(contexte.reglages.Lire(Cles::Styles));
    Construire();
    Ouvrir_Pieces();
    Habillage::Habiller_Emploi(this, contexte, pupitre.style.Fichier_Skin(), rattrapages);
    Placer_Fenetre();
    Strings::Traduire_Feuille(contexte, this);
    Relier_Pupitre();
    Relier_Choix();
    Relier_Affichage();
    Lier_Touches();

    vues->Montrer(affichage);
    titre->Montrer_Dates(affichage.Visibilite_Dates);
    barre->Montrer_Types(emploi.vues.Types().Traduits());
    choix->Remplir_Tranches(emploi.Tranches());
    emploi.Choisir_Tranche(emploi.Rang_De(affichage.Tranche));
    if (rattrapages)
        emploi.Choisir_Semaine(QDate::currentDate());
    Montrer_Periode();
    const bool enseignant = !Listes::Completes(contexte) && !contexte.utilisateur.Est_Etudiant();
    Choisir(enseignant ? Vue::Enseignant : Vue::Classe);
    couleurs->Reprendre_Theme();
    if (emploi.vue.Mode_Rattrapage)   // its keys act on the chosen session
        grille->Choisir(Position{emploi.semaine.Jour(0), 1});
    Au_Retour(this, [this] { Rafraichir(); });
    Au_Retour_D_Un_Programme(this, [this] {
        if (emploi.vue.Mode_Rattrapage)   // the click that brings it back may be a mark: it must find what was seen
            return;
        const bool a_garder = Changed() || emploi.Occupation || emploi.vue.Chk_Dido;   // edits, counts or proposals
        if (emploi.semaine.Lue && !a_garder && this->contexte.base.Marque({}) != lue)
            pupitre.Relire();
    });
    A_Chaque_Activation(this, [this] { Passer_La_Semaine(); });
    new Attente(this,
        {.present = [this] { return Changed(); },
            .enregistrer = [this] { return actes->Valider(true); },
            .abandonner = [this] { actes->Annuler(); },
            .question = contexte.textes.Texte(Numerote::Enregistrer_Modifications),
            .titre = contexte.textes.Texte(Numerote::Titre_Enregistrer)});
}

Emploi2::~Emploi2() = default;

void Emploi2::Construire()
{
    for (QWidget* section : choix->Sections())
        panneau->Ajouter(section, PanneauCommandes::Choix);
    panneau->Ajouter(grille->Place_Flottante(), PanneauCommandes::Milieu);
    panneau->Ajouter(vues, PanneauCommandes::Bas);
    filet_verrou = new QWidget;
    filet_verrou->setFixedHeight(3);
    filet_verrou->setAutoFillBackground(true);

    // The grid stands where the plan says in every language; what lies around it is mirrored part by part.
    const Qt::LayoutDirection sens = contexte.textes.Mode_Arabe() ? Qt::RightToLeft : Qt::LeftToRight;
    setLayoutDirection(Qt::LeftToRight);
    for (QWidget* partie : std::initializer_list<QWidget*>{titre, panneau, barre})
        partie->setLayoutDirection(sens);

    auto* milieu = new QVBoxLayout;
    milieu->setSpacing(0);
    milieu->addWidget(titre);
    milieu->addWidget(grille, 1);
    parties = new QGridLayout(this);
    parties->setContentsMargins(0, 0, 0, 0);
    parties->setSpacing(0);
    parties->addWidget(filet_verrou, Filet, A_Gauche, 1, 3);
    parties->addLayout(milieu, Corps, Milieu);
    parties->addWidget(panneau, Corps, A_Droite);   // Tab comes to it before the bar
    parties->addWidget(barre, Barre, A_Gauche, 1, 3);
    parties->setColumnStretch(Milieu, 1);
    parties->setRowStretch(Corps, 1);
}

// Each room places its own controls and binds its own keys; they are translated and dressed with the window's.
void Emploi2::Ouvrir_Pieces()
{
    Lier_Touches_Affichage(pupitre);
    actes = std::make_unique<ActesSeances>(pupitre);
    // A window that has stayed in front is not activated on Monday: its first mark turns the week. One that a click brings back
    // may get the mark before it is active, and turns the week by itself.
    pointage = std::make_unique<ActesPointage>(
        pupitre, [this] { return isActiveWindow() && Passer_La_Semaine(); }, [this] { return actes->Valider(); });
    propositions = std::make_unique<ActesPropositions>(pupitre);
    statistiques = std::make_unique<Statistiques>(pupitre);
    verification = std::make_unique<ActesVerification>(pupitre);
    affectation = std::make_unique<PanneauAffectation>(pupitre);
    examens = std::make_unique<PanneauExamens>(pupitre);
    impression = std::make_unique<Impression>(pupitre);
    couleurs = std::make_unique<ActesCouleurs>(pupitre);
    notes = std::make_unique<ActesNotes>(pupitre, [this] {
        return ActesNotes::Destination{impression->En_Fichier(), impression->Avec_Mail()};
    });
    charges = std::make_unique<ActesCharges>(pupitre, [this] { return impression->En_Fichier(); });
    impression->charges = [this](const QString& enseignant, int tranche) { return charges->Charge_Imprimee(enseignant, tranche); };
    impression->manques = [this](const QStringList& enseignants) { return charges->Manques(enseignants); };
}

void Emploi2::Relier_Pupitre()
{
    Relier(&pupitre, &Pupitre::Montrer_Semaine, this, [this] { Montrer_Semaine(); });
    Relier(&pupitre, &Pupitre::Afficher_Emploi, this, [this] { Afficher_Emploi(); });
    Relier(&pupitre, &Pupitre::Raf_Seances, this, [this] {
        Lire([this] { Afficher_Emploi(); });
        Redessiner_Enseignant();
    });
    Relier(&pupitre, &Pupitre::Raf_Memoire, this, [this] { Raf_Memoire(); });
    Relier(&pupitre, &Pupitre::Choisir, this, [this](Vue::Genre genre, const QString& nom) { Choisir(genre, nom); });
    Relier(&pupitre, &Pupitre::Choisir_Examens, this, [this](int Semn, bool OpResp) { Choisir_Examens(Semn, OpResp); });
    Relier(&pupitre, &Pupitre::Disposer, this, [this] {
        vues->Montrer(affichage);
        Disposer();
    });
    Relier(&pupitre, &Pupitre::Montrer_Emp_Ens, this, [this](const QString& enseignant) { Montrer_Emp_Ens(enseignant); });
    Relier(&pupitre, &Pupitre::Verrou_Change, this, [this](bool verrou) { Verrouiller(verrou); });
    Relier(&pupitre, &Pupitre::Rendre_Style, this, [this] { Rendre_Style(); });
    connect(&pupitre, &Pupitre::Fond_Change, this, &Emploi2::Fond_Change);
    connect(&pupitre, &Pupitre::Enregistre, this, &Emploi2::Enregistre);
}

void Emploi2::Lier_Touches()
{
    pupitre.clavier.Lier_Toujours(Qt::Key_F1, [this](auto) {
        if (Listes::Completes(contexte))
            emit Aide_Demandee();
    });
}

void Emploi2::Relier_Choix()
{
    Relier(choix, &PanneauChoix::Genre_Choisi, this, [this](Vue::Genre genre) {
        Choisir(genre);
        if (genre != Vue::Matiere && QApplication::keyboardModifiers() == Qt::ShiftModifier)
            couleurs->Choisir_Couleur(size_t(genre));
    });
    Relier(choix, &PanneauChoix::Nom_Choisi, this, [this](const QString& nom) { Choisir_Nom(nom); });
    Relier(choix, &PanneauChoix::Noms_Demandes, this, [this] {
        Remplir_Noms(emploi.vue.nom);
        choix->Montrer_Nom(emploi.vue.nom);   // none where it was deleted: the window still shows it
    });
    Relier(choix, &PanneauChoix::Tranche_Choisie, this, [this](int rang) { Choisir_Tranche(rang); });
    Relier(choix, &PanneauChoix::Filtre_Change, this, [this] {
        if (Listes::Completes(contexte) && emploi.vue.genre != Vue::Matiere)
            Choisir(emploi.vue.genre);
    });
    Relier(choix, &PanneauChoix::Souhaits, this, [this](bool comptent) {
        // What the entry dialog changed is known already, and must not make the proposals anew.
        if (std::exchange(pupitre.conflits.RefEns, comptent) != comptent && emploi.vue.Chk_Dido)
            Afficher_Emploi();
    });
    Relier(choix, &PanneauChoix::Noms_Restreints, this, [this](const QStringList& noms) { Restreindre_Noms(noms); });
    Relier(choix, &PanneauChoix::Selection_Demandee, this, [this] { Selectionner_Enseignants(); });
    Relier(titre, &TitreEmploi::Semaine_Demandee, this, [this](const QDate& date, const QPoint& ecran) {
        if (Changed() || emploi.vue.Mode_Examen())
            return;
        XDate semaine(contexte, date, this);
        Apparence::Placer(&semaine, ecran + QPoint(-semaine.sizeHint().width() / 2, hauteur_titre));
        if (semaine.exec() == QDialog::Accepted)
            Choisir_Semaine(semaine.Date_Semaine());
    });
    Relier(choix, &PanneauChoix::Semaine_Demandee, this,
        [this](int pas) { Choisir_Semaine(pas == 0 ? QDate::currentDate() : emploi.Date_Semaine().addDays(7 * pas)); });
}

void Emploi2::Relier_Affichage()
{
    Relier(panneau, &PanneauCommandes::Detache, this, [this] { parties->removeWidget(panneau); });
    Relier(vues, &PanneauAffichage::Change, this, [this] {
        const bool vides = affichage.Montrer_Vide;
        vues->Lire(affichage);
        if (vides != affichage.Montrer_Vide)
            grille->Oublier();
        Disposer();
        Changed() ? Montrer_Semaine() : Afficher_Emploi();
    });
    Relier(vues, &PanneauAffichage::Refus_Change, this, [this] {
        affichage.Mode_Refus = !affichage.Mode_Refus;
        Afficher_Emploi();
    });
    Relier(titre, &TitreEmploi::Dates_Pressees, this, [this] {
        affichage.Visibilite_Dates = !affichage.Visibilite_Dates;
        titre->Montrer_Dates(affichage.Visibilite_Dates);
    });
    Relier(grille, &GrilleSemaine::Horaire_Suivant, this, [this] { Horaire_Suivant(); });
    Relier(
        grille, &GrilleSemaine::Heure_Pressee, this, [this](int rangee, Qt::KeyboardModifiers touches) { Heure_Pressee(rangee, touches); });
}

// By grade, status and types of session. When nobody is found, the shown teacher stays.
void Emploi2::Selectionner_Enseignants()
{
    FiltreEnseignants depart;
    depart.tranche = emploi.vue.tranche;
    depart.departement = choix->Filtre().departement;
    depart.neutres = choix->Filtre().neutres;
    Frm_Selection selection(contexte, depart, this);
    if (!contexte.textes.Mode_Arabe())
        Apparence::Placer(&selection, panneau->mapToGlobal(QPoint(-selection.sizeHint().width(), 0)));
    if (selection.exec() != QDialog::Accepted)
        return;
    Restreindre_Noms(selection.Enseignants().isEmpty() ? QStringList(choix->Nom()) : selection.Enseignants());
    choix->Montrer_Trouves(selection.Enseignants().size());
}

// As large as the screen, until the main window gives it its place below the bar.
void Emploi2::Placer_Fenetre()
{
    const bool sans_titre = windowFlags() & Qt::FramelessWindowHint;
    resize(screen()->availableSize() - QSize(0, sans_titre ? 0 : hauteur_titre));
    Disposer_Panneau();
}

// The panel stands beside the grid; under it while the window is maximised.
void Emploi2::Disposer_Panneau()
{
    const bool bas = isMaximized(), gauche = affichage.Mode_Horizontal && contexte.textes.Mode_Arabe();
    parties->removeWidget(panneau);
    choix->Disposer(bas);
    vues->Disposer(bas);
    if (bas) {
        panneau->Disposer_Panneau_Bas();
        parties->addWidget(panneau, Bande, A_Gauche, 1, 3);
    } else {
        panneau->Disposer_Panneau_Droite(gauche);
        parties->addWidget(panneau, Corps, gauche ? A_Gauche : A_Droite);
    }
    Disposer();
}

Disposition Emploi2::Disposer_Vue(const Vue& vue)
{
    const int cadre = width() - contentsRect().width();   // a skin's borders
    return ::Disposer_Vue(contexte, affichage, pupitre.style, emploi, vue, screen()->size(), cadre, isMaximized());
}

void Emploi2::Disposer()
{
    emploi.grille.Espace_Fixe = affichage.Espace_Fixe;
    const Disposition disposition = Disposer_Vue(emploi.vue);
    grille->Disposer(disposition);
    titre->Regler_Police(affichage.Police());
    titre->Aligner(grille->Bords().first, grille->Bords().second);
    const bool arabe = contexte.textes.Mode_Arabe(), panneau_a_droite = !isMaximized() && !(arabe && affichage.Mode_Horizontal);
    barre->Aligner(!arabe ? grille->Bords().first : panneau_a_droite ? PanneauCommandes::largeur : bord_barre);
    titre->setFixedHeight(std::max(hauteur_titres, disposition.mesures.Pixels(Plan::haut_bandeau)));
}

void Emploi2::Heure_Pressee(int rangee, Qt::KeyboardModifiers touches)
{
    if (!Listes::Completes(contexte))
        return;
    const bool toutes = touches & Qt::ControlModifier;
    if (toutes)
        QApplication::beep();
    if (toutes || touches & Qt::ShiftModifier)
        return actes->Aligner(rangee, toutes);
    affichage.Heures_Renforcees = !affichage.Heures_Renforcees;
    Disposer();
}

void Emploi2::Remplir_Noms(const QString& choisi)
{
    std::vector<Listes::Nom> noms = Listes::Noms_Offerts(contexte, emploi.vue.genre, choix->Filtre(), emploi.vue.tranche);
    const auto restreint = [this](const Listes::Nom& nom) { return restreints.contains(nom.nom); };
    if (std::ranges::any_of(noms, restreint))
        std::erase_if(noms, std::not_fn(restreint));
    else if (!restreints.isEmpty()) {   // all of them were renamed or deleted meanwhile
        restreints.clear();
        choix->Montrer_Trouves({});
    }
    choix->Remplir_Noms(noms, choisi);
}

void Emploi2::Restreindre_Noms(const QStringList& noms)
{
    restreints = noms;
    choix->Montrer_Trouves({});
    Remplir_Noms(emploi.vue.nom);
    Choisir_Nom(choix->Nom());
}

void Emploi2::Choisir(Vue::Genre genre, const QString& nom)
{
    if (Changed())
        return;
    restreints.clear();
    emploi.semaine.SeanceTmp = {};   // a session picked up goes from class to class, not elsewhere
    emploi.vue.genre = genre;
    choix->Montrer_Genre(genre);
    Remplir_Noms(nom.isEmpty() ? montres[genre] : nom);
    Choisir_Nom(choix->Nom());
}

void Emploi2::Choisir_Nom(const QString& nom)
{
    if (Changed())
        return;
    if (emploi.vue.nom != nom)
        grille->Oublier();
    emploi.vue.nom = nom;
    montres[emploi.vue.genre] = nom;
    choix->Montrer_Nom(nom);
    QElapsedTimer duree;
    duree.start();
    Lire([&] {
        titre->Montrer(Titres::Lire(contexte, emploi.vues.libelles, emploi.vue), emploi.vue);
        Disposer();   // the cells show a class, a teacher and a room each in their own way
        Afficher_Emploi();
    });
    barre->Montrer_Duree(duree.elapsed());
}

// When something cannot be read, the sessions of what was shown before must not be taken for those of what is chosen now.
void Emploi2::Lire(const std::function<void()>& travail)
{
    try {
        travail();
    } catch (...) {
        emploi.semaine.Perdre();
        grille->Montrer(emploi.semaine);
        grille->setEnabled(false);
        throw;
    }
    grille->setEnabled(!emploi.vue.nom.isEmpty());   // a session needs somebody whose it is
}

void Emploi2::Choisir_Tranche(int rang)
{
    Changer_Periode([this, rang] { emploi.Choisir_Tranche(rang); });
    Verifier_Apres_Midi();
}

void Emploi2::Choisir_Semaine(const QDate& date)
{
    Changer_Periode([this, date] {
        emploi.Choisir_Semaine(date);
        emploi.Est_Passee(QDate::currentDate());   // asked anew: who goes back to last week means it
    });
}

bool Emploi2::Passer_La_Semaine()
{
    const QDate jour = QDate::currentDate();
    // Ctrl + click may open a roll call before the window is active: the week stays until it is closed.
    if (Changed() || emploi.vue.Mode_Examen() || QApplication::activeModalWidget() || !emploi.Est_Passee(jour))
        return false;
    Choisir_Semaine(jour);
    // The click that brought the user back was for the week that he saw: the message takes it.
    Messages::Dire(this, Traduit("Une nouvelle semaine a commencé : la voici."));
    return true;
}

void Emploi2::Choisir_Examens(int Semn, bool OpResp)
{
    Changer_Periode([this, Semn, OpResp] {
        emploi.vue.OpResp = OpResp;
        emploi.Choisir_Examens(Semn);
    });
}

// A teacher may see other classes in another semester.
void Emploi2::Changer_Periode(const std::function<void()>& travail)
{
    if (Changed())
        return;
    Lire([&] {
        travail();
        Montrer_Periode();
        Remplir_Noms(emploi.vue.nom);
        titre->Montrer({}, emploi.vue);   // a typed one was for the period before
    });
    Choisir_Nom(choix->Nom());
}

void Emploi2::Montrer_Periode()
{
    grille->Oublier();
    grille->Montrer_Horaire(emploi.Horaire());
    affichage.Tranche = emploi.vue.tranche;
    try {
        // At once: menus of the bar and other programs act on the semester that the user sees here.
        contexte.reglages.Ecrire(Cles::Tranche, affichage.Tranche);
    } catch (const Erreur&) {
        // A timetable is shown without it. Closing tells that settings cannot be stored.
    }
    choix->Montrer_Tranche(emploi.Rang_Tranche(), emploi.vue.tranche);
    if (emploi.vue.Mode_Rattrapage)
        choix->Montrer_Semaine(emploi.vue.Mode_Examen() ? QString() : emploi.Texte_Semaine());
    titre->Montrer_Validite(emploi.Debut_Validite, emploi.Fin_Validite);
}

void Emploi2::Horaire_Suivant()
{
    if (Changed())
        return;
    emploi.Charger_Horaires(emploi.Horaire() % Semaine::jours + 1);
    grille->Montrer_Horaire(emploi.Horaire());
    Disposer();
    Afficher_Emploi();
    Verifier_Apres_Midi();
}

// Told once for each set of hours. The six sets have one start of the afternoon: it need not fit them all.
void Emploi2::Verifier_Apres_Midi()
{
    const auto commence = [this] {
        const auto debut = Minutes(contexte.etablissement.Debut_Apres_Midi);
        return debut && !contexte.base.Lire("SELECT 1 FROM `Seances` WHERE `Horaire1`=? LIMIT 1", {Texte_Heure(*debut)}).Vide();
    };
    if (isVisible() && !emploi.Apres_Midi_Existe() && affichage.Grille_Visible && !affichage.Mode_Horizontal
        && !contexte.textes.Mode_Arabe() && !commence())
        Messages::Dire(this,
            Traduit("Aucune séance ne commence au début de l'après-midi.") + '\n'
                + Traduit("Corrigez « Séance de l'Après-Midi » dans « Paramètres »."));
}

void Emploi2::Afficher_Emploi()
{
    if (Changed() || !isVisible())
        return;
    contexte.noms.Grouper = affichage.Montrer_Groupe;
    contexte.noms.Montrer_Titre = affichage.Montrer_Titre;
    lue = contexte.base.Marque({});
    if (emploi.Perime()) {
        const std::optional<Position> choisie = grille->Choisie();
        emploi.Relire_Periodes();
        choix->Remplir_Tranches(emploi.Tranches());
        Montrer_Periode();
        Disposer();
        grille->Choisir(choisie);
    }
    emploi.Afficher_Emploi(Options_Vue(contexte, affichage));
    Montrer_Semaine();
    emit pupitre.Emploi_Affiche();
}

void Emploi2::Montrer_Emp_Ens(const QString& enseignant)
{
    Dessiner_Enseignant(enseignant);
    image->Copier();
}

// On a grid of its own: the shown timetable stays as it is, edits included.
void Emploi2::Dessiner_Enseignant(const QString& enseignant)
{
    enseignant_dessine = enseignant;
    Vue vue = emploi.vue;
    vue.genre = Vue::Enseignant;
    vue.nom = enseignant;
    vue.Chk_Propos = false;
    Semaine semaine = emploi.semaine;
    semaine.SeanceTmp = {};
    emploi.vues.Afficher_Emploi(vue, Options_Vue(contexte, affichage), emploi.grille, semaine);
    GrilleSemaine dessin;
    dessin.Disposer(Disposer_Vue(vue));
    dessin.Montrer(semaine);
    dessin.resize(dessin.Taille());
    if (!image)
        image = std::make_unique<Frm_Img_Ens>(contexte.reglages, this);
    image->Montrer(contexte.noms.Traduire_Nom(enseignant, Noms::Enseignant), dessin.grab());
}

void Emploi2::Montrer_Semaine()
{
    const bool enseignant = emploi.vue.genre == Vue::Enseignant;
    const bool absences = emploi.vue.Mode_Rattrapage, refus = affichage.Mode_Refus;
    const char* icone = absences ? "marque-absence" : refus ? "marque-refus" : "marque-souhait";
    const char* mot = absences ? "Abs." : refus ? "Refus" : "Souhaits";
    vues->Montrer_Marques(icone, Traduit(mot), enseignant, enseignant && !absences && !Changed());
    choix->Montrer_Souhaits(pupitre.conflits.RefEns);
    emploi.vues.Colorer_Matieres(emploi.vue, Options_Vue(contexte, affichage), emploi.grille, emploi.semaine);
    emploi.semaine.Montrer_Cellules(affichage.Montrer_Vide);
    grille->Montrer(emploi.semaine, vues->Marques_Montrees(emploi.vue));
    grille->Offrir_Marques(vues->Choix() && actes->Peut_Marquer() ? affichage.Marque() : Icone::Aucune,
        contexte.textes.Texte(Numerote::Enlever_Marque), contexte.textes.Texte(Numerote::Poser_Marque));
    emit pupitre.Semaine_Montree();
}

void Emploi2::Rafraichir()
{
    if (Changed())
        return;
    Remplir_Noms(emploi.vue.nom);
    if (!emploi.vue.Chk_Dido || choix->Nom() != emploi.vue.nom)   // the proposals stay as the planner saw them
        Choisir_Nom(choix->Nom());
}

void Emploi2::Rendre_Style()
{
    pupitre.style.Rendre_Style(contexte.reglages.Lire(Cles::Styles));
    Habillage::Rhabiller_Emploi(this, pupitre.style.Fichier_Skin(), emploi.vue.Mode_Rattrapage);
    couleurs->Reprendre_Theme();
}

void Emploi2::Raf_Memoire()
{
    if (Changed())
        return;
    Choisir_Nom(emploi.vue.nom);
    Redessiner_Enseignant();
}

void Emploi2::Redessiner_Enseignant()
{
    if (image && image->isVisible())
        Dessiner_Enseignant(enseignant_dessine);
}

void Emploi2::Verrouiller(bool oui)
{
    choix->Verrouiller(oui);
    vues->Verrouiller(oui);
    if (!focusWidget())   // it was on a name, and no key would reach anything
        grille->setFocus();
    barre->Verrouiller(oui, grille);
    grille->Permettre_Horaires(!oui);
    Titrer_Fenetre();
}

void Emploi2::Titrer_Fenetre()
{
    const QString nom = contexte.textes.Texte(emploi.vue.Mode_Rattrapage ? Numerote::Absences_Rattrapages : Numerote::Emploi_Du_Temps);
    setWindowTitle(Changed() ? nom + " *" : nom);
    QPalette couleur;
    if (Changed())
        couleur.setColor(QPalette::Window, QColor(Couleurs::Attention));
    filet_verrou->setPalette(couleur);
}

void Emploi2::showEvent(QShowEvent* evenement)
{
    QWidget::showEvent(evenement);
    if (evenement->spontaneous())
        return;
    connect(windowHandle(), &QWindow::screenChanged, this, &Emploi2::Disposer, Qt::UniqueConnection);
    Titrer_Fenetre();
    Messages::Proteger(this, [this] { Rafraichir(); });
    grille->setFocus();
    QTimer::singleShot(0, this, &Emploi2::Verifier_Apres_Midi);
}

void Emploi2::changeEvent(QEvent* evenement)
{
    QWidget::changeEvent(evenement);
    if (evenement->type() == QEvent::WindowStateChange && !isMinimized()) {
        const auto avant = static_cast<QWindowStateChangeEvent*>(evenement)->oldState();
        if (bool(avant & Qt::WindowMaximized) != isMaximized())
            Disposer_Panneau();
    }
    if (evenement->type() == QEvent::ContentsRectChange)
        Disposer();
}

// What is typed over the grid begins a name in the list. The keys that a session understands don't come here.
void Emploi2::keyPressEvent(QKeyEvent* evenement)
{
    if (!Panneau::Commence_Un_Nom(this, evenement) || pupitre.statistiques.isVisible())
        return QWidget::keyPressEvent(evenement);
    if (Changed())   // or the blank of "GL1 B" would open the framed session, and the rest of the name go there
        return Messages::Dire(this, Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
    choix->Taper_Nom(evenement);
}

void Emploi2::closeEvent(QCloseEvent* evenement)
{
    Messages::Proteger(this, [this] { affichage.Ecrire(contexte.reglages, affichage_lu); });
    image.reset();
    evenement->accept();
}
