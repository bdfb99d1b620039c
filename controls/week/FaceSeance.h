#pragma once

#include "controls/week/PeintureSeance.h"

#include <QImage>

// The face of a cell: style picture, tint, and what sets its parts apart. Texts and marks lie over it.
// It holds all that its look depends on, so that equal faces are painted once: a week has some twenty different ones.
class FaceSeance
{
public:
    FaceSeance(const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat, const QRectF& place);

    QImage Image(const StyleSeance& style) const;

    auto operator<=>(const FaceSeance&) const = default;

private:
    QImage Peindre(const StyleSeance& style) const;
    void Teinter(QImage& image, const StyleSeance& style) const;
    void Separer_Parties(QPainter& peintre, QRgb fond, bool traits) const;   // `traits`: with black lines between them
    void Hachurer(QPainter& peintre) const;
    // A box between two points in twips.
    QRect Boite(double x1, double y1, double x2, double y2) const;

    StyleSeance::Visage visage = StyleSeance::Normal;
    double W = 0, H = 0;            // twips
    int largeur = 0, hauteur = 0;   // pixels
    double echelle = 15;            // twips per pixel
    CodeSemaine code = CodeSemaine::Entiere;

    QRgb teinte = 0;                                 // 0 for none
    bool par_matiere = false;                        // it is the colour of the subject, not of the type
    QRgb debut = 0;                                  // colour of the first minutes of a mixed session, 0 for none
    int bande = 0;                                   // their height
    int hachure = -1;                                // session type in black and white, -1 for none
    QRgb partie_1 = 0, partie_2 = 0, partie_3 = 0;   // colours of the parts, 0 for the ground of the style

    bool parties = true;           // the second half stands out
    bool premiere_libre = false;   // … but the first one where only the second has a session
    bool Noir_Blanc = false, superpose = false, horizontal = false;
    bool semaine_b_unie = false;   // both groups of week B have the same subject
    int coin = 8;                  // a merged cell leaves white corners of this part of its length
};
