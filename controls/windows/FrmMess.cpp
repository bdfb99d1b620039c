#include "controls/windows/FrmMess.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QEvent>
#include <QScreen>
#include <QWindow>

namespace
{
constexpr int duree_lecture = 4000, pas = 50;   // milliseconds: the least that it stays, and between two steps of fading
constexpr int marge = 6;                        // pixels, to what lies below
constexpr int pied = 60;                        // of the screen: there windows have their row of buttons
constexpr int ligne = 45;                       // what is higher is a list, a text or a grid

// Where something of this window is pressed or read, also in its title.
QRegion Prises(const QWidget* fenetre)
{
    QRect titre = fenetre->frameGeometry();
    titre.setBottom(fenetre->geometry().top() - 1);
    QRegion prises = titre;
    for (const QWidget* partie : fenetre->findChildren<QWidget*>())
        if (partie->isVisible() && partie->window() == fenetre && partie->height() <= ligne)
            prises += QRect(partie->mapToGlobal(QPoint()), partie->size());
    return prises;
}

QRegion Prises()
{
    const QWidget* active = QApplication::activeWindow();
    QRegion prises;
    for (const QWidget* fenetre : QApplication::topLevelWidgets())
        if (fenetre != active && fenetre->isVisible() && !fenetre->isMinimized() && !qobject_cast<const FrmMess*>(fenetre))
            prises += Prises(fenetre);
    return active ? prises - active->frameGeometry() + Prises(active) : prises;
}

// In the middle, above the buttons at the foot, over the last lines of a list or a grid: its head tells what the others mean.
QPoint Place_Libre(const QSize& taille)
{
    const QRect ecran = QGuiApplication::primaryScreen()->availableGeometry();
    const QRegion prises = Prises();
    int bas = ecran.bottom() + 1;
    for (const QRect& bouton : prises.intersected(QRect(ecran.x(), bas - pied, ecran.width(), pied)))
        bas = std::min(bas, bouton.top());
    const QRect depart({ecran.center().x() - taille.width() / 2, bas - marge - taille.height()}, taille);
    for (QRect place = depart; place.top() >= ecran.top(); place.translate(0, -1))
        if (!prises.intersects(place.adjusted(0, 0, 0, marge)))
            return place.topLeft();
    return depart.topLeft();
}
}

FrmMess::FrmMess(const QString& texte)
    : QLabel(nullptr, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus)
{
    // It lies over controls, which a click reaches all the same. A frame of the window manager, even an invisible one, would catch it.
    setWindowFlag(Qt::WindowTransparentForInput);
    setWindowFlag(Qt::BypassWindowManagerHint);
    setObjectName("Label2");
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_DeleteOnClose);
    setTextFormat(Qt::PlainText);
    setFont(Apparence::Police(13, QFont::Medium));
    setMargin(10);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, QColor(Couleurs::Marine));
    couleurs.setColor(QPalette::WindowText, Qt::white);
    setPalette(couleurs);
    lecture.setSingleShot(true);
    lecture.callOnTimeout(this, &FrmMess::Partir);
    effacement.callOnTimeout(this, &FrmMess::Palir);
    connect(qApp, &QGuiApplication::focusWindowChanged, this, &FrmMess::Suivre);
    qApp->installEventFilter(this);
    Placer_Fenetre(texte);
}

void FrmMess::Placer_Fenetre(const QString& texte)
{
    setText(texte);
    Placer();
}

void FrmMess::Placer()
{
    sienne = QApplication::activeWindow();
    adjustSize();
    move(Place_Libre(size()));
    Montrer();
}

void FrmMess::Montrer()
{
    effacement.stop();
    lecture.start(duree_lecture);
    vu = false;
    alpha = 255;
    setWindowOpacity(1);
    show();
    raise();
}

// What a window said last, as it closed, is read over the next one.
void FrmMess::Suivre()
{
    const QWidget* active = QApplication::activeWindow();
    if (!active) {
        if (!lecture.isActive())
            Partir();
    } else if (active == sienne) {
        if (isHidden())
            Montrer();
    } else if (vu || (sienne && sienne->isVisible()) || (isVisible() && !lecture.isActive()))
        close();
    else
        Placer();
}

bool FrmMess::eventFilter(QObject*, QEvent* evenement)
{
    const QEvent::Type type = evenement->type();
    if (!vu && evenement->spontaneous() && (type == QEvent::MouseButtonPress || type == QEvent::KeyPress)) {
        vu = true;
        if (!lecture.isActive())
            Partir();
    }
    return false;
}

void FrmMess::Partir()
{
    if (vu)
        effacement.start(pas);
    else if (QGuiApplication::applicationState() != Qt::ApplicationActive)
        hide();
}

void FrmMess::Palir()
{
    alpha -= 25;
    if (alpha < 0)
        close();
    else
        setWindowOpacity(alpha / 255.0);
}

void Afficher_Message(const QString& texte)
{
    static QPointer<FrmMess> avis;
    if (texte.isEmpty())
        return;
    if (avis && avis->isVisible())
        return avis->Placer_Fenetre(texte);
    delete avis;   // it may be closing
    avis = new FrmMess(texte);
}

void Afficher_Bilan(const char* phrase, const BilanPlacement& bilan)
{
    constexpr int nommes = 8;
    QString texte = Traduit(phrase).arg(bilan.faits).arg(bilan.faits + bilan.restent.size());
    const auto lister = [&](const QStringList& lignes) {
        for (const QString& ligne : lignes.mid(0, nommes))
            texte += '\n' + ligne;
        texte += lignes.size() > nommes ? "\n…" : "";
    };
    if (!bilan.restent.isEmpty())
        texte += '\n' + Traduit("Il en manque :");
    lister(bilan.restent);
    lister(bilan.remarques);
    Afficher_Message(texte);
}
