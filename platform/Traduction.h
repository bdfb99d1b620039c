#pragma once

#include <QCoreApplication>

// A French text in the language of the interface: the one way to translate, for every layer. The word table
// (data/langue/mots) has its words, and speaks while a Contexte lives.
inline QString Traduit(const char* francais)
{
    return QCoreApplication::translate("Mirvate", francais);
}

// A text that may be a school's own, like the title of a grade: without words it is shown as it is. The tests tell of any other that
// has none, so a table of texts in the code holds const char*.
inline QString Traduit(const QString& francais)
{
    return QCoreApplication::translate("Mirvate", francais.toUtf8().constData(), "valeur");
}

// The same in every language, itself first: a list that is imported need not speak that of the window.
inline QStringList Traductions(const QString& francais)
{
    return QCoreApplication::translate("Mirvate", francais.toUtf8().constData(), "langues").split('\n');
}
