#pragma once

#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"

// What the grids of the window have in common.
namespace Import::Teintes
{
inline constexpr int largeur_colonne = 104;   // pixels: a name of the usual length

inline constexpr QRgb Titres_Listes = 0xffF6D5D2;
inline constexpr QRgb Titres_Source = 0xffD3E6FA;
inline constexpr QRgb Defauts = 0xffD5F0D5;
inline constexpr QRgb Saisie_Numero = 0xffFF8000;
inline constexpr QRgb Saisie_Defaut = 0xff00FFFF;

// Red marks a value that is in no list or was refused, green a bound column and a default that was entered.
inline Tableau::Teinte Cellule(bool marquee, bool secret, const QColor& fond = {}, QRgb marque = Couleurs::Fond_Rouge)
{
    return {.fond = marquee ? QColor(marque) : fond, .texte = marquee ? QColor(Qt::white) : QColor(), .secret = secret};
}
}
