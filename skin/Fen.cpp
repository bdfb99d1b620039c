#include "skin/Fen.h"

#include <QApplication>
#include <QLayout>
#include <QMenu>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <QWindow>

namespace
{
constexpr QMargins marges{CadreSkin::bord, CadreSkin::titre, CadreSkin::bord, CadreSkin::bord};
constexpr int coin = 14;   // a resize that begins here takes two edges

struct Place
{
    CadreSkin::Bouton bouton;
    int depuis_fin;
};
constexpr Place boutons[] = {{CadreSkin::Fermer, 21}, {CadreSkin::Agrandir, 36}, {CadreSkin::Reduire, 50}};

QSize Ajouter(const QSize& taille, int signe)
{
    const auto cote = [&](int pixels, int marge) {
        return pixels == 0 || pixels == QWIDGETSIZE_MAX ? pixels : std::clamp(pixels + signe * marge, 0, QWIDGETSIZE_MAX);
    };
    return {cote(taille.width(), marges.left() + marges.right()), cote(taille.height(), marges.top() + marges.bottom())};
}
}

Fen::Fen(QWidget* fenetre) : QWidget(fenetre), fenetre(fenetre), bulle(nullptr, Qt::ToolTip)
{
    setObjectName("Fen1");
    setMouseTracking(true);
    setFocusPolicy(Qt::NoFocus);
    bulle.setObjectName("Bulle");
    bulle.setMargin(4);
    bulle.setAutoFillBackground(true);
    QPalette couleurs = bulle.palette();
    couleurs.setColor(QPalette::Window, Qt::white);
    couleurs.setColor(QPalette::WindowText, QColor(0, 0, 150));
    bulle.setPalette(couleurs);
    Attach();
}

void Fen::Attach()
{
    avant = Mesurer();
    posees = {Ajouter(avant.minimum, 1), Ajouter(avant.maximum, 1), avant.place.marginsAdded(marges)};
    if (const QScreen* ecran = fenetre->screen()) {
        // The title bar stays on the screen, and a window as wide as the screen does not grow beyond it.
        const QRect libre = ecran->availableGeometry();
        posees.minimum = posees.minimum.boundedTo(libre.size().expandedTo(avant.minimum));
        posees.maximum
            = posees.maximum.boundedTo(avant.maximum.width() == QWIDGETSIZE_MAX ? posees.maximum : libre.size().expandedTo(avant.maximum));
        QRect& place = posees.place;
        place.setSize(place.size().boundedTo(libre.size()));
        place.moveLeft(std::max(libre.left(), std::min(place.left(), libre.right() + 1 - place.width())));
        place.moveTop(std::max(libre.top(), std::min(place.top(), libre.bottom() + 1 - place.height())));
    }
    Encadrer(true);
    fenetre->setContentsMargins(marges);
    Poser(posees);
    posees.place = fenetre->geometry();
    fenetre->installEventFilter(this);
    cadre.actif = fenetre->isActiveWindow();
    Disposer();
    raise();
    show();
}

void Fen::Dettach()
{
    fenetre->removeEventFilter(this);
    bulle.hide();
    hide();
    const Mesures mesures = Mesurer();
    // What nobody changed since comes back as it was; the rest loses the frame.
    const Mesures rendues{mesures.minimum == posees.minimum ? avant.minimum : Ajouter(mesures.minimum, -1),
        mesures.maximum == posees.maximum ? avant.maximum : Ajouter(mesures.maximum, -1),
        mesures.place == posees.place ? avant.place : mesures.place.marginsRemoved(marges)};
    Encadrer(false);
    fenetre->setContentsMargins({});
    Poser(rendues);
}

Fen::Mesures Fen::Mesurer() const
{
    QSize minimum = fenetre->minimumSize();
    if (const QLayout* contenu = fenetre->layout()) {
        const QSize demande = contenu->totalMinimumSize();
        if (minimum.width() == demande.width())
            minimum.setWidth(0);
        if (minimum.height() == demande.height())
            minimum.setHeight(0);
    }
    return {minimum, fenetre->maximumSize(), fenetre->geometry()};
}

void Fen::Poser(const Mesures& mesures)
{
    fenetre->setMinimumSize(mesures.minimum);
    fenetre->setMaximumSize(mesures.maximum);
    if (fenetre->layout())
        fenetre->layout()->activate();
    const bool placee = fenetre->isVisible() || fenetre->testAttribute(Qt::WA_Resized);
    if (placee && !(fenetre->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen)))
        fenetre->isVisible() ? fenetre->setGeometry(mesures.place) : fenetre->resize(mesures.place.size());
}

// Told to the desktop directly: through the widget, the window would be hidden, shown and activated again.
void Fen::Encadrer(bool sans_bureau)
{
    fenetre->overrideWindowFlags(fenetre->windowFlags().setFlag(Qt::FramelessWindowHint, sans_bureau));
    if (QWindow* bureau = fenetre->windowHandle())
        bureau->setFlag(Qt::FramelessWindowHint, sans_bureau);
}

void Fen::Disposer()
{
    setGeometry(fenetre->rect());
    setMask(QRegion(rect()) - rect().marginsRemoved(marges));
    Rafraichir();
}

void Fen::Regler_Image(const QImage& couleurs)
{
    cadre.image = couleurs;
    Disposer();
}

void Fen::Rafraichir()
{
    const Qt::WindowFlags droits = fenetre->windowFlags();
    cadre.taille = size();
    cadre.texte = fenetre->windowTitle().remove("[*]");
    cadre.icone = fenetre->windowIcon().pixmap(16, 16).toImage();
    cadre.maximise = fenetre->isMaximized();
    cadre.reductible = droits.testFlag(Qt::WindowMinimizeButtonHint);
    cadre.agrandissable = droits.testFlag(Qt::WindowMaximizeButtonHint) && Dimensionnable();
    image = cadre.Peindre();
    update();
}

bool Fen::Dimensionnable() const
{
    return fenetre->minimumSize() != fenetre->maximumSize();
}

bool Fen::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet != fenetre)
        return false;
    switch (evenement->type()) {
    case QEvent::Resize:
    case QEvent::WindowStateChange:
        Disposer();
        break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        cadre.actif = evenement->type() == QEvent::WindowActivate;
        [[fallthrough]];
    case QEvent::WindowTitleChange:
    case QEvent::WindowIconChange:
        Rafraichir();
        break;
    case QEvent::KeyPress: {
        // Only what no control and no shortcut of the window took.
        const auto* touche = static_cast<QKeyEvent*>(evenement);
        if (touche->modifiers() != Qt::AltModifier || (touche->key() != Qt::Key_V && touche->key() != Qt::Key_S))
            break;
        QMetaObject::invokeMethod(this, touche->key() == Qt::Key_V ? &Fen::Reglages : &Fen::Fin, Qt::QueuedConnection);
        return true;
    }
    default:
        break;
    }
    return false;
}

bool Fen::event(QEvent* evenement)
{
    if (evenement->type() == QEvent::ToolTip) {
        Montrer_Bulle(static_cast<QHelpEvent*>(evenement)->globalPos());
        return true;
    }
    return QWidget::event(evenement);
}

void Fen::paintEvent(QPaintEvent*)
{
    QPainter(this).drawImage(0, 0, image);
}

CadreSkin::Bouton Fen::Bouton_Sous(const QPoint& point) const
{
    for (const auto& [bouton, depuis_fin] : boutons)
        if (QRect(width() - depuis_fin, 9, 13, 13).contains(point) && (bouton != CadreSkin::Reduire || cadre.reductible)
            && (bouton != CadreSkin::Agrandir || cadre.agrandissable))
            return bouton;
    return CadreSkin::Aucun;
}

Qt::Edges Fen::Bords_Sous(const QPoint& point) const
{
    if (!Dimensionnable() || cadre.maximise)
        return {};
    const int haut = 5, bord = CadreSkin::bord;   // the rest of the title bar moves the window
    if (point.x() >= bord && point.x() < width() - bord && point.y() >= haut && point.y() < height() - bord)
        return {};
    Qt::Edges bords;
    bords.setFlag(Qt::LeftEdge, point.x() < coin);
    bords.setFlag(Qt::RightEdge, point.x() >= width() - coin);
    bords.setFlag(Qt::TopEdge, point.y() < coin);
    bords.setFlag(Qt::BottomEdge, point.y() >= height() - coin);
    return bords;
}

void Fen::Survoler(CadreSkin::Bouton bouton)
{
    if (std::exchange(cadre.survole, bouton) == bouton)
        return;
    bulle.hide();
    Rafraichir();
}

void Fen::mousePressEvent(QMouseEvent* evenement)
{
    bulle.hide();
    const QPoint point = evenement->position().toPoint();
    if (evenement->button() == Qt::RightButton && point.y() < CadreSkin::titre)
        return Menu_Systeme(evenement->globalPosition().toPoint());
    if (evenement->button() != Qt::LeftButton)
        return;
    cadre.enfonce = Bouton_Sous(point);
    presse = point;
    glisse = cadre.enfonce == CadreSkin::Aucun;
    Rafraichir();
}

void Fen::mouseMoveEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint();
    if (!(evenement->buttons() & Qt::LeftButton)) {
        const Qt::Edges bords = Bords_Sous(point);
        const bool montant = bords == (Qt::LeftEdge | Qt::BottomEdge) || bords == (Qt::RightEdge | Qt::TopEdge);
        setCursor(!bords || Bouton_Sous(point) ? Qt::ArrowCursor
                : montant                      ? Qt::SizeBDiagCursor
                : bords & (Qt::LeftEdge | Qt::RightEdge)
                ? (bords & (Qt::TopEdge | Qt::BottomEdge) ? Qt::SizeFDiagCursor : Qt::SizeHorCursor)
                : Qt::SizeVerCursor);
        return Survoler(Bouton_Sous(point));
    }
    // Not at the press: the desktop would take the second click of a double click.
    if (!glisse || (point - presse).manhattanLength() < 3)
        return;
    glisse = false;
    if (const Qt::Edges bords = Bords_Sous(presse))
        fenetre->windowHandle()->startSystemResize(bords);
    else if (presse.y() < CadreSkin::titre)
        fenetre->windowHandle()->startSystemMove();
}

void Fen::mouseReleaseEvent(QMouseEvent* evenement)
{
    glisse = false;
    const CadreSkin::Bouton enfonce = std::exchange(cadre.enfonce, CadreSkin::Aucun);
    Rafraichir();
    // Afterwards: the window may be gone once it is closed.
    if (enfonce != CadreSkin::Aucun && enfonce == Bouton_Sous(evenement->position().toPoint()))
        QMetaObject::invokeMethod(
            this, [this, enfonce] { Agir(enfonce); }, Qt::QueuedConnection);
}

void Fen::mouseDoubleClickEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint();
    if (evenement->button() == Qt::LeftButton && point.y() < CadreSkin::titre && cadre.agrandissable && !Bouton_Sous(point))
        Agir(CadreSkin::Agrandir);
}

void Fen::leaveEvent(QEvent*)
{
    Survoler(CadreSkin::Aucun);
}

void Fen::Agir(CadreSkin::Bouton bouton)
{
    switch (bouton) {
    case CadreSkin::Fermer:
        fenetre->close();
        break;
    case CadreSkin::Reduire:
        fenetre->setWindowState(fenetre->windowState() | Qt::WindowMinimized);
        break;
    case CadreSkin::Agrandir:
        fenetre->setWindowState(fenetre->windowState() ^ Qt::WindowMaximized);
        break;
    case CadreSkin::Outil:
        emit Reglages();
        break;
    case CadreSkin::Aucun:
        break;
    }
}

void Fen::Menu_Systeme(const QPoint& ecran)
{
    auto* menu = new QMenu(this);
    menu->setObjectName("MenuSysteme");
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto ajouter = [&](const QString& texte, CadreSkin::Bouton bouton, bool permis) {
        menu->addAction(
                texte, this, [this, bouton] { Agir(bouton); }, Qt::QueuedConnection)
            ->setEnabled(permis);
    };
    ajouter("Réduire", CadreSkin::Reduire, cadre.reductible);
    ajouter(cadre.maximise ? "Restaurer" : "Agrandir", CadreSkin::Agrandir, cadre.agrandissable);
    ajouter("Fermer", CadreSkin::Fermer, true);
    menu->addSeparator();
    menu->addAction("Settings\tAlt+V", this, &Fen::Reglages, Qt::QueuedConnection);
    menu->addAction("End of &Skin\tAlt+S", this, &Fen::Fin, Qt::QueuedConnection);
    menu->popup(ecran);
}

void Fen::Montrer_Bulle(const QPoint& ecran)
{
    const QString textes[] = {{}, "Réduire", cadre.maximise ? "Restaurer" : "Agrandir", "Fermer"};
    const QString& texte = textes[Bouton_Sous(mapFromGlobal(ecran))];
    bulle.setText(texte);
    bulle.adjustSize();
    bulle.move(ecran + QPoint(-bulle.width() / 2, 18));
    bulle.setVisible(!texte.isEmpty());
}
