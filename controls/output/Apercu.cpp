#include "controls/output/Apercu.h"

#include "controls/look/Apparence.h"
#include "platform/Twips.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>

namespace
{
constexpr double pixels_par_pouce = 96;
constexpr double zoom_min = 0.2, zoom_max = 4, pas_zoom = 1.15;
constexpr int bordure = 12;                   // pixels of ground around the sheet
constexpr int crans_pour_tourner = 2 * 120;   // a single notch too many must not turn the page
}

Apercu::Apercu(QWidget* parent) : QAbstractScrollArea(parent)
{
    setLayoutDirection(Qt::LeftToRight);
    setFrameShape(QFrame::NoFrame);
    // A bar that came and went would change the width that the sheet is fitted to, and so call for itself.
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    viewport()->setMouseTracking(true);
    horizontalScrollBar()->setSingleStep(24);
    verticalScrollBar()->setSingleStep(24);
}

void Apercu::Montrer(Page nouvelle, int rang)
{
    page = std::move(nouvelle);
    feuille = std::clamp(rang, 0, page.Nombre() - 1);
    dessin = {};
    Disposer();
}

void Apercu::Aller_A(int rang)
{
    feuille = std::clamp(rang, 0, page.Nombre() - 1);
    dessin = {};
    verticalScrollBar()->setValue(0);
    viewport()->update();
}

void Apercu::Zoomer(double facteur)
{
    const QPoint milieu = viewport()->rect().center();
    const QPoint regarde = En_Twips(milieu);
    a_la_largeur = false;
    zoom = std::clamp(facteur, zoom_min, zoom_max);
    dessin = {};
    Disposer();

    const QPoint derive = En_Pixels(QRect(regarde, QSize(1, 1))).topLeft() - milieu;
    horizontalScrollBar()->setValue(horizontalScrollBar()->value() + derive.x());
    verticalScrollBar()->setValue(verticalScrollBar()->value() + derive.y());
}

double Apercu::Pixels_Par_Twip() const
{
    return zoom / Twips::par_pixel;
}

QRect Apercu::Papier() const
{
    const QSize taille(int(page.Width() * Pixels_Par_Twip()), int(page.Height() * Pixels_Par_Twip()));
    return {QPoint(std::max(bordure, (viewport()->width() - taille.width()) / 2) - horizontalScrollBar()->value(),
                bordure - verticalScrollBar()->value()),
        taille};
}

QPoint Apercu::En_Twips(const QPoint& pixel) const
{
    return (pixel - Papier().topLeft()) / Pixels_Par_Twip() + QPoint(page.ScaleLeft - Page::Marge, -Page::Marge);
}

QRect Apercu::En_Pixels(const QRect& twips) const
{
    const QPoint coin = twips.topLeft() + QPoint(Page::Marge - page.ScaleLeft, Page::Marge);
    return {Papier().topLeft() + coin * Pixels_Par_Twip(), (twips.size() * Pixels_Par_Twip()).expandedTo({1, 1})};
}

void Apercu::Rendre_Visible(const QRect& twips)
{
    const QRect place = En_Pixels(twips).marginsAdded({bordure, bordure, bordure, bordure});
    const auto amener = [](QScrollBar* barre, int debut, int fin, int etendue) {
        barre->setValue(barre->value() + std::min(debut, std::max(0, fin - etendue)));
    };
    amener(horizontalScrollBar(), place.left(), place.right(), viewport()->width());
    amener(verticalScrollBar(), place.top(), place.bottom(), viewport()->height());
}

void Apercu::Poser(QWidget* controle, const QRect& twips)
{
    std::erase_if(controles, [&](const auto& pose) { return !pose.first || pose.first == controle; });
    controle->setParent(viewport());
    controles.emplace_back(controle, twips);
    controle->setGeometry(En_Pixels(twips));
    controle->show();
}

void Apercu::Placer_Controles()
{
    for (const auto& [controle, twips] : controles)
        if (controle)
            controle->setGeometry(En_Pixels(twips));
}

void Apercu::Disposer()
{
    const QSize place = viewport()->size() - QSize(2 * bordure, 2 * bordure);
    const double avant = zoom;
    if (a_la_largeur)
        zoom = std::clamp(double(place.width()) * Twips::par_pixel / page.Width(), zoom_min, zoom_max);
    const QSize deborde = Papier().size() - place;
    horizontalScrollBar()->setRange(0, std::max(0, deborde.width()));
    horizontalScrollBar()->setPageStep(place.width());
    verticalScrollBar()->setRange(0, std::max(0, deborde.height()));
    verticalScrollBar()->setPageStep(place.height());
    Placer_Controles();
    viewport()->update();
    if (zoom != avant)
        dessin = {};
}

void Apercu::paintEvent(QPaintEvent*)
{
    const QRect papier = Papier();
    if (dessin.isNull()) {
        dessin = QPixmap(papier.size() * devicePixelRatio());
        dessin.setDevicePixelRatio(devicePixelRatio());
        dessin.fill(Qt::white);
        QPainter encreur(&dessin);
        page.Dessiner(feuille, encreur, pixels_par_pouce * zoom);
    }
    QPainter peintre(viewport());
    peintre.fillRect(viewport()->rect(), QColor(Couleurs::Filet));
    peintre.fillRect(papier.adjusted(-1, -1, 2, 2), QColor(Couleurs::Bord));
    peintre.drawPixmap(papier.topLeft(), dessin);
}

void Apercu::scrollContentsBy(int, int)
{
    Placer_Controles();
    viewport()->update();
}

bool Apercu::viewportEvent(QEvent* evenement)
{
    if (evenement->type() != QEvent::ToolTip || !bulle)
        return QAbstractScrollArea::viewportEvent(evenement);
    const auto* aide = static_cast<QHelpEvent*>(evenement);
    QToolTip::showText(aide->globalPos(), bulle(En_Twips(aide->pos())), viewport());
    return true;
}

void Apercu::mousePressEvent(QMouseEvent* souris)
{
    prise = Prise{souris->pos(), En_Twips(souris->pos())};
}

void Apercu::mouseMoveEvent(QMouseEvent* souris)
{
    if (prise && souris->buttons() & Qt::LeftButton)
        prise->glissee |= (souris->pos() - prise->pixel).manhattanLength() >= QApplication::startDragDistance();
    else if (curseur)
        viewport()->setCursor(curseur(En_Twips(souris->pos())));
}

void Apercu::mouseReleaseEvent(QMouseEvent* souris)
{
    const std::optional<Prise> finie = std::exchange(prise, std::nullopt);
    if (finie && !finie->glissee)
        emit Clic(finie->twips, souris->button());
}

void Apercu::mouseDoubleClickEvent(QMouseEvent* souris)
{
    if (souris->button() == Qt::LeftButton)
        emit Double_Clic(En_Twips(souris->pos()));
}

bool Apercu::Au_Bout(int sens) const
{
    const QScrollBar* barre = verticalScrollBar();
    return barre->value() == (sens < 0 ? barre->minimum() : barre->maximum());
}

void Apercu::wheelEvent(QWheelEvent* roue)
{
    const int tour = roue->angleDelta().y();
    const int sens = tour > 0 ? -1 : 1;
    if (roue->modifiers() & Qt::ControlModifier) {
        Zoomer(zoom * std::pow(pas_zoom, tour / 120.0));
    } else if (tour == 0 || !Au_Bout(sens)) {
        roue_au_bout = 0;
        QAbstractScrollArea::wheelEvent(roue);
    } else if (roue_au_bout += tour; std::abs(roue_au_bout) >= crans_pour_tourner) {
        roue_au_bout = 0;
        emit Bout_Depasse(sens);
    }
}

void Apercu::keyPressEvent(QKeyEvent* touche)
{
    const int code = touche->key();
    const int sens = code == Qt::Key_PageDown ? 1 : code == Qt::Key_PageUp ? -1 : 0;
    if (touche->modifiers() & Qt::ControlModifier && (code == Qt::Key_Plus || code == Qt::Key_Minus))
        Zoomer(code == Qt::Key_Plus ? zoom * pas_zoom : zoom / pas_zoom);
    else if (sens != 0 && Au_Bout(sens))
        emit Bout_Depasse(sens);
    else
        QAbstractScrollArea::keyPressEvent(touche);
}
