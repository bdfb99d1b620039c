#pragma once

#include <QString>

// A name by the letters that one types for it: without case, accents, vowel signs and hamza, and with one form of the last letters that are
// written either way: "سلمى", "فاطمة". "لا" may be stored as the one sign of its key.
inline QString Lettres(const QString& nom)
{
    const auto omis = [](QChar c) { return c.isMark() || c == u'\u0621'; };
    return nom.normalized(QString::NormalizationForm_KD)
        .toCaseFolded()
        .removeIf(omis)
        .replace(u'\u0649', u'\u064A')
        .replace(u'\u0629', u'\u0647');
}
