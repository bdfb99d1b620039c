#pragma once

#include "convocation/rtf/Lettre.h"

#include <optional>

// What the reader keeps in mind while it goes through a file.
namespace Convocation::Rtf
{
// What the text of a group is.
enum class Lieu { Texte, Ignore, Polices, Couleurs, Image, Forme, Classe_Objet, Contenu_Objet, Champ };

// What Arabic and Hebrew text is set in, where the file says it apart.
struct Associe
{
    std::optional<int> police, demi_points;
    std::optional<bool> gras, italique;
};

struct Caracteres
{
    Aspect aspect;
    std::optional<int> police;
    Associe associe;
    bool de_droite = false, cache = false;
    bool autre_ecriture = false;   // the \af that follow speak of accented or Asian letters
};

struct Alinea
{
    Format format;
    bool aligne = false, en_table = false;
    int interligne = 0;
    bool multiple = false;
    Alignement prochain_taquet = Alignement::Gauche;
};

// What a closing brace brings back.
struct Groupe
{
    Lieu lieu = Lieu::Texte;
    Caracteres caracteres;
    Alinea alinea;
    int substituts = 1;   // bytes that follow a Unicode character, for readers without Unicode
};

struct Police
{
    QString nom;
    int page = 0;
};

struct ImageLue
{
    Objet objet;
    QByteArray chiffres;
    QSize points{0, 0}, voulue{0, 0}, echelle{100, 100};
};

// The shape of a row. It holds for the rows that follow, and may be told after their text.
struct Definition
{
    Rangee rangee;
    int marge = 0;
    Cellule prochaine;
    bool jointe = false;   // the next cell is one with the cell before it
    std::vector<bool> jointes;
    std::optional<Cellule::Cote> cote;   // the line that is being described
};

// A text that is being read: the body, or a header or a footer, which may begin in the middle of it.
struct Recit
{
    Zone zone = Zone::Corps;
    Lettre lettre = {};
    Paragraphe paragraphe = {};
    bool saut = false;
    std::vector<Paragraphe> cellule = {};
    std::vector<std::vector<Paragraphe>> cellules = {};
    Definition definition = {};
};
}
