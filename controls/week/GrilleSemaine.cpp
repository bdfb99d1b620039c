#include "common/look/Couleurs.h"
#include "common/school/Calendrier.h"
#include "controls/week/GrilleSemaine.h"

#include "controls/week/ZoneMarque.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QColorDialog>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>

namespace
{
constexpr int bord_heures = 7;   // between the hours and the first column
constexpr int largeur_flottante = 176;
constexpr int pixels_conge = 85;   // height of the word over a holiday

constexpr int pixels_pied = 10;     // under the last hour
constexpr int minutes_reste = 10;   // a thinner rest of an empty place is not shown
constexpr int pas_decalage = 70;    // while the right button is held on the ground, in twips

// What the cell of a row, from 0, covers of the axis.
Creneau Couvert(const Grille& axe, const Cellule& cellule, int rang)
{
    return {axe.Sans_Pauses ? axe.Rangee(rang + 1).debut : cellule.Debut, cellule.Duree};
}

// From the first start to the last end of what a week shows.
std::optional<Creneau> Etendue(const Grille& axe, const Semaine& semaine)
{
    std::optional<Creneau> tout;
    for (const auto& jour : semaine.cellules) {
        for (int rang = 0; rang < Semaine::rangees; ++rang) {
            const Cellule& cellule = jour[size_t(rang)];
            if (const Creneau horaire = Couvert(axe, cellule, rang); cellule.Visible && (!cellule.Vide() || cellule.Debut > 0))
                tout = tout ? Creneau::Entre(std::min(tout->debut, horaire.debut), std::max(tout->fin(), horaire.fin())) : horaire;
        }
    }
    return tout;
}

std::vector<QRect> Places_Prises(const Plan& plan, const Semaine& semaine, int colonne)
{
    std::vector<QRect> prises;
    for (int rang = 0; rang < Semaine::rangees; ++rang)
        if (const Cellule& cellule = semaine.cellules[size_t(colonne)][size_t(rang)]; !cellule.Vide())
            prises.push_back(plan.Seance(colonne, Couvert(plan.Axe(), cellule, rang)));
    return prises;
}

// What the exams of a day leave of an empty place: of its parts above and below each of them, the higher one.
QRect Reste(QRect place, const std::vector<QRect>& prises)
{
    constexpr int frole = 30;   // neighbours share their border, in twips
    for (const QRect& prise : prises) {
        if ((prise & place).height() <= frole)
            continue;
        if (prise.top() - place.top() > place.bottom() - prise.bottom())
            place.setBottom(prise.top() - 1);
        else
            place.setTop(prise.bottom() + 1);
    }
    return place;
}

// The outline of a dragged session.
class Contour : public QWidget
{
public:
    explicit Contour(QWidget* parent) : QWidget(parent)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        hide();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setPen(QPen(Qt::black, 2, Qt::DashLine));
        peintre.drawRect(rect().adjusted(1, 1, -1, -1));
    }
};
}

GrilleSemaine::GrilleSemaine(QWidget* parent) : QWidget(parent)
{
    setLayoutDirection(Qt::LeftToRight);   // the plan mirrors the places itself
    defilement = new QScrollArea(this);
    defilement->setFrameShape(QFrame::NoFrame);
    defilement->setFocusPolicy(Qt::NoFocus);
    defilement->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    fond = new FondGrille(cadre, nullptr);
    defilement->setWidget(fond);
    fond->installEventFilter(this);
    contour = new Contour(fond);
    entete = new EnteteJours(cadre, this);
    entete->setObjectName("Tasouira1");
    bouton_horaire = new QPushButton("1", this);
    bouton_horaire->setObjectName("Command2");
    bouton_horaire->setToolTip(Traduit("Changer d'Horaire"));
    bouton_horaire->setFocusPolicy(Qt::NoFocus);
    connect(bouton_horaire, &QPushButton::clicked, this, &GrilleSemaine::Horaire_Suivant);
    connect(defilement->horizontalScrollBar(), &QScrollBar::valueChanged, this, &GrilleSemaine::Placer_Entete);

    for (size_t i = 0; i < heures.size(); ++i) {
        heures[i] = new QLabel(fond);
        heures[i]->setObjectName(QStringLiteral("Label1(%1)").arg(i));
        heures[i]->installEventFilter(this);
    }
    heures[0]->setToolTip(Traduit("Renforcer/Aligner Séance sur l'Horaire/ toutes les Séances"));
    for (int i = 0; i < int(seances.size()); ++i) {
        seances[size_t(i)] = new Seance(fond);
        seances[size_t(i)]->setObjectName(QStringLiteral("Seance%1(%2)").arg(i / Semaine::rangees + 1).arg(i % Semaine::rangees));
        seances[size_t(i)]->hide();
        seances[size_t(i)]->installEventFilter(this);
        Relier_Seance(i);
        marques[size_t(i)] = new ZoneMarque(fond);
        marques[size_t(i)]->setObjectName(QStringLiteral("Img_Ref(%1)").arg(i));
        connect(marques[size_t(i)], &ZoneMarque::Pressee, this, [=, this] { emit Marque_Pressee(Place(i)); });
    }
    flottante = new Seance(new QWidget(this));
    flottante->setObjectName("SeanceTmp");
    Place_Flottante()->hide();
    Relier_Glissement(flottante, [] { return std::nullopt; });
    connect(flottante, &Seance::Demandee, this, [this](Seance::Demande demande) { emit Demandee({}, demande); });
    for (size_t c = 0; c < conges.size(); ++c) {
        conges[c] = new LblRotateAngle(fond);
        conges[c]->setObjectName(QStringLiteral("Ferie(%1)").arg(c));
        conges[c]->setToolTip(Traduit("Clic gauche : couleur. Clic droit : contour."));
        conges[c]->hide();
        Relier(conges[c], &LblRotateAngle::MouseDown, this, [this](Qt::MouseButton bouton) { Colorer_Conges(bouton); });
    }
    conge.ForeColor = QColor(Couleurs::Conge);
    conge.ForeColorBis = Qt::white;
    conge.EpaisseurEdge = 3;
    conge.ContourText = true;
    setFocusProxy(seances[0]);
    seances[0]->setFocusPolicy(Qt::StrongFocus);
}

void GrilleSemaine::Relier_Seance(int rang)
{
    Seance* seance = seances[size_t(rang)];
    connect(seance, &Seance::Pressee, this, [=, this](Qt::MouseButton bouton, Qt::KeyboardModifiers touches) {
        Choisir(Place(rang));
        emit Pressee(Place(rang), bouton, touches);
    });
    connect(seance, &Seance::Demandee, this, [=, this](Seance::Demande demande) { emit Demandee(Place(rang), demande); });
    connect(seance, &Seance::Duree_Pressee, this, [=, this] { emit Duree_Pressee(Place(rang)); });
    connect(seance, &Seance::Duree_Relachee, this, &GrilleSemaine::Duree_Relachee);
    connect(seance, &Seance::Duree_Choisie, this, [=, this](int minutes) { emit Duree_Demandee(Place(rang), minutes); });

    Relier_Glissement(seance, [=, this] { return Place(rang); });
}

void GrilleSemaine::Relier_Glissement(Seance* seance, const std::function<std::optional<Position>()>& depart)
{
    connect(seance, &Seance::Glissement_Commence, this, [=, this](QPoint ecran) {
        prise = seance->mapFromGlobal(ecran);
        contour->setParent(window());
        contour->resize(seance->size());
        contour->raise();
        contour->show();
        Suivre(ecran);
    });
    connect(seance, &Seance::Glissee, this, &GrilleSemaine::Suivre);
    connect(seance, &Seance::Glissement_Abandonne, contour, &QWidget::hide);
    connect(seance, &Seance::Deposee, this, [=, this](QPoint ecran) {
        contour->hide();
        if (const auto arrivee = Sous(ecran)) {
            Choisir(arrivee);   // the frame does not stay behind on the place that was left
            emit Deposee(depart(), *arrivee);
        }
    });
}

// The outline stays under the hand; the grid scrolls when the pointer comes to its edge.
void GrilleSemaine::Suivre(const QPoint& ecran)
{
    contour->move(window()->mapFromGlobal(ecran) - prise);
    const QPoint place = fond->mapFromGlobal(ecran);
    if (defilement->geometry().contains(mapFromGlobal(ecran)))
        defilement->ensureVisible(place.x(), place.y(), 8, 8);
}

void GrilleSemaine::Disposer(const Disposition& nouvelle)
{
    disposition = nouvelle;
    cadre.mesures = disposition.mesures;
    cadre.decor = disposition.decor;
    if (disposition.seances.Epreuves) {   // exams have one set of hours, and their window has another button of this name
        bouton_horaire->hide();
        bouton_horaire->setObjectName(QString());
        for (LblRotateAngle* mot : conges)   // the exams below it must leave the holiday
            mot->setAttribute(Qt::WA_TransparentForMouseEvents);
    }
    cadre.Titrer(semaine);
    Ajuster_Plan();
    Placer_Tout();
}

bool GrilleSemaine::Ajuster_Plan()
{
    const Plan avant = std::exchange(cadre.plan, disposition.plan);
    const int hauteur = isVisible() ? cadre.Origine_Entete().y() + int(cadre.mesures.Twips(height() - pixels_pied)) : 0;
    cadre.plan = disposition.plan.Ajuster(Etendue(disposition.plan.Axe(), semaine), hauteur);
    const auto bouts = [](const Plan& plan) { return std::pair(plan.Bouts().front().minutes, plan.Bouts().back().minutes); };
    return cadre.plan.Taille() != avant.Taille() || bouts(cadre.plan) != bouts(avant);
}

void GrilleSemaine::Placer_Tout()
{
    AffichageSeance affichage = disposition.seances;
    affichage.twips_par_pixel = cadre.mesures.Twips_Par_Pixel;
    affichage.Mode_Horizontal = cadre.Horizontal();
    affichage.Taille_90 = cadre.Horizontal() ? cadre.plan.Axe().Largeur_Seance_H : cadre.plan.Axe().Largeur_Seance;
    const auto regler = [&](Seance* seance) {
        seance->Regler(affichage);
        seance->Regler(disposition.droits);
    };
    std::for_each(seances.begin(), seances.end(), regler);
    regler(flottante);
    fond->Disposer();
    entete->Disposer();
    Placer_Heures();
    Placer_Seances();
    Placer_Marques();
    Placer_Conges();
    Placer_Entete();
}

void GrilleSemaine::Montrer(const Semaine& nouvelle, bool marques)
{
    // With another first day, the chosen place is another cell.
    const std::optional<Position> decalee = nouvelle.Premier != semaine.Premier ? choisie : std::nullopt;
    if (decalee)
        Choisir({});
    semaine = nouvelle;
    if (decalee)
        Choisir(decalee);
    cadre.Titrer(semaine);
    if (Ajuster_Plan())
        Placer_Tout();
    else
        Placer_Seances();
    Marquer(marques ? semaine.icones : decltype(Semaine::icones){});
    Placer_Conges();
    if (cadre.Horizontal())   // it bears the days and their dates
        fond->update();
    Montrer_Flottante();
    entete->Disposer();
    Placer_Entete();
}

// As large as in a grid that is not drawn out, and never wider than the panel.
void GrilleSemaine::Montrer_Flottante()
{
    QRect place = disposition.plan.Seance(0, semaine.SeanceTmp.Horaire());
    place.moveTopLeft({});
    place.setWidth(std::min(place.width(), int(cadre.mesures.Twips(largeur_flottante))));
    flottante->Montrer(semaine.SeanceTmp);
    flottante->Placer(place);
    Place_Flottante()->setFixedHeight(flottante->height());
    Place_Flottante()->setVisible(!semaine.SeanceTmp.Vide() && Place_Flottante()->parentWidget() != this);
}

void GrilleSemaine::Marquer(const decltype(Semaine::icones)& icones)
{
    for (int i = 0; i < int(seances.size()); ++i)
        seances[size_t(i)]->Marquer(icones[size_t(i / Semaine::rangees)][size_t(i % Semaine::rangees)]);
    Placer_Marques();
}

void GrilleSemaine::Offrir_Marques(Icone marque, const QString& bulle_marquee, const QString& bulle_libre)
{
    offerte = marque;
    for (size_t i = 0; i < marques.size(); ++i)
        marques[i]->setToolTip(seances[i]->Etat().icone == Icone::Aucune ? bulle_libre : bulle_marquee);
    Placer_Marques();
}

void GrilleSemaine::Placer_Marques()
{
    for (size_t i = 0; i < marques.size(); ++i) {
        const bool en_usage = int(i % Semaine::rangees) < semaine.Nb_Seances[i / Semaine::rangees];
        marques[i]->Placer(*seances[i], en_usage && semaine.Lue ? offerte : Icone::Aucune);
    }
}

void GrilleSemaine::Montrer_Horaire(int jour)
{
    bouton_horaire->setText(QString::number(jour));
}

void GrilleSemaine::Permettre_Horaires(bool oui)
{
    bouton_horaire->setEnabled(oui);
}

void GrilleSemaine::Placer_Seances()
{
    const QPoint origine = cadre.Origine_Corps();
    for (int i = 0; i < int(seances.size()); ++i) {
        const int colonne = i / Semaine::rangees, rangee = i % Semaine::rangees;
        const auto& jour = semaine.cellules[size_t(colonne)];
        Cellule cellule = jour[size_t(rangee)];
        QRect place = cadre.plan.Seance(colonne, Couvert(cadre.plan.Axe(), cellule, rangee));
        const bool revelee = revelees[size_t(i)] && semaine.Lue;
        if (disposition.seances.Epreuves && cellule.Vide()) {   // exams often run into the next place, which must stay within reach
            const QRect reste = Reste(place, Places_Prises(cadre.plan, semaine, colonne));
            const bool couverte = reste != place && reste.height() < cadre.plan.Axe().Etendue(minutes_reste);
            cellule.Visible = (cellule.Visible || revelee) && !couverte;
            place = couverte ? place : reste;
        } else {
            const auto la_couvre = [&](const Cellule& autre) { return autre.Couvre(cellule.Horaire()); };
            cellule.Visible |= revelee && std::ranges::none_of(jour, la_couvre);
        }
        const int pas = rangee % 2 == 1 ? decalage : 0;
        Seance& seance = *seances[size_t(i)];
        seance.Montrer(cellule);
        seance.Placer(place.translated((cadre.Horizontal() ? QPoint(0, pas) : QPoint(pas, 0)) - origine));
        seance.setVisible(cellule.Visible);
        if (cellule.Visible && rangee >= semaine.Nb_Seances[size_t(colonne)])
            seance.raise();
    }
    Placer_Entree();
}

// Tab leads to the session that bears the frame, arrows through the others.
void GrilleSemaine::Placer_Entree()
{
    Seance* entree = seances[0];
    if (choisie && semaine.Contient(*choisie) && !Seance_De(*choisie).isHidden())
        entree = &Seance_De(*choisie);
    if (focusProxy() == entree)
        return;
    focusProxy()->setFocusPolicy(Qt::ClickFocus);
    setFocusProxy(entree);
    entree->setFocusPolicy(Qt::StrongFocus);
}

void GrilleSemaine::Placer_Heures()
{
    std::vector<Plan::Heure> lues = cadre.plan.Heures();
    lues.resize(2 * Semaine::rangees);
    lues.insert(lues.end(), cadre.plan.Bouts().begin(), cadre.plan.Bouts().end());
    const bool arabe = cadre.decor.langue == Langue::Arabe;
    const QPoint origine = cadre.Horizontal() ? cadre.Origine_Entete() : cadre.Origine_Corps();
    const int marge = cadre.mesures.Pixels(Plan::gauche) - bord_heures;
    for (size_t i = 0; i < heures.size(); ++i) {
        QLabel& heure = *heures[i];
        heure.setParent(cadre.Horizontal() ? static_cast<QWidget*>(entete) : fond);
        heure.setVisible(lues[i].visible);
        if (i >= cadre.plan.Heures().size() && !lues[i].visible)
            continue;
        QFont police = font();
        police.setPixelSize(cadre.decor.Heures_Renforcees ? 12 : 11);
        police.setBold(!lues[i].fin || cadre.decor.Heures_Renforcees);
        heure.setFont(police);
        heure.setForegroundRole(lues[i].fin ? QPalette::Shadow : QPalette::WindowText);
        heure.setText(cadre.decor.langue == Langue::Francais ? Texte_Heure(lues[i].minutes) : Texte_Minutes(lues[i].minutes));
        const int hauteur = cadre.mesures.Pixels(cadre.plan.Hauteur_Heure());
        if (cadre.Horizontal()) {
            const int milieu = cadre.Pixels(QPoint(lues[i].position, 0), origine).x(), largeur = heure.sizeHint().width();
            heure.setGeometry(milieu - largeur / 2, entete->height() - hauteur, largeur, hauteur);
        } else {
            const int milieu = cadre.Pixels(QPoint(0, lues[i].position), origine).y();
            heure.setAlignment(Qt::AlignAbsolute | Qt::AlignVCenter | (arabe ? Qt::AlignLeft : Qt::AlignRight));
            heure.setGeometry(arabe ? fond->width() - marge : 0, milieu - hauteur / 2, marge, hauteur);
        }
    }
}

void GrilleSemaine::Placer_Conges()
{
    const QString mot = Calendrier::Mot_Conge(cadre.decor.langue);
    conge.Caption = cadre.Horizontal() ? mot + "   " + mot : mot;
    conge.AngleRotate = cadre.Horizontal() ? 0 : 270;
    for (int c = 0; c < Semaine::jours; ++c) {
        conges[size_t(c)]->setVisible(!semaine.feries[size_t(c)].isEmpty());
        if (semaine.feries[size_t(c)].isEmpty())
            continue;
        const QRect jour = cadre.Pixels(cadre.plan.Jour(c), cadre.Origine_Corps());
        TexteTourne texte = conge;
        texte.Font = font();
        texte.Font.setBold(true);
        for (int pixels = pixels_conge; pixels > 12; pixels -= 4) {
            texte.Font.setPixelSize(pixels);
            if (texte.Etendue().width() <= jour.width() && texte.Etendue().height() <= jour.height())
                break;
        }
        conges[size_t(c)]->Montrer(texte);
        conges[size_t(c)]->move(jour.center() - conges[size_t(c)]->rect().center());
        conges[size_t(c)]->raise();
    }
}

void GrilleSemaine::Placer_Entete()
{
    const int haut = cadre.mesures.Pixels(cadre.Origine_Corps().y() - cadre.Origine_Entete().y());
    entete->move(-defilement->horizontalScrollBar()->value(), 0);
    entete->raise();
    const int largeur = cadre.Horizontal() ? 26 : cadre.mesures.Pixels(Plan::gauche) - 16;   // clear of the first hour
    const bool miroir = cadre.decor.langue == Langue::Arabe;
    bouton_horaire->setGeometry(miroir ? entete->width() - largeur - 6 : 6, 5, largeur, 20);
    bouton_horaire->raise();
    defilement->setGeometry(0, haut, width(), std::max(0, height() - haut));
}

// A window that opens at the size that it was given resizes nothing once it is seen.
void GrilleSemaine::showEvent(QShowEvent*)
{
    if (Ajuster_Plan())
        Placer_Tout();
}

void GrilleSemaine::resizeEvent(QResizeEvent*)
{
    if (Ajuster_Plan())
        Placer_Tout();
    else
        Placer_Entete();
}

QSize GrilleSemaine::Taille() const
{
    return {fond->width(), fond->height() + cadre.mesures.Pixels(cadre.Origine_Corps().y() - cadre.Origine_Entete().y())};
}

std::pair<int, int> GrilleSemaine::Bords() const
{
    const QRect jours = cadre.Horizontal() ? QRect(QPoint(), cadre.plan.Taille()).adjusted(75, 0, -75, 0) : cadre.plan.Bandeau();
    const QRect place = cadre.Pixels(jours, {});
    return {std::max(place.left(), 18), place.right() + 1};   // clear of the window's "?"
}

void GrilleSemaine::Choisir(const std::optional<Position>& place)
{
    if (choisie && semaine.Contient(*choisie))
        Seance_De(*choisie).Selectionner(false);
    choisie = place;
    Placer_Entree();
    if (!choisie || !semaine.Contient(*choisie))   // a Sunday, before the first week is shown
        return;
    Seance_De(*choisie).Selectionner(true);
    if (qobject_cast<Seance*>(window()->focusWidget()))
        Seance_De(*choisie).setFocus();   // the keys act on the session that bears the frame
}

void GrilleSemaine::Oublier()
{
    Choisir({});
    revelees = {};
}

std::optional<Position> GrilleSemaine::Sous(const QPoint& ecran) const
{
    if (!defilement->viewport()->rect().contains(defilement->viewport()->mapFromGlobal(ecran)))
        return {};
    const QPoint point = fond->mapFromGlobal(ecran);
    std::optional<Position> trouvee;
    for (int i = 0; i < int(seances.size()); ++i) {
        const Seance& seance = *seances[size_t(i)];
        if (seance.isVisible() && seance.geometry().contains(point) && (!trouvee || !seance.Montree().Vide()))
            trouvee = Place(i);
    }
    return trouvee;
}

void GrilleSemaine::Colorer_Conges(Qt::MouseButton bouton)
{
    if (bouton != Qt::LeftButton && bouton != Qt::RightButton)
        return;
    QColor& couleur = bouton == Qt::LeftButton ? conge.ForeColor : conge.ForeColorBis;
    const QColor choix = QColorDialog::getColor(couleur, this);
    if (!choix.isValid() || choix == Qt::black)
        return;
    couleur = choix;
    Placer_Conges();
}

// An empty place that is not shown comes up where it is clicked.
void GrilleSemaine::Reveler(const QPoint& point)
{
    for (int i = 0; i < int(seances.size()); ++i)
        if (i % Semaine::rangees < semaine.Nb_Seances[size_t(i / Semaine::rangees)] && seances[size_t(i)]->geometry().contains(point))
            revelees[size_t(i)] = true;
    Placer_Seances();
    Placer_Marques();
}

bool GrilleSemaine::Avancer(const ::Seance* depart, int touche)
{
    const QPoint sens = touche == Qt::Key_Left ? QPoint(-1, 0)
        : touche == Qt::Key_Right              ? QPoint(1, 0)
        : touche == Qt::Key_Up                 ? QPoint(0, -1)
        : touche == Qt::Key_Down               ? QPoint(0, 1)
                                               : QPoint();
    if (sens.isNull())
        return false;
    int proche = -1, moindre = INT_MAX;
    for (int i = 0; i < int(seances.size()); ++i) {
        const QPoint chemin = seances[size_t(i)]->geometry().center() - depart->geometry().center();
        const int devant = QPoint::dotProduct(chemin, sens), a_cote = chemin.manhattanLength() - std::abs(devant);
        if (!seances[size_t(i)]->isVisible() || devant <= 0 || devant + 3 * a_cote >= moindre)
            continue;
        moindre = devant + 3 * a_cote;
        proche = i;
    }
    if (proche >= 0) {
        Choisir(Place(proche));
        seances[size_t(proche)]->setFocus();
        defilement->ensureWidgetVisible(seances[size_t(proche)]);
    }
    return true;
}

void GrilleSemaine::Decaler_Rangees(int twips)
{
    decalage = twips;
    Placer_Seances();
    Placer_Marques();
}

bool GrilleSemaine::eventFilter(QObject* objet, QEvent* evenement)
{
    const bool pressee = evenement->type() == QEvent::MouseButtonPress || evenement->type() == QEvent::MouseButtonDblClick;
    const bool relachee = evenement->type() == QEvent::MouseButtonRelease;
    if (evenement->type() == QEvent::KeyPress)
        if (const auto* seance = qobject_cast<::Seance*>(objet))
            return Avancer(seance, static_cast<QKeyEvent*>(evenement)->key());
    if (objet == fond && (pressee || relachee)) {
        const auto* souris = static_cast<QMouseEvent*>(evenement);
        if (souris->button() == Qt::LeftButton && pressee)
            Reveler(souris->position().toPoint());
        if (souris->button() == Qt::RightButton && !disposition.seances.Epreuves)   // there it opens a menu
            Decaler_Rangees(pressee ? pas_decalage : 0);
    }
    if (relachee) {
        const auto fin = heures.begin() + 2 * Semaine::rangees, heure = std::find(heures.begin(), fin, objet);
        if (heure != fin && (heure - heures.begin()) % 2 == 0)
            emit Heure_Pressee(int(heure - heures.begin()) / 2, static_cast<QMouseEvent*>(evenement)->modifiers());
    }
    return QWidget::eventFilter(objet, evenement);
}
