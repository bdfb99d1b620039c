#include "timetable/window/PanneauCommandes.h"

#include "controls/look/Apparence.h"

#include <QApplication>
#include <QBoxLayout>
#include <QMouseEvent>
#include <QPainter>

namespace
{
constexpr int hauteur_bande = 128;
constexpr int largeur_section = 176;
constexpr int bord = 10, barre = 12;   // room for a scroll bar
}

PanneauCommandes::PanneauCommandes()
{
    setObjectName("PictCmd");
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    auto* interieur = new QWidget;
    sections = new QBoxLayout(QBoxLayout::TopToBottom, interieur);
    sections->addStretch();
    interieur->installEventFilter(this);
    setWidget(interieur);
}

void PanneauCommandes::Ajouter(QWidget* section, Place place)
{
    section->setMinimumWidth(largeur_section);
    const auto rang = places.insert(std::ranges::upper_bound(places, place), place);
    sections->insertWidget(int(rang - places.begin()), section, 0, Qt::AlignTop);
}

// Between the panel and the grid there is room for the scroll bar of the grid, at the edge of the window for its own;
// in Arabic its own stands on the left.
void PanneauCommandes::Disposer_Panneau_Droite(bool gauche)
{
    sections->setDirection(QBoxLayout::TopToBottom);
    const bool barre_a_gauche = gauche || isRightToLeft();
    const int debut = barre_a_gauche ? barre : 0, fin = gauche ? bord : barre_a_gauche ? bord / 2 : barre;
    sections->setContentsMargins(debut, 8, fin, 4);
    sections->setSpacing(11);
    setFrameShape(QFrame::NoFrame);
    setMinimumSize(debut + largeur_section + fin, 0);
    setMaximumSize(debut + largeur_section + fin, QWIDGETSIZE_MAX);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void PanneauCommandes::Disposer_Panneau_Bas()
{
    sections->setDirection(QBoxLayout::LeftToRight);
    sections->setContentsMargins(bord, 8, bord, 4);
    sections->setSpacing(20);
    setFrameShape(QFrame::NoFrame);
    setMinimumSize(0, hauteur_bande);
    setMaximumSize(QWIDGETSIZE_MAX, hauteur_bande);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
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

// A hairline before each section but the first.
void PanneauCommandes::Peindre_Filets()
{
    QPainter peintre(widget());
    const QRect tout = sections->contentsRect();
    const int ecart = sections->spacing() / 2 + 1;
    bool premiere = true;
    for (int i = 0; i < sections->count(); ++i) {
        const QWidget* section = sections->itemAt(i)->widget();
        if (!section || section->isHidden() || std::exchange(premiere, false))
            continue;
        const int x = isRightToLeft() ? section->geometry().right() + ecart : section->x() - ecart;
        const QRect filet = sections->direction() == QBoxLayout::TopToBottom
            ? QRect(section->x(), section->y() - ecart, section->width(), 1)
            : QRect(x, tout.top(), 1, tout.height());
        peintre.fillRect(filet, palette().color(Apparence::Role_Filet));
    }
}

bool PanneauCommandes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == widget() && evenement->type() == QEvent::Paint)
        Peindre_Filets();
    if (objet == widget() && evenement->type() == QEvent::LayoutRequest)
        widget()->update();   // the hairlines move with the sections
    if (evenement->type() == QEvent::MouseButtonPress)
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
