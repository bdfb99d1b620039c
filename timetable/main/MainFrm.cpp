#include "timetable/main/MainFrm.h"

#include "common/look/Palette.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/run/Installation.h"
#include "common/run/Suite.h"
#include "common/school/Calendrier.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/Exportation.h"
#include "common/tables/Schema.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Aide.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmLogin.h"
#include "platform/Fichiers.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "program/Demarrage.h"
#include "skin/Habillage.h"
#include "timetable/main/About.h"
#include "timetable/main/BarreBoutons.h"
#include "timetable/parameters/FenetreParametres.h"
#include "timetable/records/EditeurFiche.h"
#include "timetable/records/EditeurTable.h"
#include "timetable/window/Emploi2.h"
#include "controls/forms/Controles.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QMenuBar>
#include <QScreen>
#include <QWindow>

namespace
{
constexpr int attente_connexion_ms = 500;
constexpr int placement_ms = 100;
constexpr int barre_titre = 29;      // of a window below the bar that has not opened yet
constexpr int ouverture_ms = 2000;   // until then it is the desktop that maximises a window, not the user

// What stands around a window. Nothing until the desktop has told it, which takes a while on a busy machine.
std::optional<QMargins> Cadre(const QWidget& fenetre)
{
    if (fenetre.windowFlags() & Qt::FramelessWindowHint)
        return QMargins();   // a skin has its title inside
    const QMargins cadre = fenetre.windowHandle() ? fenetre.windowHandle()->frameMargins() : QMargins();
    return cadre.isNull() ? std::nullopt : std::optional(cadre);
}
}

MainFrm::MainFrm(Contexte& contexte, const LigneCommande& ligne)
    : contexte(contexte), ligne(ligne), barre(new BarreBoutons), lien(this),
      ancrage([this] { return Ancrage::Place(screen()->availableGeometry(), frameGeometry().bottom()); }, [this] { activateWindow(); })
{
    setObjectName("MainFrm");
    setWindowTitle("Emploi du Temps");
    setAttribute(Qt::WA_AlwaysShowToolTips);   // the window below the bar is the active one
    setCentralWidget(barre);
    Construire_Menus();
    Relier_Actes();
    duree_demarrage = Nomme<QLabel>("Label1");
    duree_demarrage->setForegroundRole(Apparence::Role_Doux);
    duree_demarrage->setMargin(Apparence::Pas);
    menuBar()->setCornerWidget(duree_demarrage);
    Relier(barre, &BarreBoutons::Clic, this, [this](const QString& nom) { Agir(nom); });
    attente_connexion.setSingleShot(true);
    attente_connexion.setInterval(attente_connexion_ms);
    connect(&attente_connexion, &QTimer::timeout, this, [this] {
        if (QApplication::activeModalWidget())
            attente_connexion.start();   // after the message or the choice of a file
        else if (this->contexte.Connexion_Due())
            Ouvrir_Connexion();
    });
    Form_Load();
}

MainFrm::~MainFrm()
{
    delete fenetre;
    delete a_propos;
}

void MainFrm::Form_Load()
{
    QElapsedTimer duree;
    duree.start();
    Appliquer_Langue(contexte.textes.langue);
    Appliquer_Droits();
    const QRect place = QGuiApplication::primaryScreen()->availableGeometry();
    setFixedSize(place.width(), sizeHint().height());
    move(place.topLeft());
    Habillage::Habiller(this, contexte);
    Ouvrir_About(false);
    QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);

    if (Get_Etablissement([this] { contexte.Ouvrir_Base(contexte.reglages.Lire(Cles::Base)); })) {
        Choisir_Semestre(contexte.reglages.Lire(Cles::Tranche));
        Finir_Demarrage();
    }
    Exiger_Connexion();
    duree_demarrage->setText(QStringLiteral("%1").arg(duree.elapsed() / 1000 % 60, 2, 10, QChar('0')));
    duree_demarrage->show();
}

// What needs a readable timetable. When the first one was not, this follows the first that is.
void MainFrm::Finir_Demarrage()
{
    demarre = true;
    Lister_Styles();
    Relier(findChild<QMenu*>("View"), &QMenu::aboutToShow, this, [this] { Lister_Styles(); });   // the designer may have saved one
    Lister_Palettes();
    Entree("ModeU")->setChecked(contexte.reglages.Lire(Cles::ModeU));
    Entree("Horizon")->setChecked(contexte.reglages.Lire(Cles::Horizontal));
    Entree("WsKin")->setChecked(contexte.skins.Skin_Actif);
    Entree("Wconcordance")->setChecked(contexte.skins.Concordance);
    Entree("ConcordanceC")->setChecked(contexte.reglages.Lire(Cles::ConCordanceC));
    Cocher("XDefault", contexte.reglages.Lire(Cles::Type_Fichier));
    Relier_Stations();
}

// "Emplois" opens on this semester, and until then mails take the teachers' weeks from its folder. One that the file lacks makes way for
// the running one.
void MainFrm::Choisir_Semestre(int numero)
{
    Messages::Proteger(this, [&] {
        const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
        const int montre = contexte.reglages.Lire(Cles::Tranche);
        if (!std::ranges::count(tranches, numero, &Calendrier::Tranche::Ident))
            numero = Calendrier::Periode_Courante(tranches, QDate::currentDate(), contexte.etablissement.Premier_Jour, montre);
        contexte.dossiers = Dossiers::Creer_Chemin(contexte.Nom_Base, numero, false, contexte.reglages);
        if (numero != montre)
            contexte.reglages.Ecrire(Cles::Tranche, numero);
    });
}

// Two stations that work on one timetable tell each other when they have saved.
void MainFrm::Relier_Stations()
{
    connect(&lien, &Lien::Change, this, [this] { barre->Colorer_Lien(lien.Couleur()); });
    connect(&lien, &Lien::Annonce, this, [this] {
        if (auto* emplois = qobject_cast<Emploi2*>(fenetre))
            emplois->findChild<QComboBox*>("Combo2")->setFocus();
    });
    connect(&lien, &Lien::A_Recharger, this, [this] {
        if (QApplication::activeModalWidget())   // a dialog works on the week as it was when it opened
            return lien.Differer();
        if (auto* emplois = qobject_cast<Emploi2*>(fenetre))
            Messages::Proteger(emplois, [&] { emplois->Raf_Memoire(); });
        QApplication::beep();
    });
    if (ligne.Contient("Server"))
        lien.Demarrer_Serveur();
    else if (const std::optional<QString> poste = ligne.Apres("Client"))
        lien.Connecter_Client(*poste);
}

// Opens or reads the institution. False without it: then only another timetable helps.
bool MainFrm::Get_Etablissement(const std::function<void()>& lire)
{
    try {
        lire();
    } catch (const Erreur& erreur) {
        const QString chemin = contexte.reglages.Lire(Cles::Path);
        Messages::Avertir(this,
            Expliquer_Refus(erreur,
                Traduit("Assurez-vous que la Base %1 soit :\nUne Base Présente et Créée par Trevalmora\nSinon Changez d'Emploi de Temps")
                    .arg(chemin.isEmpty() ? Fichiers::Chemin("Brox.mdb") : chemin)));
        return false;
    }
    const bool modifiable = QFileInfo(contexte.base.Chemin()).isWritable();
    if (contexte.etablissement.version_base < version_suite || !Schema::Incompletes(contexte.base, modifiable).isEmpty())
        Messages::Avertir(this,
            modifiable ? Traduit("la Base porte une Version Ancienne, elle doit être Mise à Jour")
                       : Traduit("Cet emploi vient d'une version ancienne et ne peut qu'être lu : il s'ouvre comme il est."),
            "Trevalmora");
    Montrer_Etablissement();
    return true;
}

void MainFrm::Montrer_Etablissement()
{
    const Etablissement& e = contexte.etablissement;
    const QString chemin = Montrer_Chemin(contexte.base.Chemin()), nom = e.Nom_Montre(contexte.textes.Mode_Arabe());
    const QString titre = nom.isEmpty() ? QStringLiteral("Trevalmora") : nom;
    setWindowTitle(Installation::Est_Sien(contexte.base.Chemin()) ? titre : titre + " · " + chemin);   // two files of one school look alike
    Entree("Emp_An")->setText(' ' + e.Annee_Universitaire());
    Entree("NomBase")->setText(chemin);
    barre->Bouton("KiFlaXP13")->setText(LegendesFiche(contexte, "MainFrm")("KiFlaXP13", "Etudiants"));
    etat.Masquer2(e.Est_Superieur() && contexte.Installation_Locale);
    if (a_propos)
        a_propos->Titrer(nom);
    Appliquer_Droits();
}

void MainFrm::Appliquer_Etat()
{
    barre->Appliquer(etat);
    for (const EntreeMenu& e : entrees_menu) {
        if (!*e.nom || e.sous_menu)
            continue;
        QAction* entree = Entree(e.nom);
        entree->setEnabled(etat.Active(e.nom));
        entree->setVisible(etat.Visible(e.nom) && (e.cochee || actes.count(e.nom) || e.nom == QLatin1String("NomBase")));
    }
}

// Back from another window: its colours may have changed, and somebody may have logged in there.
void MainFrm::Form_Activate()
{
    if (!demarre)
        return;
    const QString palette = contexte.reglages.Lire(Cles::Palette);
    try {
        contexte.palette.Charger_Palette(palette.isEmpty() ? Palette::Fichier("Pastels") : palette);
    } catch (const Erreur&) {
        // Without its file the palette stays as it is.
    }
    Appliquer_Droits();
}

void MainFrm::Appliquer_Droits()
{
    etat.Suivre(contexte);
    Appliquer_Etat();
}

void MainFrm::changeEvent(QEvent* evenement)
{
    QMainWindow::changeEvent(evenement);
    if (evenement->type() != QEvent::ActivationChange || !isActiveWindow())
        return;
    const int bords = frameGeometry().width() - width();   // which some desktops put around it
    setFixedWidth(std::min(width(), screen()->availableGeometry().width() - bords));
    Form_Activate();
}

// The bar stays in its corner. Where the desktop puts it back, the desktop is right.
void MainFrm::moveEvent(QMoveEvent*)
{
    const QPoint coin = screen()->availableGeometry().topLeft();
    // A skin has just taken the place of the desktop's frame, which pos() may still count.
    const QPoint ici = windowFlags() & Qt::FramelessWindowHint ? geometry().topLeft() : pos();
    if (ici != coin && std::exchange(quittee, ici) != ici)
        move(coin);
}

void MainFrm::childEvent(QChildEvent* evenement)
{
    QMainWindow::childEvent(evenement);
    if (evenement->added() && evenement->child()->isWidgetType())
        evenement->child()->installEventFilter(this);
}

// Messages and dialogs open under the bar, not over its buttons.
bool MainFrm::eventFilter(QObject* objet, QEvent* evenement)
{
    if (auto* dialogue = evenement->type() == QEvent::Show ? qobject_cast<QDialog*>(objet) : nullptr) {
        const int haut = frameGeometry().bottom() + 1, libre = screen()->availableGeometry().bottom() - haut - dialogue->height();
        Apparence::Placer(dialogue, {frameGeometry().center().x() - dialogue->width() / 2, haut + std::max(0, libre / 3)});
    }
    return QMainWindow::eventFilter(objet, evenement);
}

void MainFrm::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(Fermer_Tout());
    if (!evenement->isAccepted())
        return;
    attente_connexion.stop();
    Programmes::Fermer_Fenetre(Suite::Fenetre_Plan_Conges);
    lien.Fermer();
}

bool MainFrm::Fermer_Fenetres()
{
    duree_demarrage->hide();
    if (a_propos)
        a_propos->close();
    if (auto* emplois = qobject_cast<Emploi2*>(fenetre); emplois && emplois->Montre().vue.Mode_Rattrapage) {
        const QDate semaine = emplois->Montre().Date_Semaine();
        const bool presente = semaine == Debut_Semaine(QDate::currentDate(), contexte.etablissement.Premier_Jour);
        pointage = {emplois->Montre().vue.genre, emplois->Montre().vue.nom, presente ? QDate() : semaine};
    }
    return !fenetre || fenetre->close();
}

bool MainFrm::Fermer_Tout()
{
    if (!Fermer_Fenetres())
        return false;
    Fermer_Connexion();
    return true;
}

// Nobody has answered it, and what it was asked for is forgotten.
void MainFrm::Fermer_Connexion()
{
    if (!connexion)
        return;
    connexion->done(QDialog::Rejected);
    connexion.clear();
    Action_Login = Rien;
}

// A window opens below the bar; the program has one of them at a time. Its size stands before it is shown: one that is resized
// while it opens can lose its place.
void MainFrm::Montrer(QWidget* nouvelle)
{
    fenetre = nouvelle;
    Lier_Aide(contexte, fenetre);
    fenetre->setAttribute(Qt::WA_DeleteOnClose);
    Placer();
    fenetre->show();
    fenetre->activateWindow();
    Replacer();   // some desktops put a border around it, and tell its width only now
    // Some desktops maximise whatever opens nearly as large as the screen: the bar with all its menus would lie under it.
    connect(fenetre->windowHandle(), &QWindow::windowStateChanged, this,
        [this, ouverture = QDeadlineTimer(ouverture_ms), reprise = false](Qt::WindowState etat) mutable {
            if (!fenetre)
                return;
            if (etat == Qt::WindowMaximized && !fenetre->isMaximized() && !ouverture.hasExpired()) {
                reprise = true;
                QTimer::singleShot(placement_ms, fenetre, &QWidget::showNormal);   // the widget hears of its state after this signal
            } else if (etat == Qt::WindowNoState && std::exchange(reprise, false))
                Replacer();
        });
}

void MainFrm::Placer()
{
    const QRect ecran = screen()->availableGeometry();
    const int haut = frameGeometry().bottom() + 1;
    const QMargins cadre = Cadre(*fenetre).value_or(QMargins(0, barre_titre, 0, 0));
    fenetre->resize(ecran.width() - cadre.left() - cadre.right(), ecran.bottom() + 1 - haut - cadre.top() - cadre.bottom());
    fenetre->move(ecran.left(), haut);
}

// The bar grows by the frame of its skin. What is open follows once the desktop has settled the bar's place.
void MainFrm::resizeEvent(QResizeEvent* evenement)
{
    QMainWindow::resizeEvent(evenement);
    if (!fenetre || evenement->oldSize().height() == height())
        return;
    Replacer();
}

void MainFrm::Replacer(int essais)
{
    QTimer::singleShot(placement_ms, this, [this, essais] {
        if (!fenetre || fenetre->isMaximized())
            return;
        Placer();
        if (essais > 1 && !Cadre(*fenetre))
            Replacer(essais - 1);
    });
}

void MainFrm::Ouvrir_About(bool aide)
{
    if (a_propos) {
        a_propos->raise();
        return;
    }
    a_propos = new About(contexte, aide);
    a_propos->show();
}

void MainFrm::Ouvrir_Fiches(const QString& legende)
{
    if (!Fermer_Fenetres())
        return;
    if (contexte.reglages.Lire(Cles::ModeU))
        Montrer(new EditeurFiche(contexte, legende));
    else
        Montrer(new EditeurTable(contexte, legende));
    if (legende == "Privilèges")
        fenetre->setProperty("sujet", "connexion");
}

void MainFrm::Ouvrir_Emploi2(bool rattrapages)
{
    if (!Fermer_Fenetres())
        return;
    Mode_Rattrapage = rattrapages;
    Messages::Proteger(this, [&] {
        const Sablier sablier;
        auto* emplois = new Emploi2(contexte, rattrapages);
        if (rattrapages) {
            emplois->setProperty("sujet", "absences");
            const auto quitte = std::exchange(pointage, {});   // once: who closes the window himself begins with the present week again
            if (quitte.semaine.isValid())
                emplois->Choisir_Semaine(quitte.semaine);
            if (!quitte.nom.isEmpty())
                emplois->Choisir(quitte.genre, quitte.nom);
        }
        connect(emplois, &Emploi2::Enregistre, &lien, &Lien::Rafraichir_Les_Bases);
        connect(emplois, &Emploi2::Aide_Demandee, this, [this] { Ouvrir_About(true); });
        for (const EntreeMenu& e : entrees_menu)
            if (*e.touches)
                emplois->addAction(Entree(e.nom));   // their keys work in that window too
        Montrer(emplois);
        Habillage::Suivre(this, emplois, contexte);
        const auto colorer = [this, emplois] {
            if (!contexte.skins.Skin_Actif)
                Apparence::Colorer(this, QPalette::Window, QColor(emplois->Couleur_Fond().value_or(Couleurs::Toile)));
        };
        colorer();
        connect(emplois, &Emploi2::Fond_Change, this, colorer);
    });
}

void MainFrm::Ouvrir_Protegee(Action action)
{
    if (!Fermer_Fenetres())
        return;
    if (contexte.utilisateur.domaine != Utilisateur::Aucun)
        Lancer(action);
    else
        Ouvrir_Connexion(action);
}

void MainFrm::Lancer(Action action)
{
    if (action == Tables) {
        if (barre->choix_table->count() == 0)
            Lister_Tables(Exportation::tables_usuelles);
        barre->Montrer_Tables(true);
    }
    if (action == Divers)
        Ouvrir_Fiches("Divers");
    if (action == Privileges && frmLogin::Autoriser(contexte, this))
        Ouvrir_Fiches("Privilèges");
    if (action == Parametres && Fermer_Fenetres()) {
        auto* parametres = new FenetreParametres(contexte);
        Relier(
            parametres, &FenetreParametres::Enregistre, this, [this] { Get_Etablissement([this] { contexte.Relire_Etablissement(); }); });
        Montrer(parametres);
    }
}

// Whatever has closed the login window or opened another timetable: a login that is owed is asked for.
void MainFrm::Exiger_Connexion()
{
    if (contexte.Connexion_Due() && contexte.base.Ouverte() && !connexion)
        attente_connexion.start();
}

// Each action has a window of its own: one that lets everybody in must not lead to the parameters.
void MainFrm::Ouvrir_Connexion(Action action)
{
    Fermer_Connexion();
    Action_Login = action;
    if (a_propos)
        a_propos->close();
    connexion
        = new frmLogin(contexte, Action_Login == Rien || Action_Login == Tables ? frmLogin::Demarrage : frmLogin::Administration, this);
    Habillage::Habiller(connexion, contexte);
    connexion->setModal(contexte.Connexion_Due());
    Relier(connexion.data(), &frmLogin::Connecte, this, [this] {
        Appliquer_Droits();
        Lancer(std::exchange(Action_Login, Rien));
    });
    Relier(connexion.data(), &frmLogin::Renonce, this, [this] {
        Action_Login = Rien;
        if (contexte.Connexion_Due())
            close();
    });
    Relier(connexion.data(), &frmLogin::Essais_Epuises, this, [this] { close(); });
    connexion->show();
}
