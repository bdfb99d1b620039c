#pragma once

#include <QKeyEvent>

// What a key means where names are typed: a letter or figure of one, a command that would write one, or neither. Ctrl with Alt is AltGr.
enum class Touche { Lettre, Commande, Autre };

inline Touche Lire_Touche(const QKeyEvent* touche)
{
    constexpr Qt::KeyboardModifiers alt_gr = Qt::ControlModifier | Qt::AltModifier;
    const Qt::KeyboardModifiers avec = touche->modifiers() & (alt_gr | Qt::MetaModifier);
    if (touche->text().isEmpty() || !touche->text()[0].isPrint())
        return Touche::Autre;
    return avec && avec != alt_gr ? Touche::Commande : Touche::Lettre;
}
