#pragma once

#include "common/sessions/Position.h"

#include <QDate>
#include <QString>

// Times, days and session numbers, as every program converts them.

enum class Langue { Francais, Arabe, Anglais };

// A text, or something else, for each language. Who adds a language adds a part here: then no place compiles that has none for it.
template <typename T>
struct ParLangue
{
    constexpr ParLangue(T francais, T arabe, T anglais) : francais(francais), arabe(arabe), anglais(anglais) {}

    constexpr T operator[](Langue langue) const
    {
        switch (langue) {
        case Langue::Francais: break;
        case Langue::Arabe: return arabe;
        case Langue::Anglais: return anglais;
        }
        return francais;
    }

    T francais, arabe, anglais;
};

Langue Langue_De(const QString& mot);   // "Arabic", "English"; anything else is French
QString Mot_Langue(Langue langue);      // "French", "Arabic", "English"

// "08h30" and "08:30" to minutes since midnight; nothing when the text is no time of day.
std::optional<int> Minutes(const QString& heure);
QString Texte_Minutes(int minutes);   // 510 gives "08:30"
QString Texte_Heure(int minutes);     // 510 gives "08h30"

QString Heure_Texte(const QString& heure);   // "08h30" gives "08:30", "12h" gives "12"
QString Traduire_Jour(const QString& jour, Langue langue);
QString Traduire_Mois(const QString& mois, Langue langue);

// First day of the week that holds a date. `premier_jour`: 0 Monday, 1 Sunday, 2 Monday … 7 Saturday.
QDate Debut_Semaine(const QDate& date, int premier_jour);
