#include "controls/windows/Retour.h"

#include "controls/windows/Messages.h"

#include <QGuiApplication>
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
}

void Au_Retour(QWidget* fenetre, std::function<void()> travail)
{
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [fenetre, travail, ailleurs = false](QWindow* active) mutable {
        if (!active || !fenetre->isVisible())
            return;
        if (!Appartient(active, fenetre->windowHandle()))
            ailleurs = true;
        else if (active == fenetre->windowHandle() && std::exchange(ailleurs, false))
            Messages::Proteger(fenetre, travail);
    });
}

void Au_Retour_D_Un_Programme(QWidget* fenetre, std::function<void()> travail)
{
    const QWindow* avant = nullptr;
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [=](const QWindow* active) mutable {
        if (!std::exchange(avant, active) && active && active == fenetre->windowHandle() && !qGuiApp->modalWindow())
            Messages::Proteger(fenetre, travail);
    });
}

void A_Chaque_Activation(QWidget* fenetre, std::function<void()> travail)
{
    // The message of a failure activates the window again as it closes: that time is left out.
    auto echouee = std::make_shared<bool>(false);
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, fenetre, [fenetre, travail, echouee](QWindow* active) {
        if (!active || active != fenetre->windowHandle() || std::exchange(*echouee, false))
            return;
        Messages::Proteger(fenetre, [&] {
            *echouee = true;
            travail();
            *echouee = false;
        });
    });
}
