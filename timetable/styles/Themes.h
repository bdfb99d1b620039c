#pragma once

#include "timetable/styles/StyleFenetre.h"

// The colour themes: named pairs of colours in a text file of the program folder, which the user may edit.
// A record is a name, then six lines that begin with a tab and end in "= value": red, green, blue of the ground, then of the cells.
class Themes
{
public:
    static inline const QString Defaut = QStringLiteral("Default");   // no colours: the look of the style

    struct Theme
    {
        Teinte fond, stick;   // as the sliders of the colour panel stand for it
    };

    static std::optional<Themes> Charger_Themes();   // none when the file is missing or cannot be read
    explicit Themes(const QString& texte);

    QStringList Noms() const;
    Theme Trouver(const QString& nom) const;   // the last record of that name; what is missing counts as black

private:
    QStringList lignes;
};
