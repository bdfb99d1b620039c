#include "exam/window/Examen2.h"

#include "common/output/Entete.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/week/BarreEmploi.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/week/TitreEmploi.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "exam/editing/ActesExamens.h"
#include "exam/assignment/Affectation.h"
#include "exam/main/ChgHeure.h"
#include "exam/main/XDateExamen.h"
#include "exam/printing/Impression.h"
#include "exam/reports/Statistiques.h"
#include "exam/window/PanneauAffichage.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/TouchesAffichage.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QCloseEvent>
#include <QContextMenuEvent>
#include <QGridLayout>
#include <QScreen>
#include <QWindow>

namespace Vodura
{
namespace
{
constexpr int hauteur_titre = 28;    // of a window's own title bar
constexpr int hauteur_titres = 54;   // three lines, clear of the day names
constexpr int bord_barre = 10;
constexpr QSize place_logo{80, 42};
constexpr int largeur_boutons = 800;                   // of the bar; the institution's name has the rest
constexpr int traits_heures = 1, traits_rangees = 5;   // styles of the grid's lines
}

Examen2::Examen2(Contexte& contexte) : contexte(contexte), pupitre(contexte, *this)
{
    Construire();
    Ouvrir_Pieces();
    Relier_Pupitre();
    Relier_Commandes();
    attente = new Attente(this,
        {.present = [this] { return pupitre.Changed(); },
            .enregistrer = [this] { return pupitre.Valider(); },
            .abandonner = [this] { Renoncer(); },
            .question = Traduit("L'emploi du temps a changé. Faut-il le sauvegarder ?"),
            .titre = Traduit("Avertissement")});
    setWindowTitle(Traduit("Examens"));
    resize(screen()->availableSize() - QSize(0, hauteur_titre));
    Preparer(this, contexte, "Examen2");
    setWindowState(Qt::WindowMaximized);

    const auto& tranches = emploi.Tranches();
    pupitre.choix.Remplir_Tranches(tranches);
    emploi.Choisir_Tranche(int(std::ranges::find(tranches, affichage.Tranche, &Calendrier::Tranche::Ident) - tranches.begin()));
    Messages::Proteger(this, [&] { Choisir(pupitre.Voit_Tout() || contexte.utilisateur.Est_Etudiant() ? Vue::Classe : Vue::Enseignant); });
    Au_Retour_D_Un_Programme(this, [this] {
        const Empreinte actuelle = this->contexte.base.Marque({});
        if (lue == actuelle)
            return;
        const auto montre = [this, &semaine = emploi.semaine] {
            return std::tuple(semaine.Lue, emploi.brouillon.Examens(), emploi.grille.lignes, semaine.Nb_Seances, semaine.dates,
                semaine.feries, emploi.refus);
        };
        const auto avant = montre();
        if (pupitre.Changed()) {   // what waits to be saved stays, on the dates and holidays of now
            emploi.Charger_Dates();
            if (montre() != avant) {
                Afficher_Dates();
                Montrer_Semaine();
            }
            return;
        }
        lue = actuelle;
        emploi.Relire();   // a teacher's classes are those of his exams
        if (montre() != avant
            || !std::ranges::equal(emploi.Noms_Offerts(pupitre.choix.Departement()), pupitre.choix.Noms(), {}, &Listes::Nom::nom))
            Lire(true);
        else
            Montrer_Titres();   // the record may have changed
    });
}

Examen2::~Examen2() = default;

void Examen2::Construire()
{
    PanneauCommandes& panneau = pupitre.panneau;
    for (QWidget* section : pupitre.choix.Sections())
        panneau.Ajouter(section, PanneauCommandes::Choix);
    panneau.Ajouter(pupitre.grille.Place_Flottante(), PanneauCommandes::Milieu);
    panneau.Ajouter(&pupitre.vues, PanneauCommandes::Bas);
    pupitre.barre.Ajouter_Enseigne(Construire_Enseigne());
    filet_verrou = new QWidget;
    filet_verrou->setFixedHeight(3);
    filet_verrou->setAutoFillBackground(true);

    // The grid stands where the plan says in every language; what lies around it is mirrored part by part.
    setLayoutDirection(Qt::LeftToRight);
    for (QWidget* partie : std::initializer_list<QWidget*>{&pupitre.titre, &panneau, &pupitre.barre})
        partie->setLayoutDirection(contexte.textes.Mode_Arabe() ? Qt::RightToLeft : Qt::LeftToRight);
    panneau.Disposer_Panneau_Droite(false);
    pupitre.barre.Aligner(bord_barre);

    auto* parties = new QGridLayout(this);
    parties->setContentsMargins(0, 0, 0, 0);
    parties->setSpacing(0);
    parties->addWidget(filet_verrou, 0, 0, 1, 2);
    parties->addWidget(&pupitre.titre, 1, 0);
    parties->addWidget(&pupitre.grille, 2, 0);
    parties->addWidget(&panneau, 1, 1, 2, 1);
    parties->addWidget(&pupitre.barre, 3, 0, 1, 2);
    parties->setColumnStretch(0, 1);
    parties->setRowStretch(2, 1);
}

// The institution with its logo, and the version of the program.
QWidget* Examen2::Construire_Enseigne()
{
    auto* Img_Logo = Nomme<QLabel>("Img_Logo");
    if (const QImage logo = Logo::Charger(contexte.Nom_Base).image; !logo.isNull())
        Img_Logo->setPixmap(
            QPixmap::fromImage(logo.scaled(logo.size().boundedTo(place_logo), Qt::KeepAspectRatio, Qt::SmoothTransformation)));
    const QString nom = contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe());
    QLabel* Label15 = Apparence::Titre("Label15", {});
    Label15->setText(Label15->fontMetrics().elidedText(nom, Qt::ElideRight, screen()->size().width() - largeur_boutons));
    Label15->setToolTip(nom);
    auto* Label16 = Nomme<QLabel>("Label16", Traduit("Version %1").arg(version_suite.Texte()));
    Label16->setFont(Apparence::Police(10));
    Label16->setForegroundRole(Apparence::Role_Doux);

    auto* parties = new QGridLayout(new QWidget);
    parties->setContentsMargins(0, 0, 0, 0);
    parties->setVerticalSpacing(0);
    parties->addWidget(Img_Logo, 0, 0, 2, 1);
    parties->addWidget(Label15, 0, 1, Qt::AlignBottom | Qt::AlignLeading);
    parties->addWidget(Label16, 1, 1, Qt::AlignTop | Qt::AlignLeading);
    return parties->parentWidget();
}

// Each room places its own controls and binds its own keys; they are translated and dressed with the window's.
void Examen2::Ouvrir_Pieces()
{
    Lier_Touches_Affichage(pupitre);
    actes = std::make_unique<ActesExamens>(pupitre);
    affectation = std::make_unique<Affectation>(pupitre);
    impression = std::make_unique<Impression>(pupitre);
    statistiques = std::make_unique<Statistiques>(pupitre, impression->Panneau());
}

void Examen2::Relier_Pupitre()
{
    Relier(&pupitre, &Pupitre::Montrer_Semaine, this, [this] { Montrer_Semaine(); });
    Relier(&pupitre, &Pupitre::Recouvrir, this, [this](Semaine autre) { Peindre(autre); });
    Relier(&pupitre, &Pupitre::Afficher_Examens, this, [this] { Afficher_Examens(); });
    Relier(&pupitre, &Pupitre::Choisir, this, [this](Vue::Genre genre, const QString& nom) { Choisir(genre, nom); });
    Relier(&pupitre, &Pupitre::Disposer, this, [this] { Positionner_Grille(); });
    Relier(&pupitre, &Pupitre::Zoom_Demande, this, [this] { ZoomX_Click(pupitre); });
    Relier(&pupitre, &Pupitre::Horaires_Demandes, this, [this](bool controle) {
        if (contexte.Locale && ChgHeure(contexte, controle, this).exec() == QDialog::Accepted)
            Afficher_Examens();
    });
    Relier(&pupitre, &Pupitre::Verrou_Change, this, [this](bool verrou) { Verrouiller(verrou); });
}

void Examen2::Relier_Commandes()
{
    PanneauChoix* choix = &pupitre.choix;
    Relier(choix, &PanneauChoix::Genre_Choisi, this, [this](Vue::Genre genre) { Choisir(genre); });
    Relier(choix, &PanneauChoix::Nom_Choisi, this, [this](const QString& nom) { Choisir_Nom(nom); });
    Relier(choix, &PanneauChoix::Tranche_Choisie, this, [this](int rang) { Choisir_Tranche(rang); });
    Relier(choix, &PanneauChoix::Semaine_Choisie, this, [this](SemaineExamen semaine) { Choisir_Semaine(semaine); });
    Relier(choix, &PanneauChoix::Role_Choisi, this, [this](bool OpResp) { Choisir_Role(OpResp); });
    Relier(choix, &PanneauChoix::Filtre_Change, this, [this] { Choisir(emploi.vue.genre); });
    Relier(&pupitre.vues, &PanneauAffichage::Change, this, [this, masquees = affichage.Masquer_Vides]() mutable {
        if (std::exchange(masquees, affichage.Masquer_Vides) != affichage.Masquer_Vides)
            pupitre.grille.Oublier();   // the places that were called up
        Positionner_Grille();
        Montrer_Semaine();
    });
    Relier(&pupitre.vues, &PanneauAffichage::Titre_Change, this, [this] { Montrer_Titres(); });
    Relier(&pupitre.titre, &TitreEmploi::Titre_Presse, this, [this] { pupitre.titre.Editer_Titre(); });
    Relier(&pupitre.titre, &TitreEmploi::Semaine_Demandee, this, [this](const QDate&, const QPoint& ecran) { Ouvrir_Dates(ecran); });
    Relier(&pupitre.barre, &BarreEmploi::Valider, this, [this] { pupitre.Valider(); });
    Relier(&pupitre.barre, &BarreEmploi::Annuler, this, [this] { Annuler(); });
}

void Examen2::Choisir(Vue::Genre genre, const QString& nom)
{
    if (pupitre.Changed())
        return;
    emploi.semaine.SeanceTmp = {};   // an exam picked up goes from class to class, not elsewhere
    emploi.vue.genre = genre;
    emploi.vue.nom = nom.isEmpty() ? montres[genre] : nom;
    pupitre.vues.Montrer_Genre(genre);
    pupitre.grille.Oublier();
    Lire(true);
}

void Examen2::Choisir_Nom(const QString& nom)
{
    if (pupitre.Changed())
        return;
    emploi.vue.nom = nom;
    pupitre.grille.Oublier();
    Lire(false);
}

void Examen2::Choisir_Tranche(int rang)
{
    if (pupitre.Changed())
        return;
    emploi.Choisir_Tranche(rang);
    Lire(!pupitre.Voit_Tout());   // his classes are those of the shown duties
}

void Examen2::Choisir_Semaine(SemaineExamen semaine)
{
    if (!attente->Regler())
        return pupitre.choix.Montrer(emploi.vue, emploi.Rang_Tranche());
    emploi.Choisir_Semaine(semaine);
    Lire(!pupitre.Voit_Tout());
}

void Examen2::Choisir_Role(bool OpResp)
{
    if (pupitre.Changed())
        return;
    emploi.vue.OpResp = OpResp;
    Lire(!pupitre.Voit_Tout());
}

void Examen2::Afficher_Examens()
{
    if (!pupitre.Changed())
        Lire(false);
}

// One act changes two places at most: more is not given up by a slip of the hand.
void Examen2::Annuler()
{
    const int places = emploi.brouillon.Nombre_En_Attente();
    if (places > 2 && !Messages::Demander(this, Traduit("Faut-il abandonner tous les changements ? Cases modifiées : %1").arg(places)))
        return;
    Renoncer();
    Lire(false);
}

void Examen2::Renoncer()
{
    pupitre.funLock();
    emploi.semaine.SeanceTmp = {};   // it is back in its place
}

// When something cannot be read, the exams of what was shown before must not be taken for those of what is chosen now.
void Examen2::Lire(bool autres_noms)
{
    autres_noms |= !emploi.semaine.Lue;
    try {
        emploi.Relire();
        if (autres_noms) {
            pupitre.choix.Remplir_Noms(emploi.Noms_Offerts(pupitre.choix.Departement()), emploi.vue.nom);
            emploi.vue.nom = pupitre.choix.Nom();
        }
        montres[emploi.vue.genre] = emploi.vue.nom;
        pupitre.choix.Montrer(emploi.vue, emploi.Rang_Tranche());
        Montrer_Titres();
        Afficher_Dates();
        Positionner_Grille();
        emit pupitre.Examens_Lus();
        Montrer_Semaine();
    } catch (...) {
        emploi.semaine.Perdre();
        pupitre.grille.Montrer(emploi.semaine);
        throw;
    }
}

void Examen2::Montrer_Semaine()
{
    if (!emploi.semaine.Lue)
        return;
    emploi.Afficher_Examens();
    emit pupitre.Semaine_Remplie();
    Peindre(emploi.semaine);
    emit pupitre.Semaine_Montree();
}

void Examen2::Peindre(Semaine& semaine)
{
    semaine.Montrer_Cellules(!affichage.Masquer_Vides);   // as on paper: no empty place that an exam runs into
    Semaine montree = semaine;
    for (const Position& place : emploi.Places())
        montree[place].Visible |= !affichage.Masquer_Vides;   // the grid shows what is left of it
    if (emploi.vue.nom.isEmpty()) {                           // an exam needs somebody whose it is: no place, not even one to call up
        montree.Nb_Seances = {};
        montree.Montrer_Cellules(false);
    }
    pupitre.grille.Montrer(montree, affichage.Montrer_Refus);
}

void Examen2::Positionner_Grille()
{
    emploi.grille.Sans_Pauses = affichage.Espace_Fixe;
    const int cadre = width() - contentsRect().width();   // a skin's borders
    Disposition disposition;
    disposition.mesures = Mesures::Adapter_Ecran(screen()->size(), PanneauCommandes::Largeur(contexte.textes.Mode_Arabe()) + cadre);
    disposition.mesures.Zoom = affichage.Zoom;
    disposition.plan = Plan(emploi.grille, disposition.mesures, false);
    disposition.decor.langue = contexte.textes.langue;
    disposition.decor.Grille = affichage.Grille_Visible;
    disposition.decor.Style_Grille = affichage.Espace_Fixe ? traits_rangees : traits_heures;
    disposition.seances = emploi.Seances(affichage);
    disposition.seances.Noir_Blanc = false;   // it is for the paper
    disposition.droits = {.Locale = contexte.Locale, .Priviligie = false, .Pointer = false};
    pupitre.grille.Disposer(disposition);

    pupitre.titre.Regler_Police(affichage.Style_Fonte, affichage.Grand_Titre);
    pupitre.titre.Aligner(pupitre.grille.Bords().first, pupitre.grille.Bords().second);
    pupitre.titre.setFixedHeight(std::max(hauteur_titres, disposition.mesures.Pixels(Plan::haut_bandeau)));
}

void Examen2::Montrer_Titres()
{
    pupitre.titre.Montrer(emploi.Lire_Titres(affichage), emploi.vue);
}

void Examen2::Afficher_Dates()
{
    pupitre.titre.Montrer_Validite(emploi.dates[emploi.Semn()], std::ranges::max(emploi.semaine.dates));
}

void Examen2::Ouvrir_Dates(const QPoint& ecran)
{
    if (!contexte.Locale)
        return;
    emploi.Charger_Dates();
    XDateExamen dialogue(
        contexte, emploi.dates, emploi.Semn(), [this](const DatesExamens& dates) { emploi.Enregistrer_NDates(dates); }, this);
    Apparence::Placer(&dialogue, ecran + QPoint(-dialogue.sizeHint().width() / 2, hauteur_titre));
    if (dialogue.exec() != QDialog::Accepted)
        emploi.Charger_Dates();
    Afficher_Dates();
    Montrer_Semaine();
}

void Examen2::Verrouiller(bool oui)
{
    pupitre.choix.Verrouiller(oui);
    pupitre.vues.Verrouiller(oui);
    pupitre.barre.Verrouiller(oui, &pupitre.grille);
    setWindowTitle(Traduit("Examens") + (oui ? " *" : ""));
    QPalette couleur;
    if (oui)
        couleur.setColor(QPalette::Window, QColor(Couleurs::Attention));
    filet_verrou->setPalette(couleur);
}

void Examen2::mousePressEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::RightButton)
        emit pupitre.Menu_Demande(evenement->globalPosition().toPoint());
    else
        QWidget::mousePressEvent(evenement);
}

// The key of the menu opens it where the keyboard is.
void Examen2::contextMenuEvent(QContextMenuEvent* evenement)
{
    if (const QWidget* ici = focusWidget(); ici && evenement->reason() == QContextMenuEvent::Keyboard)
        emit pupitre.Menu_Demande(ici->mapToGlobal(ici->rect().center()));
}

// What is typed over the grid begins a name in the list. The keys that an exam understands don't come here.
void Examen2::keyPressEvent(QKeyEvent* evenement)
{
    if (!Panneau::Commence_Un_Nom(this, evenement))
        return QWidget::keyPressEvent(evenement);
    if (pupitre.Changed())
        return Messages::Dire(this, Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
    pupitre.choix.Taper_Nom(evenement);
}

void Examen2::showEvent(QShowEvent* evenement)
{
    QWidget::showEvent(evenement);
    if (evenement->spontaneous())
        return;
    connect(windowHandle(), &QWindow::screenChanged, this, &Examen2::Positionner_Grille, Qt::UniqueConnection);
    pupitre.grille.setFocus();
}

void Examen2::changeEvent(QEvent* evenement)
{
    QWidget::changeEvent(evenement);
    if (evenement->type() == QEvent::ContentsRectChange)
        Positionner_Grille();
}

void Examen2::closeEvent(QCloseEvent* evenement)
{
    affichage.Tranche = emploi.vue.tranche;
    Messages::Proteger(this, [this] { affichage.Ecrire(contexte.reglages, affichage_lu); });
    evenement->accept();
}
}
