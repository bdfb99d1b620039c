#include "skin/Fen.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"
#include "skin/ImageSkin.h"
#include "controls/forms/Controles.h"

#include <QApplication>
#include <QLayout>
#include <QMenu>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <QWindow>

namespace
{
constexpr int bords = 2 * CadreSkin::bord, hauts = CadreSkin::titre + CadreSkin::bord;
constexpr int coin = 14;   // a resize that begins here takes two edges

QSize Ajouter(const QSize& taille, int signe)
{
    const auto cote = [&](int pixels, int marge) {
        return pixels == 0 || pixels == QWIDGETSIZE_MAX ? pixels : std::clamp(pixels + signe * marge, 0, QWIDGETSIZE_MAX);
    };
    return {cote(taille.width(), bords), cote(taille.height(), hauts)};
}

Qt::CursorShape Forme(Qt::Edges bords)
{
    const bool cote = bords & (Qt::LeftEdge | Qt::RightEdge), hauteur = bords & (Qt::TopEdge | Qt::BottomEdge);
    if (cote && hauteur)
        return bords.testFlag(Qt::LeftEdge) == bords.testFlag(Qt::TopEdge) ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor;
    return cote ? Qt::SizeHorCursor : hauteur ? Qt::SizeVerCursor : Qt::ArrowCursor;
}

QPalette Couleurs_Menu(QRgb fond, QRgb texte)
{
    QPalette couleurs;
    for (const auto role : {QPalette::Window, QPalette::Base, QPalette::Button, Apparence::Role_Surface})
        couleurs.setColor(role, QColor(fond));
    const QRgb encre = Couleurs::Lisible(texte, fond);
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
        couleurs.setColor(role, QColor(encre));
        couleurs.setColor(QPalette::Disabled, role, QColor(Couleurs::Meler(encre, fond, 0.45)));
    }
    return couleurs;
}

// The menus that hang on a bar or a menu, and theirs.
void Colorer_Sous_Menus(const QWidget* support, const QPalette& couleurs)
{
    for (const QAction* entree : support->actions())
        if (QMenu* menu = entree->menu()) {
            menu->setPalette(couleurs);
            Colorer_Sous_Menus(menu, couleurs);
        }
}

// Alt+V and Alt+S, taken before the focused field would type their letter. A shortcut of the window comes before both.
class Touches : public QObject
{
public:
    explicit Touches(Fen* cadre) : QObject(cadre), cadre(cadre) { qApp->installEventFilter(this); }

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override
    {
        if (evenement->type() != QEvent::KeyPress || !objet->isWidgetType() || static_cast<QWidget*>(objet)->window() != cadre->window())
            return false;
        const auto* touche = static_cast<QKeyEvent*>(evenement);
        if (touche->modifiers() != Qt::AltModifier || (touche->key() != Qt::Key_V && touche->key() != Qt::Key_S))
            return false;
        QMetaObject::invokeMethod(cadre, touche->key() == Qt::Key_V ? &Fen::Reglages : &Fen::Fin, Qt::QueuedConnection);
        return true;
    }

private:
    Fen* cadre;
};
}

Fen::Fen(QWidget* fenetre, const QImage& image, bool IsToolBox)
    : QWidget(fenetre), fenetre(fenetre), barre(fenetre->layout() ? qobject_cast<QMenuBar*>(fenetre->layout()->menuBar()) : nullptr),
      bulle(nullptr, Qt::ToolTip), touches(new Touches(this))
{
    cadre.outil = IsToolBox;
    setObjectName("Fen1");
    setMouseTracking(true);
    setFocusPolicy(Qt::NoFocus);
    setContextMenuPolicy(Qt::PreventContextMenu);   // or the window would open its own over that of the title
    bulle.setObjectName("Bulle");
    bulle.setMargin(4);
    bulle.setAutoFillBackground(true);
    QPalette couleurs = bulle.palette();
    couleurs.setColor(QPalette::Window, Qt::white);
    couleurs.setColor(QPalette::WindowText, QColor(0, 0, 150));
    bulle.setPalette(couleurs);
    Attach();
    Regler_Image(image);
}

void Fen::Attach()
{
    avant = Mesurer();
    titre_bureau = avant.place.top() - fenetre->frameGeometry().top();
    posees = {Ajouter(avant.minimum, 1), Ajouter(avant.maximum, 1), avant.place};
    QRect& place = posees.place;
    place.moveTopLeft({place.left() - CadreSkin::bord, fenetre->frameGeometry().top()});
    place.setSize(Ajouter(place.size(), 1));
    // A window as wide as the screen doesn't grow beyond it; Marges keeps the width of its content.
    const QRect libre = fenetre->screen()->availableGeometry();
    const auto borner = [&](int voulue, int ancienne) { return std::min(voulue, std::max(ancienne, libre.width())); };
    posees.minimum.setWidth(borner(posees.minimum.width(), avant.minimum.width()));
    posees.maximum.setWidth(borner(posees.maximum.width(), avant.maximum.width()));
    place.setWidth(borner(place.width(), avant.place.width()));
    place.moveLeft(std::max(libre.left(), std::min(place.left(), libre.right() + 1 - place.width())));
    place.setBottom(std::min(place.bottom(), std::max(libre.bottom(), avant.place.bottom())));
    Encadrer(true);
    fenetre->setContentsMargins(Marges(place.size()));
    if (barre) {
        couleurs_barre = barre->palette();
        barre->setFixedHeight(CadreSkin::menu);
    }
    Poser(posees);
    posees.place = fenetre->geometry();
    fenetre->installEventFilter(this);
    cadre.actif = fenetre->isActiveWindow();
    raise();
    show();
}

void Fen::Dettach()
{
    fenetre->removeEventFilter(this);
    qApp->removeEventFilter(touches);
    bulle.hide();
    hide();
    const Mesures mesures = Mesurer();
    // What nobody changed since comes back as it was; the rest loses the frame.
    const Mesures rendues{mesures.minimum == posees.minimum ? avant.minimum : Ajouter(mesures.minimum, -1),
        mesures.maximum == posees.maximum ? avant.maximum : Ajouter(mesures.maximum, -1),
        mesures.place == posees.place ? avant.place
                                      : mesures.place.marginsRemoved(Marges(size())).translated(0, titre_bureau - CadreSkin::titre)};
    fenetre->clearMask();
    Encadrer(false);
    fenetre->setContentsMargins({});
    if (barre) {
        barre->setMinimumHeight(0);
        barre->setMaximumHeight(QWIDGETSIZE_MAX);
        barre->setPalette(couleurs_barre);
        Colorer_Sous_Menus(barre, {});
    }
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

// The borders give way where the screen ends.
QMargins Fen::Marges(const QSize& taille) const
{
    const int cote = taille.width() < fenetre->screen()->availableGeometry().width() ? CadreSkin::bord : 0;
    return {cote, CadreSkin::titre, cote, fenetre->isMaximized() ? 0 : CadreSkin::bord};
}

void Fen::Disposer()
{
    setGeometry(fenetre->rect());
    const QMargins marges = Marges(size());
    fenetre->setContentsMargins(marges);
    Rafraichir();
    QRect contenu = rect().marginsRemoved(marges);
    if (!entrees.isEmpty())
        contenu.setTop(contenu.top() + CadreSkin::menu);
    QRegion visible = QRegion(rect()) - contenu;
    if (const QWidget* coin = barre ? barre->cornerWidget() : nullptr; coin && coin->isVisible())
        visible -= QRect(coin->mapTo(fenetre, QPoint()), coin->size());
    setMask(visible);
    if (cadre.maximise)
        fenetre->clearMask();
    else
        fenetre->setMask(cadre.Construire_Region());
}

void Fen::Regler_Image(const QImage& couleurs)
{
    cadre.image = couleurs;
    if (barre)
        Colorer_Menus();
    Disposer();
}

void Fen::Colorer_Menus()
{
    const ImageSkin::Teintes teintes = ImageSkin::Lire_Couleurs_Skin(cadre.image);
    QPalette palette = couleurs_barre;   // what stands in its corner shows on the strip
    for (const auto role : {QPalette::Window, Apparence::Role_Surface})
        palette.setColor(role, teintes.barre_menu);
    for (const auto role : {QPalette::WindowText, QPalette::ButtonText, Apparence::Role_Doux})
        palette.setColor(role, teintes.Bar_Text);
    barre->setPalette(palette);
    Colorer_Sous_Menus(barre, Couleurs_Menu(teintes.barre_menu, teintes.Bar_Text));
}

void Fen::Lire_Menu()
{
    entrees.clear();
    cadre.menus.clear();
    if (!barre || !barre->isVisibleTo(fenetre))
        return;
    for (QAction* entree : barre->actions())
        if (entree->isVisible() && !entree->isSeparator()) {
            entrees << entree;
            cadre.menus << entree->text();
        }
}

void Fen::Rafraichir()
{
    Lire_Menu();
    const Qt::WindowFlags droits = fenetre->windowFlags();
    cadre.taille = size();
    cadre.police = QApplication::font();
    cadre.droite_a_gauche = QApplication::isRightToLeft();
    cadre.texte = fenetre->windowTitle().remove("[*]");
    if (const QString emploi = QGuiApplication::applicationDisplayName(); emploi != QCoreApplication::applicationName())
        cadre.texte += " — " + emploi;   // as the desktop does
    cadre.icone = fenetre->windowIcon().pixmap(16, 16).toImage();
    cadre.maximise = fenetre->isMaximized();
    cadre.fermable = droits.testFlag(Qt::WindowCloseButtonHint);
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
    if (objet != fenetre) {
        // The pointer goes from an open menu to another entry of the strip.
        const auto* souris = evenement->type() == QEvent::MouseMove ? static_cast<QMouseEvent*>(evenement) : nullptr;
        const int element = souris ? cadre.Element_Menu(mapFromGlobal(souris->globalPosition().toPoint())) : -1;
        if (element < 0 || element == cadre.menu_survole)
            return false;
        static_cast<QMenu*>(objet)->close();
        Ouvrir_Menu(element);
        return true;
    }
    switch (evenement->type()) {
    case QEvent::Resize:
    case QEvent::WindowStateChange:
    case QEvent::ApplicationLayoutDirectionChange:
    case QEvent::ApplicationFontChange: Disposer(); break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate: cadre.actif = evenement->type() == QEvent::WindowActivate; [[fallthrough]];
    case QEvent::WindowTitleChange:
    case QEvent::WindowIconChange: Rafraichir(); break;
    default: break;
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

bool Fen::Sur_Titre(const QPoint& point) const
{
    return point.y() < CadreSkin::titre + (entrees.isEmpty() ? 0 : CadreSkin::menu);
}

void Fen::Survoler(const QPoint& point)
{
    const CadreSkin::Bouton bouton = cadre.Bouton_A(point);
    const int element = cadre.Element_Menu(point);
    if (bouton == cadre.survole && element == cadre.menu_survole)
        return;
    cadre.survole = bouton;
    cadre.menu_survole = element;
    bulle.hide();
    Rafraichir();
}

void Fen::Ouvrir_Menu(int element)
{
    QMenu* menu = entrees[element]->menu();
    if (!menu)
        return entrees[element]->trigger();
    cadre.menu_survole = element;
    Rafraichir();
    menu->installEventFilter(this);
    const QRect place = cadre.Place_Menu(element);
    const int debut = cadre.droite_a_gauche ? place.right() + 1 - menu->sizeHint().width() : place.left();
    menu->popup(mapToGlobal(QPoint(debut, CadreSkin::titre + CadreSkin::menu)));
}

void Fen::mousePressEvent(QMouseEvent* evenement)
{
    bulle.hide();
    const QPoint point = evenement->position().toPoint();
    if (evenement->button() == Qt::RightButton && point.y() < CadreSkin::titre)
        return Menu_Systeme(evenement->globalPosition().toPoint());
    if (evenement->button() != Qt::LeftButton)
        return;
    if (const int element = cadre.Element_Menu(point); element >= 0)
        return Ouvrir_Menu(element);
    cadre.enfonce = cadre.Bouton_A(point);
    presse = point;
    glisse = cadre.enfonce == CadreSkin::Aucun;
    Rafraichir();
}

void Fen::mouseMoveEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint();
    if (!(evenement->buttons() & Qt::LeftButton)) {
        setCursor(cadre.Bouton_A(point) ? Qt::ArrowCursor : Forme(Bords_Sous(point)));
        return Survoler(point);
    }
    // Not at the press: the desktop would take the second click of a double click.
    if (!glisse || (point - presse).manhattanLength() < 3)
        return;
    glisse = false;
    if (const Qt::Edges bords = Bords_Sous(presse))
        fenetre->windowHandle()->startSystemResize(bords);
    else if (Sur_Titre(presse))
        fenetre->windowHandle()->startSystemMove();
}

void Fen::mouseReleaseEvent(QMouseEvent* evenement)
{
    glisse = false;
    const CadreSkin::Bouton enfonce = std::exchange(cadre.enfonce, CadreSkin::Aucun);
    Rafraichir();
    // Afterwards: the window may be gone once it is closed.
    if (enfonce != CadreSkin::Aucun && enfonce == cadre.Bouton_A(evenement->position().toPoint()))
        QMetaObject::invokeMethod(
            this, [this, enfonce] { Agir(enfonce); }, Qt::QueuedConnection);
}

void Fen::mouseDoubleClickEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint();
    if (evenement->button() == Qt::LeftButton && Sur_Titre(point) && cadre.agrandissable && !cadre.Bouton_A(point)
        && cadre.Element_Menu(point) < 0)
        Agir(CadreSkin::Agrandir);
}

void Fen::leaveEvent(QEvent*)
{
    Survoler({-1, -1});
}

void Fen::Agir(CadreSkin::Bouton bouton)
{
    switch (bouton) {
    case CadreSkin::Fermer: fenetre->close(); break;
    case CadreSkin::Reduire: fenetre->setWindowState(fenetre->windowState() | Qt::WindowMinimized); break;
    case CadreSkin::Agrandir: fenetre->setWindowState(fenetre->windowState() ^ Qt::WindowMaximized); break;
    case CadreSkin::Outil: emit Reglages(); break;
    case CadreSkin::Aucun: break;
    }
}

void Fen::Menu_Systeme(const QPoint& ecran)
{
    auto* menu = Nomme<QMenu>("MenuSysteme", this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const ImageSkin::Teintes teintes = ImageSkin::Lire_Couleurs_Skin(cadre.image);
    menu->setPalette(Couleurs_Menu(teintes.menu_systeme, teintes.Bar_Text));
    const auto ajouter = [&](const QString& texte, CadreSkin::Bouton bouton, bool permis) {
        menu->addAction(
                texte, this, [this, bouton] { Agir(bouton); }, Qt::QueuedConnection)
            ->setEnabled(permis);
    };
    ajouter(Traduit("Réduire"), CadreSkin::Reduire, cadre.reductible);
    ajouter(Traduit(cadre.maximise ? "Restaurer" : "Agrandir"), CadreSkin::Agrandir, cadre.agrandissable);
    ajouter(Traduit("Fermer"), CadreSkin::Fermer, true);
    menu->addSeparator();
    menu->addAction(Traduit("Réglages") + "\tAlt+V", this, &Fen::Reglages, Qt::QueuedConnection);
    menu->addAction(Traduit("Retirer le skin") + "\tAlt+S", this, &Fen::Fin, Qt::QueuedConnection);
    menu->popup(ecran);
}

void Fen::Montrer_Bulle(const QPoint& ecran)
{
    const QString textes[] = {{}, Traduit("Réduire"), Traduit(cadre.maximise ? "Restaurer" : "Agrandir"), Traduit("Fermer"), {}};
    const QString& texte = textes[cadre.Bouton_A(mapFromGlobal(ecran))];
    bulle.setText(texte);
    bulle.adjustSize();
    bulle.move(ecran + QPoint(-bulle.width() / 2, 18));
    bulle.setVisible(!texte.isEmpty());
}
