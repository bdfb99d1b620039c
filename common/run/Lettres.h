#pragma once

#include <QStringList>

// A name by the letters that one types for it: without case, accents, vowel signs and hamza, and with one form of the last letters that are
// written either way: "سلمى", "فاطمة". "لا" may be stored as the one sign of its key, and "N'Diaye" have the apostrophe of office programs.
inline QString Lettres(const QString& nom)
{
    const auto omis = [](QChar c) { return c.isMark() || c == u'\u0621'; };
    return nom.normalized(QString::NormalizationForm_KD)
        .toCaseFolded()
        .removeIf(omis)
        .replace(u'\u0649', u'\u064A')
        .replace(u'\u0629', u'\u0647')
        .replace(u'\u2019', u'\'');
}

// Who is meant by a name that may be typed in part: all who are called so, or else all whose name begins so. "1re1" is no part of "1re10".
// `mots`: the texts by which each is known.
template <typename Liste, typename Mots>
QList<typename Liste::value_type> Designes(const QString& tape, const Liste& parmi, const Mots& mots)
{
    const QString lettres = Lettres(tape.trimmed());
    QList<typename Liste::value_type> appeles, commencent;
    if (lettres.isEmpty())
        return appeles;
    for (const auto& un : parmi) {
        bool entier = false, debut = false;
        for (const QString& mot : mots(un)) {
            const QString sien = Lettres(mot);
            if (sien == lettres)
                entier = true;
            else if (sien.startsWith(lettres) && !(lettres.back().isDigit() && sien[lettres.size()].isDigit()))
                debut = true;
        }
        if (entier || debut)
            (entier ? appeles : commencent) << un;
    }
    return appeles.isEmpty() ? commencent : appeles;
}
