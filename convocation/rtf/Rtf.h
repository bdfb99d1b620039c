#pragma once

#include "convocation/rtf/Lettre.h"

// Letters as RTF files: text in any code page or Unicode, faces, colours, paragraphs in both directions, tabs, tables, pictures,
// embedded files, page breaks, headers and footers. Notes and style sheets are passed over, and so are the headers and footers of
// left-hand pages and of later sections.
namespace Convocation::Rtf
{
inline constexpr qsizetype plus_gros_fichier = 64 << 20;

// The sheet that a word processor shows a file on. It has no bearing on how letters are printed.
struct Papier
{
    int largeur = largeur_papier, hauteur = hauteur_papier;
    int gauche = marge_papier, droite = marge_papier, haut = marge_papier, bas = marge_papier;

    bool operator==(const Papier&) const = default;
};

// Any bytes may be offered. Throws Erreur when they are no RTF, are cut short, or hold more than a letter could.
Lettre Lire(const QByteArray& octets, Papier* papier = nullptr);

QByteArray Ecrire(const Lettre& lettre, const Papier& papier = {});
}
