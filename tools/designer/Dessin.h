#pragma once

#include "common/look/FichierStyle.h"
#include "skin/ReglagesSkin.h"

namespace Createur
{
using Element = FichierStyle::Drapeau;

// The nine pictures of a style.
inline constexpr Element elements[]
    = {FichierStyle::Normale, FichierStyle::Trait_H, FichierStyle::Trait_V, FichierStyle::Enfoncee, FichierStyle::Rattrapage,
        FichierStyle::Trait_H_Papier, FichierStyle::Trait_V_Papier, FichierStyle::Normale_Papier, FichierStyle::Rattrapage_Papier};

// What lies over a make-up cell.
struct Hachure
{
    static constexpr int motifs = 8, Sans = 1, Quadrille = 6;   // 0 solid, 1 none, 2 to 7 lines
    int motif = Sans;
    QRgb couleur = 0;
    int retrait = 80;   // twips from each edge

    void Peindre(QPainter& peintre, const QRect& cadre) const;
};

// The style that is being drawn, and the designer's commands on it. Each element has one picture, which is both shown and saved;
// its pixels are opaque or wholly transparent.
class Dessin
{
public:
    Dessin();   // the built-in pictures

    struct Piece
    {
        QImage image;
        bool cochee = true;   // the commands change it, and it is saved
        QImage chargee;       // as the style had it
    };
    Piece& operator[](Element element) { return pieces[element]; }
    const Piece& operator[](Element element) const { return pieces[element]; }

    QImage titre, fond;   // the strip behind the day names at its full length; the ground of the window. Null: none
    std::array<QRgb, 20> couleurs = Couleurs_Defaut();
    QRgb transparente = qRgb(0xA9, 0xB4, 0xC2);   // stands in the files for what is transparent; dark and light edges show on it
    Hachure ecran{.couleur = qRgb(192, 192, 0)}, papier{.couleur = qRgb(0, 192, 192)};
    ReglagesSkin peau;
    QImage image_peau;   // uncoloured; null: the suite's own
    bool Modif = false, Plusieurs_Fichiers = true, Transp = false;

    static std::array<QRgb, 20> Couleurs_Defaut();
    static QImage Image_Defaut(Element element);

    QImage Cadre(const QSize& taille) const;   // the skin's frame around its ground, without icon, title and buttons
    QImage Image(Element element) const;       // with its hatch
    QImage Echantillon_Titre() const;          // both ends of the strip

    void Copier_Titre();                                 // "Copy": the strip, from the skin's title bar
    void Dupliquer(const QImage& icone = {});            // "Duplicate": the cells, from its frame; the icon marks the selected one
    void Rafraichir_Traits();                            // "Refresh": the rules, in the colours of the printed cell
    void Creer();                                        // "Create": printed cells that are not ticked come back as they were loaded
    void Retablir(Element element);                      // its built-in picture, which is not saved
    void Coller(Element element, const QImage& image);   // the colour of its first pixel is the transparent one
    void Poser_Fond(const QImage& image);                // its transparent parts take the colour `transparente`: the file has none

    // A colour near `transparente` that no picture shows, so that nothing visible vanishes from the files.
    QRgb Cle() const;
    static QImage Aplatir(const QImage& image, QRgb cle);   // as a file holds it
    QImage Image_Commune(QRgb cle) const;

private:
    std::array<Piece, 10> pieces;
};
}
