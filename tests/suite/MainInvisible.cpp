// A user's hand inside a real program. Qt loads this plug-in into every program that a test starts, and into those that they start;
// the programs know nothing of it. It does what the test asks over a socket (Installee.h), with the gestures of the other tests.

#include "platform/Traduction.h"
#include "tests/Gestes.h"
#include "tests/Legendes.h"

#include <QAction>
#include <QGenericPlugin>
#include <QLocalServer>
#include <QLocalSocket>
#include <QMenu>
#include <QMenuBar>
#include <QPointer>
#include <QScreen>
#include <QToolTip>

namespace
{
QString Nom_De(const QWidget* fenetre)
{
    return qobject_cast<const QMessageBox*>(fenetre) ? QStringLiteral("Message") : fenetre->objectName();
}

QWidgetList Fenetres()
{
    QWidgetList fenetres = QApplication::topLevelWidgets();
    fenetres.removeIf([](const QWidget* fenetre) { return !fenetre->isVisible() || fenetre->isMinimized() || !Prete(fenetre); });
    return fenetres;
}

// "Examen2/Picture9/Command2": a window, then the controls that lead to the one meant. One in sight goes before a hidden namesake.
QObject* Chercher(const QString& chemin)
{
    const QStringList noms = chemin.split('/');
    QObject* trouve = nullptr;
    for (QWidget* fenetre : Fenetres())
        if (Nom_De(fenetre) == noms.first())
            trouve = fenetre;
    for (const QString& nom : noms.mid(1)) {
        const QObjectList tous = trouve ? trouve->findChildren<QObject*>(nom) : QObjectList();
        const auto vu = std::ranges::find_if(tous, [](const QObject* objet) { return objet->property("visible").toBool(); });
        trouve = vu != tous.end() ? *vu : tous.value(0);
    }
    return trouve;
}

// A list or grid gives a line a row, with tabs.
QString Texte_De(const QObject* objet)
{
    if (const auto* vue = qobject_cast<const QAbstractItemView*>(objet)) {
        QStringList lignes;
        for (int ligne = 0; ligne < vue->model()->rowCount(); ++ligne) {
            QStringList cases;
            for (int colonne = 0; colonne < vue->model()->columnCount(); ++colonne)
                cases << vue->model()->index(ligne, colonne).data().toString();
            lignes << cases.join('\t');
        }
        return lignes.join('\n');
    }
    for (const char* propriete : {"currentText", "plainText", "text"})
        if (const QVariant texte = objet->property(propriete); texte.isValid())
            return texte.toString();
    return objet->property("windowTitle").toString();
}

QStringList Defauts(const QWidget* fenetre)
{
    QStringList defauts = Coupes(fenetre) + (fenetre->locale().language() == QLocale::Arabic ? Restes(fenetre) : QStringList());
    if (const auto* aide = fenetre->findChild<QWidget*>("Signe_Aide", Qt::FindDirectChildrenOnly))
        for (const QWidget* controle : fenetre->findChildren<QWidget*>())
            if (controle != aide && controle->isVisible() && !controle->objectName().startsWith("qt_")
                && (controle->inherits("QAbstractButton") || controle->inherits("QComboBox"))
                && QRect(controle->mapTo(fenetre, QPoint()), controle->size()).intersects(aide->geometry()))
                defauts << "under the help sign: " + controle->objectName();
    const QRect place = fenetre->geometry();
    if (!fenetre->screen()->geometry().adjusted(-2, 0, 2, 0).contains(place))   // but for the edges of its frame
        defauts << QStringLiteral("off the screen: %1,%2 %3x%4").arg(place.x()).arg(place.y()).arg(place.width()).arg(place.height());
    return defauts;
}

// A place in a control: a point, the cell (column, row) of a list or grid, or else near its left end.
QPoint Viser(QWidget* controle, const QVariant& place)
{
    for (QWidget* autour = controle->parentWidget(); autour; autour = autour->parentWidget())
        if (auto* defilement = qobject_cast<QScrollArea*>(autour))
            defilement->ensureWidgetVisible(controle);
    if (controle->visibleRegion().isEmpty()) {   // the bar brings the button that gets the focus into sight
        controle->clearFocus();
        controle->setFocus();
    }
    auto* vue = qobject_cast<QAbstractItemView*>(controle);
    if (!place.isValid())
        return Sur_Fenetre(controle, {controle->isRightToLeft() ? controle->width() - 8 : 8, controle->height() / 2});
    if (!vue)
        return Sur_Fenetre(controle, place.toPoint());
    const QModelIndex cellule = vue->model()->index(place.toPoint().y(), place.toPoint().x());
    vue->scrollTo(cellule);
    const QRect cadre = vue->visualRect(cellule);
    return Sur_Fenetre(vue->viewport(), {cadre.left() + 10, cadre.center().y()});   // where a row has its tick
}

QStringList Entrees(const QWidget* menu)
{
    QStringList noms;
    for (const QAction* entree : menu->actions())
        if (entree->isVisible() && entree->isEnabled() && !entree->isSeparator())
            noms << (entree->menu() ? Entrees(entree->menu()) : QStringList(entree->objectName()));
    return noms;
}

QString Chemin_De(const QWidget* controle)
{
    QString chemin = controle->objectName();
    while (!controle->isWindow())
        if (controle = controle->parentWidget(); !controle->objectName().isEmpty() && !controle->objectName().startsWith("qt_"))
            chemin.prepend(controle->objectName() + '/');
    return chemin;
}

QWidgetList En_Vue(const QWidget* fenetre)
{
    QWidgetList controles = fenetre->findChildren<QWidget*>();
    controles.removeIf([=](const QWidget* controle) { return !controle->isVisible() || controle->window() != fenetre; });
    return controles;
}

bool Peut_Servir(const QAbstractButton* bouton)
{
    const bool deja_choisi = bouton->inherits("QRadioButton") && bouton->isChecked();
    return bouton->isEnabled() && !deja_choisi && !bouton->inherits("QTableCornerButton");
}

QStringList Commandes(const QWidget* fenetre)
{
    QStringList commandes;
    for (const QWidget* controle : En_Vue(fenetre))
        if (const auto* bouton = qobject_cast<const QAbstractButton*>(controle); bouton && Peut_Servir(bouton))
            commandes << Chemin_De(bouton);
    if (const auto* menus = fenetre->findChild<QMenuBar*>())
        for (const QString& entree : Entrees(menus))
            commandes << Nom_De(fenetre) + '/' + entree;
    return commandes;
}

// The titles of all windows, and what one of them shows but for the time that its last reading took.
QStringList Aspect(const QWidget* fenetre)
{
    QStringList aspect;
    for (const QWidget* ouverte : Fenetres())
        aspect << ouverte->windowTitle();
    aspect.sort();
    for (QWidget* controle : En_Vue(fenetre)) {
        if (controle->objectName() == "Label27")
            continue;
        QString trait = Chemin_De(controle) + ' ' + Texte_De(controle);
        for (const char* propriete : {"enabled", "checked", "count", "x"})
            trait += ' ' + controle->property(propriete).toString();
        if (controle->inherits("GrilleSemaine")) {
            const QImage image = controle->grab().toImage();
            trait += QString::number(qHashBits(image.constBits(), size_t(image.sizeInBytes())));
        }
        aspect << trait;
    }
    return aspect;
}

QString Bulle(QWidget* controle, const QPoint& point)
{
    QHelpEvent question(QEvent::ToolTip, point, controle->mapToGlobal(point));
    QApplication::sendEvent(controle, &question);
    const QString texte = QToolTip::text();
    QToolTip::hideText();
    return texte;
}

// Nothing while the control is not there.
QVariant Regarder(const QString& acte, const QString& chemin, const QVariantList& details)
{
    if (acte == "fenetres") {
        QStringList noms;
        for (const QWidget* fenetre : Fenetres())
            noms << Nom_De(fenetre);
        return noms;
    }
    QObject* objet = Chercher(chemin);
    if (!objet)
        return {};
    if (acte == "bulle")
        return Bulle(static_cast<QWidget*>(objet), details[0].toPoint());
    if (acte == "defauts")
        return Defauts(static_cast<QWidget*>(objet));
    if (acte == "commandes")
        return Commandes(static_cast<QWidget*>(objet));
    if (acte == "aspect") {
        if (std::ranges::any_of(QApplication::topLevelWidgets(), [](const QWidget* f) { return f->isVisible() && !Prete(f); }))
            return {};   // a window is on its way
        return Aspect(static_cast<QWidget*>(objet));
    }
    if (acte == "image")
        return static_cast<QWidget*>(objet)->grab().save(details[0].toString());
    return details.isEmpty() ? QVariant(Texte_De(objet)) : objet->property(details[0].toByteArray());
}

void Taper(const QString& texte)
{
    for (const QChar lettre : texte)
        lettre == '\n' ? QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return) : Ecrire(QApplication::focusWidget(), lettre);
}

using Geste = std::function<void()>;

// Nothing while a user could not do it yet.
Geste Preparer(const QString& acte, const QString& chemin, const QVariantList& details)
{
    QObject* objet = Chercher(chemin);
    if (!objet || !objet->property("visible").toBool() || !objet->property("enabled").toBool())
        return {};
    auto* fenetre = static_cast<QWidget*>(Chercher(chemin.section('/', 0, 0)));
    if (QApplication::activeModalWidget() && QApplication::activeModalWidget() != fenetre)
        return {};
    if (!fenetre->isActiveWindow() && fenetre->windowType() != Qt::Popup) {
        fenetre->raise();
        fenetre->activateWindow();
        return {};
    }
    if (auto* entree = qobject_cast<QAction*>(objet))
        return acte == "approcher" ? Geste([] {}) : [=] { entree->trigger(); };

    auto* controle = static_cast<QWidget*>(objet);
    QWindow* ecran = controle->window()->windowHandle();
    const Qt::KeyboardModifiers touches(details.value(1).toInt());
    if (acte == "approcher")
        return [=] {
            Viser(controle, {});
            if (controle->focusPolicy() & Qt::ClickFocus)
                controle->setFocus();
        };
    if (acte == "cliquer")
        return [=] { QTest::mouseClick(ecran, Qt::LeftButton, touches, Viser(controle, details.value(0))); };
    if (acte == "double")
        return [=] { QTest::mouseDClick(ecran, Qt::LeftButton, touches, Viser(controle, details.value(0))); };
    if (acte == "touche")
        return [=] { QTest::keyClick(ecran, Qt::Key(details[0].toInt()), touches); };
    if (acte == "taper")
        return [=] { Taper(details[0].toString()); };
    if (acte == "remplir")
        return [=] {
            controle->setFocus();
            QTest::keyClick(controle, Qt::Key_A, Qt::ControlModifier);
            Ecrire(controle, details[0].toString());
        };
    // Tests name an entry as the French window does.
    if (auto* liste = qobject_cast<QComboBox*>(controle); acte == "choisir" && liste)
        for (const QString& texte : {details[0].toString(), Traduit(details[0].toString())})
            if (liste->findText(texte) >= 0)
                return [=] { Choisir(liste, texte); };
    if (auto* cible = qobject_cast<QWidget*>(Chercher(details.value(0).toString())); acte == "glisser" && cible)
        return [=] { Glisser(controle, {25, controle->height() / 2}, cible); };
    if (auto* boite = qobject_cast<QMessageBox*>(controle); acte == "repondre" && boite) {
        QAbstractButton* bouton = boite->button(QMessageBox::StandardButton(details[0].toInt()));
        return bouton ? [=] { Cliquer(bouton, {8, 8}); } : Geste();
    }
    return acte == "fermer" ? [=] { fenetre->close(); } : Geste();
}

// The uppermost window but those to be kept, also one that the desktop does not show yet.
QWidget* De_Trop(const QStringList& gardees)
{
    for (QWidget* fenetre :
        QWidgetList{QApplication::activePopupWidget(), QApplication::activeModalWidget()} + QApplication::topLevelWidgets())
        if (fenetre && fenetre->isVisible() && !gardees.contains(Nom_De(fenetre)))
            return fenetre;
    return nullptr;
}

void Renoncer(QWidget* fenetre)
{
    const auto* boite = qobject_cast<QMessageBox*>(fenetre);
    if (QAbstractButton* non = boite ? boite->button(QMessageBox::No) : nullptr)
        non->click();
    else if (Prete(fenetre))
        fenetre->close();
}

void Repondre(QLocalSocket* essai, const QVariant& reponse)
{
    QDataStream flux(essai);
    flux << reponse;
    essai->waitForBytesWritten();
}

// The test goes on when the gesture is over, or when it has opened a dialog that waits.
void Faire(QLocalSocket* essai, const Geste& geste)
{
    QPointer<QLocalSocket> attend = essai;
    const auto liberer = [&] {
        if (attend)
            Repondre(std::exchange(attend, nullptr), true);
    };
    const QWidget* avant = QApplication::activeModalWidget();
    QTimer guet;
    QObject::connect(&guet, &QTimer::timeout, [&] {
        if (QApplication::activeModalWidget() != avant)
            liberer();
    });
    guet.start(20);
    geste();
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    liberer();
}

void Servir(QLocalSocket* essai)
{
    QDataStream flux(essai);
    flux.startTransaction();
    QString acte, chemin;
    QVariantList details;
    flux >> acte >> chemin >> details;
    if (!flux.commitTransaction())
        return;
    if (QStringList{"fenetres", "lire", "bulle", "defauts", "image", "commandes", "aspect"}.contains(acte))
        return Repondre(essai, Regarder(acte, chemin, details));
    if (acte == "ranger") {   // one window each time that it is asked; done when none is left
        const QPointer<QWidget> fenetre = De_Trop(details[0].toStringList());
        Repondre(essai, fenetre ? QVariant() : true);
        return fenetre ? Renoncer(fenetre) : void();
    }
    const Geste geste = Preparer(acte, chemin, details);
    geste ? Faire(essai, geste) : Repondre(essai, {});
}
}

class MainInvisible : public QGenericPlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID "org.qt-project.Qt.QGenericPluginFactoryInterface" FILE "MainInvisible.json")

public:
    // It listens at $MAINS/<program>.<process>.
    QObject* create(const QString&, const QString&) override
    {
        auto* guichet = new QLocalServer;
        guichet->listen(QStringLiteral("%1/%2.%3")
                            .arg(qEnvironmentVariable("MAINS"), QCoreApplication::applicationName())
                            .arg(QCoreApplication::applicationPid()));
        connect(guichet, &QLocalServer::newConnection, guichet, [guichet] {
            QLocalSocket* essai = guichet->nextPendingConnection();
            // Not from inside the signal, which would not come again while a gesture waits in a dialog.
            connect(
                essai, &QLocalSocket::readyRead, essai, [essai] { Servir(essai); }, Qt::QueuedConnection);
        });
        return guichet;
    }
};

#include "MainInvisible.moc"
