#pragma once

#include "controls/windows/FrmMess.h"

#include <QApplication>

// What the notice says, which asks for no answer; "" when there is none.
inline QString Avis()
{
    for (const QWidget* fenetre : QApplication::topLevelWidgets())
        if (const auto* avis = qobject_cast<const FrmMess*>(fenetre); avis && avis->isVisible())
            return avis->text();
    return {};
}
