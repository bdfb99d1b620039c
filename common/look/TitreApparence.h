#pragma once

#include "platform/Traduction.h"

// A style, palette or theme as the user reads it: what ships has a name in each language, what a school made keeps its own.
inline QString Titre_Apparence(const QString& nom)
{
    return nom == QLatin1String("Default") ? Traduit("Standard") : nom == QLatin1String("Untitled") ? Traduit("Sans nom") : Traduit(nom);
}
