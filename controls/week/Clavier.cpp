#include "controls/week/Clavier.h"

#include "controls/windows/Messages.h"

#include <QApplication>
#include <QKeyEvent>
#include <QShortcut>
#include <QWidget>
#include <QWindow>

Clavier::Clavier(QWidget& fenetre) : fenetre(fenetre)
{
    qApp->installEventFilter(this);
}

// While the keyboard writes Arabic, a key event with Alt names an Arabic letter; only a shortcut still knows the Latin one.
void Clavier::Lier(QKeyCombination touches, std::function<void()> acte)
{
    if (touches.keyboardModifiers() & Qt::AltModifier) {
        auto* raccourci = new QShortcut(touches, &fenetre);
        raccourci->setAutoRepeat(false);
        Relier(raccourci, &QShortcut::activated, &fenetre, std::move(acte));
        return;
    }
    Lier_Toujours(touches.key(), [touches, acte = std::move(acte)](Qt::KeyboardModifiers avec) {
        if (avec == touches.keyboardModifiers())
            acte();
    });
}

void Clavier::Agir(QKeyCombination touches) const
{
    for (const auto& [touche, acte] : actes)
        if (touche == touches.key())
            acte(touches.keyboardModifiers());
}

// The window sees keys before its controls do, and acts when they are released, with what was held when they were pressed: the
// hand may leave Shift first. A key that closed a list or took back a drag has done its work.
bool Clavier::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::WindowDeactivate && objet == &fenetre)   // the release will go elsewhere
        for (const auto& [tenue, acte] : tenues)
            acte(false);
    const bool pressee = evenement->type() == QEvent::KeyPress, relachee = evenement->type() == QEvent::KeyRelease;
    if (!(pressee || relachee) || objet != fenetre.windowHandle() || !fenetre.isActiveWindow())
        return false;
    const auto* touche = static_cast<QKeyEvent*>(evenement);
    if (touche->key() >= Qt::Key_Shift && touche->key() <= Qt::Key_Alt)
        return false;
    for (const auto& [tenue, acte] : tenues)
        if (tenue == touche->key() && (pressee || !touche->isAutoRepeat()))
            acte(pressee);
    const bool laissee
        = std::ranges::any_of(laissees, [this](const QWidget* partie) { return partie->isAncestorOf(fenetre.focusWidget()); });
    if (pressee)
        touche_pressee = QApplication::mouseButtons() == Qt::NoButton && !laissee ? touche->keyCombination() : QKeyCombination();
    else if (!touche->isAutoRepeat() && touche_pressee.key() == touche->key())
        Messages::Proteger(&fenetre, [&] { Agir(std::exchange(touche_pressee, {})); });
    return pressee && touche_pressee.key() == Qt::Key_F4;   // or a list opens, and gets the release
}
