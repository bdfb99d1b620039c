#pragma once

#include <QCoreApplication>

// A French text in the language of the interface: the one way to translate, for every layer. The word table
// (data/langue/mots) has its words, and speaks while a Contexte lives.
inline QString Traduit(const char* francais)
{
    return QCoreApplication::translate("Mirvate", francais);
}

inline QString Traduit(const QString& francais)
{
    return Traduit(francais.toUtf8().constData());
}
