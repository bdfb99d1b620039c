#pragma once

#include "convocation/rtf/Lettre.h"

// Letters as RTF files: text in any code page or Unicode, faces, colours, paragraphs in both directions, tabs, tables, pictures,
// embedded files and page breaks. Page headers and footers, notes, style sheets and paper sizes are passed over.
namespace Convocation::Rtf
{
inline constexpr qsizetype plus_gros_fichier = 64 << 20;

// Any bytes may be offered. Throws Erreur when they are no RTF, are cut short, or hold more than a letter could.
Lettre Lire(const QByteArray& octets);

QByteArray Ecrire(const Lettre& lettre);
}
