#pragma once

#include "controls/week/Seance.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAbstractNativeEventFilter>
#include <QApplication>
#include <QColorDialog>
#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QPointer>
#include <QScrollArea>
#include <QTest>
#include <QTimer>
#include <QWindow>

#include <functional>

// What a user does, as real events: find a window, type into a field, drag a session, answer a message.
// A control that is missing, hidden or disabled ends the test program with its name.

inline QWidget* Fenetre(const QString& nom)
{
    for (QWidget* fenetre : QApplication::topLevelWidgets())
        if (fenetre->objectName() == nom && fenetre->isVisible())
            return fenetre;
    return nullptr;
}

// The window that the user works in, once it is this one.
inline QWidget* Attendre(const QString& nom)
{
    const auto active = [] { return QApplication::activeWindow(); };
    if (!QTest::qWaitFor([&] { return active() && active()->objectName() == nom; }))
        qFatal("no window %s", qPrintable(nom));
    return active();
}

// A control in any state, to look at.
template <typename T = QWidget>
T* Controle(const QWidget* fenetre, const QString& nom)
{
    T* controle = fenetre->findChild<T*>(nom);
    if (!controle)
        qFatal("%s has no %s", qPrintable(fenetre->objectName()), qPrintable(nom));
    return controle;
}

// A control to work with.
template <typename T = QWidget>
T* Trouver(const QWidget* fenetre, const QString& nom)
{
    T* controle = Controle<T>(fenetre, nom);
    if (!controle->isVisible() || !controle->isEnabled())
        qFatal("%s of %s cannot be used", qPrintable(nom), qPrintable(fenetre->objectName()));
    return controle;
}

// When a list or a dialog has closed, the desktop gives the focus back in its own time, and would break into the next gesture.
inline void Laisser_Finir()
{
    QGuiApplication::sync();
    const auto rendu = [] { return QGuiApplication::focusWindow() && QGuiApplication::focusWindow()->isVisible(); };
    if (std::ranges::any_of(QGuiApplication::topLevelWindows(), &QWindow::isVisible))
        (void)QTest::qWaitFor(rendu, 2000);
}

// Mouse events go to the place on the window, as from the real mouse: a control that something covers does not get them.
inline QPoint Sur_Fenetre(const QWidget* controle, const QPoint& point)
{
    return controle->mapTo(controle->window(), point);
}

inline void Cliquer(QWidget* controle, const QPoint& point, Qt::KeyboardModifiers touches = {})
{
    QTest::mouseClick(controle->window()->windowHandle(), Qt::LeftButton, touches, Sur_Fenetre(controle, point));
}

// Near the left end, where boxes have their tick. What is out of sight is scrolled to first.
inline void Cliquer(const QWidget* fenetre, const QString& nom, Qt::KeyboardModifiers touches = {})
{
    auto* controle = Trouver(fenetre, nom);
    for (QWidget* autour = controle->parentWidget(); autour; autour = autour->parentWidget())
        if (auto* defilement = qobject_cast<QScrollArea*>(autour))
            defilement->ensureWidgetVisible(controle);
    Cliquer(controle, QPoint(8, controle->height() / 2), touches);
}

// Drags a session, taken at a point of it, to the place of another one.
inline void Glisser(const QWidget* source, const QPoint& prise, const QWidget* cible, Qt::KeyboardModifiers touches = {})
{
    Laisser_Finir();
    QWindow* ecran = source->window()->windowHandle();
    const QPoint depart = Sur_Fenetre(source, prise), arrivee = Sur_Fenetre(cible, {7, cible->height() / 2});
    QTest::mousePress(ecran, Qt::LeftButton, touches, depart);
    for (int pas = 1; pas <= 4; ++pas)
        QTest::mouseMove(ecran, depart + (arrivee - depart) * pas / 4);
    QTest::mouseRelease(ecran, Qt::LeftButton, touches, arrivee);
}

inline void Glisser(const QWidget* fenetre, const QString& de, const QString& vers, Qt::KeyboardModifiers touches = {})
{
    const auto* source = Trouver<Seance>(fenetre, de);
    Glisser(source, {25, source->height() / 2}, Trouver<Seance>(fenetre, vers), touches);
}

inline void Ecrire(QWidget* controle, const QString& texte)
{
    controle->setFocus();
    for (const QChar lettre : texte)   // letters of every alphabet
        QTest::sendKeyEvent(QTest::Click, controle, Qt::Key_unknown, QString(lettre), Qt::NoModifier);
}

inline void Remplir(const QWidget* fenetre, const QString& nom, const QString& texte)
{
    auto* champ = Trouver<QLineEdit>(fenetre, nom);
    if (champ->isReadOnly())
        qFatal("%s of %s is read-only", qPrintable(nom), qPrintable(fenetre->objectName()));
    champ->setFocus();
    champ->selectAll();
    Ecrire(champ, texte);
}

// The field that a label of a record editor stands for.
inline QWidget* Champ(const QWidget* fenetre, const QString& etiquette)
{
    for (const QLabel* label : fenetre->findChildren<QLabel*>())
        if (label->text() == etiquette && label->buddy())
            return label->buddy();
    qFatal("no field %s", qPrintable(etiquette));
}

// Opens a list with the keyboard and takes an entry.
inline void Choisir(QComboBox* liste, const QString& entree)
{
    if (liste->findText(entree) < 0 || !liste->isEnabled())
        qFatal("%s does not offer %s", qPrintable(liste->objectName()), qPrintable(entree));
    liste->setFocus();
    // What the desktop still had to say about another window closes a list that is opening: then it is opened again.
    const auto ouvrir = [&] {
        if (!liste->view()->isVisible())
            QTest::keyClick(liste, Qt::Key_F4);
        const auto ouverte = [&] { return liste->view()->isVisible() && liste->view()->window()->windowHandle()->isExposed(); };
        return QTest::qWaitFor(ouverte, 2000);
    };
    for (int essais = 1; !ouvrir(); ++essais)
        if (essais == 3)
            qFatal("%s does not open", qPrintable(liste->objectName()));
    liste->view()->setCurrentIndex(liste->model()->index(liste->findText(entree), liste->modelColumn()));
    QTest::keyClick(liste->view(), Qt::Key_Return);
    const QPointer<QWindow> deroulee = liste->view()->window()->windowHandle();
    (void)QTest::qWaitFor([&] { return !deroulee || !deroulee->isExposed(); });
    Laisser_Finir();
}

inline void Choisir(const QWidget* fenetre, const QString& nom, const QString& entree)
{
    Choisir(Trouver<QComboBox>(fenetre, nom), entree);
}

// A click reaches a control only once the desktop shows its window at the size of its layout.
inline bool Prete(const QWidget* fenetre)
{
    const QWindow* native = fenetre->windowHandle();
    return native && native->isExposed() && native->size() == fenetre->size();
}

// Tells when a dialog that opens from now on has the keyboard. Qt calls it active as soon as it has asked for the focus; one that
// is answered and closed before the desktop has given the focus leaves no window active.
class PriseClavier : public QAbstractNativeEventFilter
{
public:
    PriseClavier() { qApp->installNativeEventFilter(this); }
    bool Est_A(const QWidget* dialogue) const
    {
        return dialogue && dialogue->isActiveWindow() && Prete(dialogue)
            && (QGuiApplication::platformName() != "xcb" || dialogue->internalWinId() == fenetre);
    }

private:
    // In the X protocol the first byte of an event is its kind, 9 for a window that gets the focus; the second word names the window.
    bool nativeEventFilter(const QByteArray&, void* message, qintptr*) override
    {
        if (const auto* mots = static_cast<const quint32*>(message); (mots[0] & 0x7f) == 9)
            fenetre = mots[1];
        return false;
    }
    WId fenetre = 0;
};

// The path is not typed: the file dialog completes it from a thread of its own.
inline void Nommer_Fichier(QWidget* choix, const QString& chemin)
{
    Controle<QLineEdit>(choix, "fileNameEdit")->setText(chemin);
    static_cast<QDialog*>(choix)->accept();
}

// Answers every message box with the same button while it lives, and keeps what they said.
class Reponses
{
public:
    explicit Reponses(QMessageBox::StandardButton reponse = QMessageBox::Ok)
    {
        QObject::connect(&horloge, &QTimer::timeout, [this, reponse] {
            auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            if (!clavier.Est_A(boite))
                return;
            dites << boite->text();
            QAbstractButton* bouton = boite->button(reponse);
            Cliquer(bouton ? bouton : boite->buttons().constFirst(), {8, 8});
        });
        horloge.start(20);
    }
    QStringList dites;

private:
    PriseClavier clavier;
    QTimer horloge;
};

// Does what brings up a message, answers it and gives its words.
inline QString Message(const std::function<void()>& acte, QMessageBox::StandardButton reponse = QMessageBox::Ok)
{
    const Reponses reponses(reponse);
    acte();
    if (reponses.dites.isEmpty())
        qFatal("no message");
    Laisser_Finir();
    return reponses.dites.join('\n');
}

// Does what opens a dialog, and then works in it.
inline void Dans(const QString& nom, const std::function<void()>& ouvrir, const std::function<void(QWidget*)>& travail)
{
    bool fait = false;
    const PriseClavier clavier;
    QTimer horloge;
    QObject::connect(&horloge, &QTimer::timeout, [&] {
        QWidget* dialogue = QApplication::activeModalWidget();
        if (!clavier.Est_A(dialogue) || dialogue->objectName() != nom)
            return;
        horloge.stop();
        fait = true;
        travail(dialogue);
    });
    horloge.start(20);
    ouvrir();
    if (!fait)
        qFatal("%s did not open", qPrintable(nom));
    Laisser_Finir();
}

// Does what opens the colour chooser, and picks this colour in it.
inline void Choisir_Couleur(const QColor& couleur, const std::function<void()>& ouvrir)
{
    QTimer guet;
    QObject::connect(&guet, &QTimer::timeout, [&] {
        if (auto* choix = qobject_cast<QColorDialog*>(QApplication::activeModalWidget())) {
            choix->setCurrentColor(couleur);
            choix->accept();
        }
    });
    guet.start(20);
    ouvrir();
}
