#pragma once

#include "controls/windows/Messages.h"

#include <QApplication>
#include <QLineEdit>

// Does something with what is typed into a field, once it is finished: by Enter, or by going on to another control of the window. Who is
// called away by another window has finished nothing, and types on when he comes back. (Qt's `editingFinished` comes then, too.)
inline void Au_Depart(QLineEdit* champ, const std::function<void()>& acte)
{
    Relier(champ, &QLineEdit::returnPressed, champ, acte);
    Relier(qApp, &QApplication::focusChanged, champ, [champ, acte](const QWidget* avant, const QWidget* apres) {
        const QWidget* quitte = champ->focusProxy() ? champ->focusProxy() : champ;   // in an editable list
        if (avant == quitte && apres && apres->window() == quitte->window())
            acte();
    });
}
