#pragma once

#include "platform/Reglages.h"

// Every setting of the suite: key, type and value when nothing is stored, one line each.
namespace Cles
{
using Texte = Cle<const char16_t*>;

// Which database, which language
inline constexpr Texte Base{u"Base", u"MonBrox"};
inline constexpr Texte Path{u"Path", u""};
inline constexpr Texte LangueBase{u"LangueBase", u""};
inline constexpr Texte Langue{u"Langue", u"French"};

// The institution, while its record does not tell
inline constexpr Cle<int> Seance_Typique{u"Seance_Typique", 90};
inline constexpr Texte Seance_AM{u"Seance_AM", u"14h00"};
inline constexpr Cle<int> FirstDay{u"FirstDay", 0};
inline constexpr Cle<int> Nbr_Semaines{u"Nbr_Semaines", 14};
inline constexpr Cle<int> Taux_G{u"Taux_G", 10};
inline constexpr Cle<int> Taux_PM{u"Taux_PM", 20};
inline constexpr Cle<bool> Office2007{u"Office2007", true};

// Data folders, for the programs that read or write there
inline constexpr Texte Chemin7{u"Chemin7", u""};
inline constexpr Texte Chemin77{u"Chemin77", u""};
inline constexpr Texte Chemin11{u"Chemin11", u""};
inline constexpr Texte Chemin12{u"Chemin12", u""};
}
