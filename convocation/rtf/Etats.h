#pragma once

#include "convocation/rtf/Lettre.h"

#include <QHash>

#include <optional>

// What the reader keeps in mind while it goes through a file, and the commands that change it. A command is its name and its number.
namespace Convocation::Rtf
{
inline constexpr size_t plus_de_cellules = 63;   // in a row

int Longueur(int twips);   // as far as paper could hold it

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

// The faces and the colours that a file lists at its head, and then names by their numbers.
class Tables
{
public:
    int page = 1252;   // code page of the document
    int police_usuelle = 0;

    void Decrire_Police(const QByteArray& nom, int n);
    QString Decoder_Nom(const QByteArray& octets) const;   // of the face that is being described
    void Nommer_Police(const QString& texte);              // its name may come in pieces
    void Decrire_Couleur(const QByteArray& nom, int n);
    void Noter_Couleurs(qsizetype nombre);   // so many entries have ended

    QColor Couleur(int rang) const { return couleurs.value(rang); }
    QString Decoder_Texte(const Caracteres& c, const QByteArray& octets) const;
    Aspect Aspect_De(const Caracteres& c, bool de_droite) const;

private:
    Police Police_De(const Caracteres& c, bool de_droite) const;

    QHash<int, Police> polices;
    int police_decrite = 0;
    QList<QColor> couleurs;
    QColor couleur_decrite;
};

struct ImageLue
{
    Objet objet;
    QByteArray chiffres;
    QSize points{0, 0}, voulue{0, 0}, echelle{100, 100};

    void Decrire(const QByteArray& nom, int n);
    QSize Taille() const;   // twips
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

void Placer_Forme(QRect& forme, const QByteArray& nom, int n);   // a picture that floats

// Each gives false for a command that is not its own. `oui`: the command switches something on.
bool Orner(Caracteres& c, const QByteArray& nom, int n, bool oui, const Tables& tables);
bool Disposer(Alinea& a, const QByteArray& nom, int n, bool oui, const Tables& tables);
bool Definir(Definition& d, const QByteArray& nom, int n, const Tables& tables);
bool Border(Definition& definition, const QByteArray& nom, int n, const Tables& tables);
}
