#include "controls/windows/Retour.h"

#include "controls/windows/BoiteMessage.h"
#include "controls/windows/Messages.h"

#include <QGuiApplication>
#include <QTimer>
#include <QWindow>

#include <memory>
#include <utility>

namespace
{
bool Appartient(const QWindow* autre, const QWindow* fenetre)
{
    while (autre && autre != fenetre)
        autre = autre->transientParent();
    return autre != nullptr;
}

// An answered question gives the focus back before its act: what it was about must still stand where it stood. So must what a dialog
// works on that follows.
void Faire(QWidget* fenetre, const std::function<void()>& travail)
{
    constexpr int patience = 50;   // milliseconds
    if (!BoiteMessage::En_Cours() && !QGuiApplication::modalWindow())
        return void(Messages::Proteger(fenetre, travail));
    QTimer::singleShot(patience, fenetre, [=] { Faire(fenetre, travail); });
}
}

void Au_Retour(QWidget* fenetre, std::function<void()> travail)
{
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [fenetre, travail, ailleurs = false](QWindow* active) mutable {
        if (!active || active->type() == Qt::Popup || !fenetre->isVisible())   // suggestions belong to no window
            return;
        if (!Appartient(active, fenetre->windowHandle()))
            ailleurs = true;
        else if (active == fenetre->windowHandle() && std::exchange(ailleurs, false))
            Faire(fenetre, travail);
    });
}

void Au_Retour_D_Un_Programme(QWidget* fenetre, std::function<void()> travail)
{
    const QWindow* avant = nullptr;
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [=](const QWindow* active) mutable {
        if (!std::exchange(avant, active) && active && active == fenetre->windowHandle() && !qGuiApp->modalWindow())
            Faire(fenetre, travail);
    });
}

void A_Chaque_Activation(QWidget* fenetre, std::function<void()> travail)
{
    // The message of a failure activates the window again as it closes: that time is left out.
    auto echouee = std::make_shared<bool>(false);
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [fenetre, travail, echouee](QWindow* active) {
        if (!active || active != fenetre->windowHandle() || std::exchange(*echouee, false))
            return;
        Faire(fenetre, [travail, echouee] {
            *echouee = true;
            travail();
            *echouee = false;
        });
    });
}
