#include "platform/Page.h"

#include "platform/Nombres.h"
#include "platform/Twips.h"

#include <QFontDatabase>
#include <QFontMetricsF>
#include <QHash>
#include <QPaintEngine>
#include <QPainter>

namespace
{
// Every text is set at one size and then scaled: each further size of a face would have to be loaded anew.
constexpr int corps = 200;   // twips

double Echelle(const Encre& encre)
{
    return std::max(1.0, encre.FontSize * 20) / corps;
}

// Asking takes longer than setting a text.
bool Est_Connue(const QString& face)
{
    thread_local QHash<QString, bool> connues;
    const auto connue = connues.constFind(face);
    return connue != connues.constEnd() ? *connue : *connues.insert(face, QFontDatabase::hasFamily(face));
}

// Faces that the machine lacks are stood in by ours. The size is in twips, so that a text measures the same everywhere.
QFont Police(const Encre& encre, const QString& texte = {})
{
    const bool connue = Est_Connue(encre.FontName);
    const QString face = connue                ? encre.FontName
        : encre.FontName.startsWith("Courier") ? QStringLiteral("DejaVu Sans Mono")
                                               : QStringLiteral("Inter");
    QFont police(QStringList{face, QStringLiteral("Noto Sans Arabic UI")});
    police.setPixelSize(corps);
    police.setWeight(!connue && encre.FontName == "Arial Black" ? QFont::Black : encre.FontBold ? QFont::Bold : QFont::Normal);
    police.setItalic(encre.FontItalic);
    police.setHintingPreference(QFont::PreferNoHinting);
    // Beside digits and capitals a face may take signs of another shape, which a PDF cannot tell as text: "08:30" would be copied
    // as "08 30". Arabic must be shaped whatever it holds,
    // and so must a Latin line that runs from the right: its brackets turn about.
    constexpr QChar de_droite(0x200F);
    const auto signe = [](QChar c) { return !c.isLetterOrNumber() && !c.isSpace(); };
    if (!texte.startsWith(de_droite) && std::ranges::any_of(texte, signe)
        && std::ranges::all_of(texte, [](QChar c) { return c.script() <= QChar::Script_Latin; }))
        police.setStyleStrategy(QFont::PreferNoShaping);
    return police;
}

QString Sans_Tabulations(QString texte)
{
    return texte.replace('\t', QStringLiteral("        "));
}

// Patterns of the painter are as fine as the dots of its device: these have the size that they have on screen.
void Hachurer(QPainter& p, const QPainterPath& forme, const Encre& encre)
{
    constexpr int pas = 120;
    const auto Parmi = [&](std::initializer_list<Qt::BrushStyle> styles) {
        return std::find(styles.begin(), styles.end(), encre.FillStyle) != styles.end();
    };
    const QRectF zone = forme.boundingRect();
    const double haut = zone.top(), bas = zone.bottom(), hauteur = zone.height();
    p.save();
    p.setClipPath(forme);
    p.setPen(QPen(encre.FillColor, 15));
    if (Parmi({Qt::HorPattern, Qt::CrossPattern}))
        for (double y = haut; y < bas; y += pas)
            p.drawLine(QPointF(zone.left(), y), QPointF(zone.right(), y));
    if (Parmi({Qt::VerPattern, Qt::CrossPattern}))
        for (double x = zone.left(); x < zone.right(); x += pas)
            p.drawLine(QPointF(x, haut), QPointF(x, bas));
    for (double x = zone.left() - hauteur; x < zone.right(); x += pas) {
        if (Parmi({Qt::FDiagPattern, Qt::DiagCrossPattern}))
            p.drawLine(QPointF(x, haut), QPointF(x + hauteur, bas));
        if (Parmi({Qt::BDiagPattern, Qt::DiagCrossPattern}))
            p.drawLine(QPointF(x, bas), QPointF(x + hauteur, haut));
    }
    p.restore();
}

// In pixels Qt pales the edges of Inter's letters and makes up for it with thicker stems, but not where a text is scaled: a small
// dark one would look like a light face. The next heavier face, set as narrow, gives it the weight that it has on paper.
void Prendre_Encre(QPainter& p, const Encre& encre, QFont police, const QString& texte)
{
    constexpr int petit = 24;           // pixels
    constexpr double resserre = 98.5;   // per cent
    p.scale(Echelle(encre), Echelle(encre));
    const bool pali = p.paintEngine()->type() == QPaintEngine::Raster && police.families().value(0) == "Inter" && !police.bold()
        && encre.ForeColor.lightness() < 140 && corps * std::sqrt(std::abs(p.deviceTransform().determinant())) < petit;
    if (pali && !texte.isRightToLeft()) {
        police.setWeight(QFont::Medium);
        police.setLetterSpacing(QFont::PercentageSpacing, resserre);
    }
    p.setFont(police);
    p.setPen(encre.ForeColor);
}

// A text whose top left corner is the painter's origin.
std::function<void(QPainter&)> Texte(const Encre& encre, const QString& texte, double largeur)
{
    return [encre, texte, largeur, police = Police(encre, texte)](QPainter& p) {
        const QFontMetricsF mesures(police);
        if (!encre.FontTransparent)
            p.fillRect(QRectF(0, 0, largeur, mesures.height() * Echelle(encre)), encre.FillColor);
        Prendre_Encre(p, encre, police, texte);
        p.drawText(QPointF(0, mesures.ascent()), texte);
    };
}
}

void Page::Imprimer_Suite(const QString& texte)
{
    const QString net = Sans_Tabulations(texte);
    const int largeur = TextWidth(net);
    Ajouter([x = CurrentX - ScaleLeft, y = CurrentY, dessiner = Texte(encre, net, largeur)](QPainter& p) {
        p.translate(x, y);
        dessiner(p);
    });
    CurrentX += largeur;
}

void Page::Imprimer(const QString& texte)
{
    Imprimer_Suite(texte);
    CurrentX = ScaleLeft;
    CurrentY += TextHeight();
}

void Page::Imprimer_Tourne(const QString& texte, int angle)
{
    Ajouter([x = CurrentX - ScaleLeft, y = CurrentY, angle, dessiner = Texte(encre, texte, TextWidth(texte))](QPainter& p) {
        p.translate(x, y);
        p.rotate(-angle);
        dessiner(p);
    });
}

void Page::Imprimer_Dans(const QRect& cadre, const QString& texte, int drapeaux)
{
    Ajouter([cadre = cadre.translated(-ScaleLeft, 0), texte, drapeaux, police = Police(encre, texte), encre = encre](QPainter& p) {
        p.translate(cadre.topLeft());
        Prendre_Encre(p, encre, police, texte);
        p.drawText(QRectF({}, QSizeF(cadre.size()) / Echelle(encre)), drapeaux, texte);
    });
}

int Page::TextWidth(const QString& texte) const
{
    return Nombres::Arrondir(QFontMetricsF(Police(encre, texte)).horizontalAdvance(Sans_Tabulations(texte)) * Echelle(encre));
}

int Page::TextHeight() const
{
    return Nombres::Arrondir(QFontMetricsF(Police(encre)).height() * Echelle(encre));
}

void Page::Tracer(const QPainterPath& forme, bool remplie)
{
    Ajouter([forme = forme.translated(-ScaleLeft, 0), encre = encre, remplie](QPainter& p) {
        if (remplie && encre.FillStyle == Qt::SolidPattern)
            p.fillPath(forme, encre.FillColor);
        else if (remplie && encre.FillStyle != Qt::NoBrush)
            Hachurer(p, forme, encre);
        p.strokePath(forme, QPen(encre.ForeColor, encre.DrawWidth * TwipsPerPixel, encre.DrawStyle, Qt::SquareCap, Qt::MiterJoin));
    });
}

void Page::Ligne(int x1, int y1, int x2, int y2)
{
    QPainterPath forme(QPointF(x1, y1));
    forme.lineTo(x2, y2);
    Tracer(forme, false);
}

void Page::Cadre(const QRect& cadre)
{
    QPainterPath forme;
    forme.addRect(cadre);
    Tracer(forme, false);
}

void Page::Pave(const QRect& cadre, int rayon)
{
    QPainterPath forme;
    forme.addRoundedRect(cadre, rayon, rayon);
    Tracer(forme, true);
}

void Page::Polygone(const QPolygon& points)
{
    QPainterPath forme;
    forme.addPolygon(points);
    forme.closeSubpath();
    Tracer(forme, true);
}

void Page::Cercle(const QPoint& centre, int rayon)
{
    QPainterPath forme;
    forme.addEllipse(centre, rayon, rayon);
    Tracer(forme, true);
}

void Page::Image(const QRect& cadre, const QImage& image, const QRect& partie)
{
    QImage coupee = image;
    if (!partie.isNull() && partie != image.rect()) {
        QImage& connue = parties[{image.cacheKey(), partie.x(), partie.y(), partie.width(), partie.height()}];
        if (connue.isNull())
            connue = image.copy(partie);
        coupee = connue;
    }
    Ajouter([cadre = cadre.translated(-ScaleLeft, 0), coupee](QPainter& p) { p.drawImage(cadre, coupee); });
}

void Page::Nouvelle_Page()
{
    feuilles.emplace_back();
    CurrentX = ScaleLeft;
    CurrentY = 0;
}

void Page::Dessiner(int feuille, QPainter& peintre, double points_par_pouce) const
{
    peintre.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing | QPainter::SmoothPixmapTransform);
    peintre.setLayoutDirection(Qt::LayoutDirectionAuto);
    for (const Trait& trait : feuilles.at(size_t(feuille))) {
        peintre.save();
        peintre.scale(points_par_pouce / Twips::par_pouce, points_par_pouce / Twips::par_pouce);
        peintre.translate(Marge, Marge);
        trait(peintre);
        peintre.restore();
    }
}
