#pragma once

#include <QStringList>

#include <functional>

// Texts that are too long for their place, on paper and in workbooks.

inline constexpr double plus_petite_lettre = 6;   // points: what is smaller is not read on a wall

// Words that are longer are cut to so many letters, or to the consonant before: "Mathématiques Appliquées 2" with four gives
// "Math. Appl. 2". Numbers stay.
QString Abreger(const QString& texte, int lettres);
inline constexpr int lettres_entieres = 12, lettres_au_moins = 3;   // between which a word is cut

// Texts that share a place, cut until they fit there. The first gives way before the second, and the last, a room, only at last; each
// loses as little as can be.
QStringList Abreger_Dans_L_Ordre(const QStringList& textes, const std::function<bool(const QStringList&)>& tiennent);

// In a text that runs from the right, an abbreviated Latin name or a French sentence would have its stop in front.
QString Tenir_Points(QString texte);
