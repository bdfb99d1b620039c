#include "timetable/window/PanneauCommandes.h"

#include <QApplication>
#include <QBoxLayout>
#include <QMouseEvent>

namespace
{
constexpr int hauteur_bande = 128;
constexpr int largeur_section = 178;
}

PanneauCommandes::PanneauCommandes()
{
    setObjectName("PictCmd");
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    auto* interieur = new QWidget;
    sections = new QBoxLayout(QBoxLayout::TopToBottom, interieur);
    sections->setContentsMargins(10, 8, 10, 4);
    sections->addStretch();
    interieur->installEventFilter(this);
    setWidget(interieur);
    Disposer_Panneau_Droite();
}

void PanneauCommandes::Ajouter(QWidget* section)
{
    section->setMinimumWidth(largeur_section);
    sections->insertWidget(sections->count() - 1, section, 0, Qt::AlignTop);
}

void PanneauCommandes::Disposer_Panneau_Droite()
{
    sections->setDirection(QBoxLayout::TopToBottom);
    sections->setSpacing(10);
    setMinimumSize(largeur, 0);
    setMaximumSize(largeur, QWIDGETSIZE_MAX);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void PanneauCommandes::Disposer_Panneau_Bas()
{
    sections->setDirection(QBoxLayout::LeftToRight);
    sections->setSpacing(20);
    setMinimumSize(0, hauteur_bande);
    setMaximumSize(QWIDGETSIZE_MAX, hauteur_bande);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
}

bool PanneauCommandes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonPress)
        prise = mapFromGlobal(static_cast<QMouseEvent*>(evenement)->globalPosition().toPoint());
    if (evenement->type() == QEvent::MouseButtonRelease)
        prise.reset();
    if (evenement->type() == QEvent::MouseMove && prise) {
        const QPoint ecran = static_cast<QMouseEvent*>(evenement)->globalPosition().toPoint();
        if ((mapFromGlobal(ecran) - *prise).manhattanLength() >= QApplication::startDragDistance()) {
            emit Detache();
            raise();
            move(parentWidget()->mapFromGlobal(ecran) - *prise);
        }
    }
    return QScrollArea::eventFilter(objet, evenement);
}
