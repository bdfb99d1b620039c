#pragma once

#include "platform/Erreur.h"

#include <QColor>
#include <QImage>
#include <QPainterPath>
#include <QPolygon>

#include <array>
#include <functional>
#include <map>
#include <vector>

class QPainter;

// How things are put on paper. Callers copy it and put it back.
struct Encre
{
    QString FontName = QStringLiteral("Arial");
    double FontSize = 10;   // points
    bool FontBold = false, FontItalic = false;
    QColor ForeColor = Qt::black;   // text and lines
    QColor FillColor = Qt::white;   // areas, and the ground of texts that are not transparent
    bool FontTransparent = true;
    Qt::BrushStyle FillStyle = Qt::SolidPattern;
    Qt::PenStyle DrawStyle = Qt::SolidLine;   // Qt::NoPen: areas without an edge
    int DrawWidth = 1;                        // of lines, in dots of TwipsPerPixel
};

// A document of A4 pages, measured in twips, y downwards, with a print cursor. It looks the same on every printer, in a PDF
// and in a picture, because it is drawn only when it is sent there: a document that is given up leaves nothing.
class Page
{
public:
    enum Orientation { Portrait, Paysage };
    static constexpr int TwipsPerPixel = 5;
    static constexpr int Marge = 240;   // what printers leave white on each side

    explicit Page(Orientation orientation = Portrait) : orientation(orientation), feuilles(1) {}

    Encre encre;
    int CurrentX = 0, CurrentY = 0;
    int ScaleLeft = 0;   // the x of the left edge of what can be printed

    int Width() const { return orientation == Portrait ? 11906 : 16838; }   // the whole sheet
    int Height() const { return orientation == Portrait ? 16838 : 11906; }
    int ScaleWidth() const { return Width() - 2 * Marge; }   // what can be printed
    int ScaleHeight() const { return Height() - 2 * Marge; }

    // Texts stand with their top left corner at the cursor.
    void Imprimer(const QString& texte);                     // then the cursor goes to the beginning of the next line
    void Imprimer_Suite(const QString& texte);               // … or behind the text
    void Imprimer_Tourne(const QString& texte, int angle);   // degrees counter-clockwise about that corner; the cursor stays
    void Imprimer_Dans(const QRect& cadre, const QString& texte, int drapeaux);   // Qt::AlignCenter | Qt::TextWordWrap …
    int TextWidth(const QString& texte) const;
    int TextHeight() const;

    void Ligne(int x1, int y1, int x2, int y2);
    void Cadre(const QRect& cadre);                 // its edge only
    void Pave(const QRect& cadre, int rayon = 0);   // an area in FillStyle, with its edge; `rayon` rounds its corners
    void Polygone(const QPolygon& points);
    void Cercle(const QPoint& centre, int rayon);
    void Image(const QRect& cadre, const QImage& image, const QRect& partie = {});   // what is transparent in it stays so
    // Whatever else a painter can draw. It is called when the page is sent somewhere, in twips from the corner of what can be printed.
    void Peindre(std::function<void(QPainter&)> dessin) { Ajouter(std::move(dessin)); }

    void Nouvelle_Page();

    // Where the document goes. A file is replaced once the new one is whole. Its ending tells the format: ".pdf" or ".ps" for
    // the document; ".png", ".jpg", ".bmp", ".pcx", ".tif" or ".eps" for one file a page, the second one being "nom-2.png".
    void Enregistrer(const QString& chemin) const;
    static void Enregistrer_Pdf(const QByteArray& pdf, const QString& chemin);   // the same for a document made elsewhere
    QByteArray En_Pdf(const QString& titre) const;
    int Nombre() const { return int(feuilles.size()); }
    void Dessiner(int feuille, QPainter& peintre, double points_par_pouce) const;   // from the corner of the sheet

private:
    using Trait = std::function<void(QPainter&)>;

    void Ajouter(Trait trait) { feuilles.back().push_back(std::move(trait)); }
    void Tracer(const QPainterPath& forme, bool remplie);
    QImage En_Image(int feuille) const;

    Orientation orientation;
    std::vector<std::vector<Trait>> feuilles;
    std::map<std::array<qint64, 5>, QImage> parties;   // a part of a picture is cut once, so that a file holds it once
};
