#include "controls/week/PanneauCommandes.h"

#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "controls/look/Touche.h"
#include "controls/week/Colonnes.h"
#include "controls/week/Seance.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tabulation.h"

#include <QApplication>
#include <QBoxLayout>
#include <QComboBox>
#include <QLabel>
#include <QMetaMethod>
#include <QMouseEvent>
#include <QPainter>
#include <QRadioButton>
#include <QScrollBar>
#include <QToolButton>

namespace
{
constexpr int hauteur_bande = 134, marge_bande = 4;
constexpr int largeur_section = 176;
constexpr int bord = 10, barre = 12;   // room for a scroll bar
}

QWidget* Panneau::Section(const QString& nom, const QString& titre, const std::vector<QWidget*>& fin)
{
    auto* section = new QWidget;
    auto* lignes = new QVBoxLayout(section);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(Apparence::Pas);
    auto* entete = new QHBoxLayout;
    entete->setSpacing(2);
    entete->addWidget(Apparence::Titre(nom, titre), 1);
    for (QWidget* partie : fin)
        entete->addWidget(partie);
    lignes->addLayout(entete);
    return section;
}

QComboBox* Panneau::Liste(const QString& nom)
{
    auto* liste = Nomme<QComboBox>(nom);
    liste->setProperty(ClavierListes::a_la_molette, true);
    liste->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    liste->setMinimumContentsLength(6);
    liste->setMaxVisibleItems(24);
    return liste;
}

void Panneau::Remplir_Noms(QComboBox* liste, const std::vector<Listes::Nom>& noms, const QString& choisi)
{
    const QSignalBlocker silence(liste);
    liste->clear();
    for (const Listes::Nom& nom : noms)
        liste->addItem(nom.montre, nom.nom);
    liste->setCurrentIndex(std::max(liste->findData(choisi, Qt::UserRole, Qt::MatchFixedString), noms.empty() ? -1 : 0));
}

void Panneau::Remplir_Tranches(QComboBox* liste, const std::vector<Calendrier::Tranche>& tranches, Langue langue)
{
    const QSignalBlocker silence(liste);
    liste->clear();
    for (const Calendrier::Tranche& tranche : tranches)
        liste->addItem(tranche.Nom_Montre(langue));
}

QStringList Panneau::Noms(const QComboBox* liste)
{
    QStringList noms;
    for (int i = 0; i < liste->count(); ++i)
        noms << liste->itemData(i).toString();
    return noms;
}

bool Panneau::Commence_Un_Nom(const QWidget* fenetre, const QKeyEvent* touche)
{
    const bool libre = qobject_cast<Seance*>(fenetre->focusWidget()) || qobject_cast<QRadioButton*>(fenetre->focusWidget());
    return Lire_Touche(touche) == Touche::Lettre && touche->text()[0].isLetterOrNumber() && libre
        && QApplication::mouseButtons() == Qt::NoButton;
}

void Panneau::Taper_Nom(QComboBox* liste, QKeyEvent* lettre)
{
    if (!liste->isEnabled())
        return;
    liste->setFocus();
    QApplication::sendEvent(liste, lettre);
}

QToolButton* Panneau::Bouton_Verifier(const QString& nom)
{
    auto* bouton = Nomme<QToolButton>(nom);
    bouton->setText("Vérifier");
    bouton->setCheckable(true);
    bouton->setFocusPolicy(Qt::TabFocus);
    bouton->setFixedHeight(20);
    return bouton;
}

PanneauCommandes::PanneauCommandes()
{
    setObjectName("PictCmd");
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    auto* interieur = new QWidget;
    sections = new Colonnes(interieur);
    interieur->installEventFilter(this);
    setWidget(interieur);
    for (const QScrollBar* glissiere : {horizontalScrollBar(), verticalScrollBar()})
        connect(glissiere, &QScrollBar::rangeChanged, this, &PanneauCommandes::Loger_Barre, Qt::QueuedConnection);
}

int PanneauCommandes::Largeur(bool arabe)
{
    return arabe ? 2 * barre + largeur_section + bord : largeur;
}

void PanneauCommandes::Ajouter(QWidget* section, Place place)
{
    section->setMinimumWidth(largeur_section);
    const auto rang = places.insert(std::ranges::upper_bound(places, place), place);
    sections->Inserer(int(rang - places.begin()), section);
}

// Between the panel and the grid there is room for the scroll bar of the grid, at the edge of the window for its own;
// in Arabic its own stands on the left.
void PanneauCommandes::Disposer_Panneau_Droite(bool gauche)
{
    sections->En_Bande({});
    const bool barre_a_gauche = gauche || isRightToLeft();
    const int debut = barre_a_gauche ? barre : 0, fin = gauche ? bord : barre_a_gauche ? bord / 2 : barre;
    marges = {debut, 5, fin, 3};
    setFrameShape(QFrame::NoFrame);
    setMinimumSize(debut + largeur_section + fin, 0);
    setMaximumSize(debut + largeur_section + fin, QWIDGETSIZE_MAX);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    Loger_Barre();
    Ordonner_Tabulation(widget());
}

void PanneauCommandes::Disposer_Panneau_Bas()
{
    sections->En_Bande(hauteur_bande - 2 * marge_bande);
    sections->setContentsMargins(bord, marge_bande, bord, marge_bande);
    setFrameShape(QFrame::NoFrame);
    setMinimumWidth(0);
    setMaximumWidth(QWIDGETSIZE_MAX);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    Loger_Barre();
    Ordonner_Tabulation(widget());
}

// A scroll bar takes nothing from the sections, or they would scroll both ways: the strip grows by it, the column gives it its margin.
void PanneauCommandes::Loger_Barre()
{
    if (frameShape() != QFrame::NoFrame)
        return;
    if (horizontalScrollBarPolicy() == Qt::ScrollBarAsNeeded)
        return setFixedHeight(hauteur_bande + (horizontalScrollBar()->maximum() > 0 ? barre : 0));
    const int prise_par_la_barre = verticalScrollBar()->maximum() > 0 ? barre : 0;
    QMargins restantes = marges;
    if (isRightToLeft())
        restantes.setLeft(marges.left() - prise_par_la_barre);
    else
        restantes.setRight(std::max(0, marges.right() - prise_par_la_barre));
    sections->setContentsMargins(restantes);
}

// It leaves its place in the window, with an edge and no larger than what it holds.
void PanneauCommandes::Detacher()
{
    if (frameShape() != QFrame::NoFrame)
        return;
    setFrameStyle(QFrame::Box | QFrame::Plain);
    emit Detache();
    setMinimumSize(0, 0);
    setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    sections->setContentsMargins(bord, 8, bord, 4);
    resize(widget()->sizeHint().boundedTo(parentWidget()->size()) + QSize(2, 2) * frameWidth());
    raise();
}

void PanneauCommandes::Peindre_Filets()
{
    QPainter peintre(widget());
    for (const QRect& filet : sections->Filets())
        peintre.fillRect(filet, palette().color(Apparence::Role_Filet));
}

bool PanneauCommandes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == widget() && evenement->type() == QEvent::Paint)
        Peindre_Filets();
    if (objet == widget() && evenement->type() == QEvent::Show)   // every room has added its controls by now
        Ordonner_Tabulation(widget());
    if (evenement->type() == QEvent::MouseButtonPress && isSignalConnected(QMetaMethod::fromSignal(&PanneauCommandes::Detache)))
        prise = mapFromGlobal(static_cast<QMouseEvent*>(evenement)->globalPosition().toPoint());
    if (evenement->type() == QEvent::MouseButtonRelease)
        prise.reset();
    if (evenement->type() == QEvent::MouseMove && prise) {
        const QPoint ecran = static_cast<QMouseEvent*>(evenement)->globalPosition().toPoint();
        if ((mapFromGlobal(ecran) - *prise).manhattanLength() >= QApplication::startDragDistance()) {
            Detacher();
            const QPoint place = parentWidget()->mapFromGlobal(ecran) - *prise;
            const QSize libre = (parentWidget()->size() - size()).expandedTo({0, 0});
            move(std::clamp(place.x(), 0, libre.width()), std::clamp(place.y(), 0, libre.height()));   // wholly in sight
        }
    }
    return QScrollArea::eventFilter(objet, evenement);
}
