#pragma once

#include "convocation/rtf/Objet.h"
#include "platform/Erreur.h"

#include <QColor>

#include <array>
#include <variant>
#include <vector>

// A letter as a value: paragraphs and table rows, one after the other. Lengths are twips.
namespace Convocation
{
// Letters are printed on A4 with the same margin on every side, whatever paper their file names.
inline constexpr int largeur_papier = 11906, hauteur_papier = 16838, marge_papier = 570;
inline constexpr int largeur_ligne = largeur_papier - 2 * marge_papier, hauteur_corps = hauteur_papier - 2 * marge_papier;

inline constexpr QSize plus_grande_image(largeur_ligne, hauteur_corps - 600);   // leaves its page room for a line

inline constexpr QChar case_vide(0x2752);   // an answer box; files hold it as the letter r of the face Wingdings

struct Aspect
{
    enum Niveau { Normal, Exposant, Indice };

    QString police = QStringLiteral("Arial");
    int demi_points = 24;
    bool gras = false, italique = false, souligne = false, barre = false;
    Niveau niveau = Normal;
    QColor couleur = {}, fond = {};   // invalid: black, none

    bool operator==(const Aspect&) const = default;
};

// A run of text in one look. A line break is QChar::LineSeparator; a picture is one QChar::ObjectReplacementCharacter.
struct Morceau
{
    QString texte;
    Aspect aspect = {};
    std::shared_ptr<const Objet> objet = {};
    bool valeur = false;   // it was filled in: whatever it spells, it is no placeholder
};

enum class Alignement { Gauche, Centre, Droite, Justifie };   // as seen on paper, in both directions of writing

struct Taquet
{
    int position = 0;
    Alignement alignement = Alignement::Gauche;

    bool operator==(const Taquet&) const = default;
};

// Headers stand before the body of a letter and footers behind it; on paper they go round every page.
enum class Zone { Premier_Entete, Entete, Corps, Premier_Pied, Pied };

// In a header or a footer they become the number of the page, and that of all pages.
inline const QString champ_page = QStringLiteral("[Page]"), champ_pages = QStringLiteral("[Pages]");

struct Format
{
    Zone zone = Zone::Corps;
    Alignement alignement = Alignement::Gauche;
    bool de_droite = false;   // written from right to left
    bool saut = false;        // begins a page
    int gauche = 0, droite = 0, alinea = 0, avant = 0, apres = 0;
    int interligne = 0;   // 0 single; above 0 in 240ths of a line; below 0 an exact height
    QColor fond = {};
    std::vector<Taquet> taquets = {};

    bool operator==(const Format&) const = default;
};

struct Paragraphe
{
    Format format = {};
    std::vector<Morceau> morceaux = {};
    Aspect marque = {};   // of its end, and so of what is written into an empty one
    int repere = -1;      // finds it again once it is laid out (QTextBlock::userState); no file keeps it

    QString Texte() const;
    void Ajouter(const QString& texte, const Aspect& aspect);
    // The new text looks like the first character that it replaces, or else like its neighbour.
    void Remplacer(qsizetype debut, qsizetype longueur, const QString& texte, bool valeur = false);
};

struct Trait
{
    int epaisseur = 0;   // 0: no line
    QColor couleur = {};

    bool operator==(const Trait&) const = default;
};

struct Cellule
{
    enum Cote { Haut, Debut, Bas, Fin };   // Debut is the side at which its row begins
    enum Aplomb { Dessus, Milieu, Dessous };

    int fin = 0;   // where it ends, from the margin at which its row begins
    int marge = 0;
    std::array<Trait, 4> traits = {};
    QColor fond = {};
    Aplomb aplomb = Dessus;
    bool prolonge = false;                      // it is one with the cell above
    std::vector<Paragraphe> paragraphes = {};   // at least one

    QString Texte() const;
};

// Rows that follow one another make a table.
struct Rangee
{
    int debut = 0, hauteur = 0;   // the least height
    bool de_droite = false, centree = false;
    bool entete = false;                  // repeated at the top of each page
    std::vector<Cellule> cellules = {};   // at least one
};

using Bloc = std::variant<Paragraphe, Rangee>;
using Lettre = std::vector<Bloc>;

// The paragraph that a block is, or those of all its cells.
std::vector<const Paragraphe*> Paragraphes(const Bloc& bloc);
std::vector<Paragraphe*> Paragraphes(Bloc& bloc);

Zone Zone_De(const Bloc& bloc);   // that of its first paragraph
Lettre Extraire_Zone(const Lettre& lettre, Zone zone);

// A line for each block, with "|" between cells.
QString Texte_De(const Lettre& lettre);

// The refusal of what is far beyond any letter: a file, a text, pictures or pages.
Erreur Demesure();
}
