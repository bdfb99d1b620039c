#pragma once

#include <QCoreApplication>

// A French message of a layer that knows no language, in the language of the interface. The word table translates it
// while a Traducteur lives.
inline QString Traduit(const char* francais)
{
    return QCoreApplication::translate("Mirvate", francais);
}
