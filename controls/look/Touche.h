#pragma once

#include <QKeyEvent>

// What a key means where names are typed: a letter or figure of one, a command that would write one, what is held or pressed before a
// letter (Shift, AltGr, an accent), or none of them. Ctrl with Alt is AltGr.
enum class Touche { Lettre, Commande, Avant_Lettre, Autre };

inline Touche Lire_Touche(const QKeyEvent* touche)
{
    constexpr Qt::KeyboardModifiers alt_gr = Qt::ControlModifier | Qt::AltModifier;
    const Qt::KeyboardModifiers avec = touche->modifiers() & (alt_gr | Qt::MetaModifier);
    const int code = touche->key();
    if (touche->text().isEmpty() || !touche->text()[0].isPrint())
        return (code >= Qt::Key_Shift && code <= Qt::Key_ScrollLock) || code >= Qt::Key_AltGr ? Touche::Avant_Lettre : Touche::Autre;
    return avec && avec != alt_gr ? Touche::Commande : Touche::Lettre;
}
