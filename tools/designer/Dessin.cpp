#include "tools/designer/Dessin.h"

#include "common/look/StyleSeance.h"
#include "platform/Twips.h"
#include "skin/ImageSkin.h"
#include "skin/PeintureCadre.h"

#include <QPainter>

using namespace FichierStyle;

namespace Createur
{
namespace
{
constexpr QRgb blanc = qRgb(255, 255, 255);
constexpr QSize taille_titre(800, CadreSkin::titre);

QImage Vierge(const QSize& taille)
{
    QImage image(taille, QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    return image;
}

template <typename F>
QImage Chaque_Pixel(const QImage& source, F changer)
{
    QImage image = source.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto* ligne = reinterpret_cast<QRgb*>(image.scanLine(y));
        std::transform(ligne, ligne + image.width(), ligne, changer);
    }
    return image;
}

// The files know no half-transparent pixel: such a one becomes what it looks like on white.
QImage Trancher(const QImage& image)
{
    return Chaque_Pixel(image, [](QRgb c) {
        const auto sur_blanc = [alpha = qAlpha(c)](int part) { return 255 - (255 - part) * alpha / 255; };
        return qAlpha(c) == 0 ? 0 : qRgb(sur_blanc(qRed(c)), sur_blanc(qGreen(c)), sur_blanc(qBlue(c)));
    });
}

QImage Remplacer(const QImage& image, QRgb ancienne, QRgb nouvelle)
{
    return Chaque_Pixel(image, [=](QRgb c) { return c == ancienne ? nouvelle : c; });
}

// The template of the printed rules: a bar of four shades, darker at its ends.
QImage Modele_Trait(Element element)
{
    const bool debout = element == Trait_V_Papier;
    const QRgb nuances[] = {qRgb(53, 80, 107), qRgb(102, 141, 179), qRgb(169, 197, 223), qRgb(161, 185, 209)};
    QImage image = Vierge(Place(element).size());
    const int fin = debout ? 49 : 125;
    for (int rang = 0; rang < 4; ++rang)
        for (int i = 2; i <= fin; ++i) {
            const QRgb nuance = i < 4 || i > fin - 2 ? QColor(nuances[rang]).darker(115).rgb() : nuances[rang];
            image.setPixel(debout ? QPoint(7 - rang, i) : QPoint(i, 4 + rang), nuance);
        }
    return image;
}

// Two shades of the template give way to the inner colour and the edge colour of the printed cell.
QImage Recolorer_Trait(Element element, const QImage& cellule)
{
    // A rounded corner has no colour: then the middle of that row tells it.
    const auto couleur = [&](int y) {
        for (const QPoint point : {QPoint(3, y), QPoint(cellule.width() / 2, y)})
            if (cellule.valid(point) && qAlpha(cellule.pixel(point)))
                return cellule.pixel(point);
        return blanc;
    };
    const QImage modele = Modele_Trait(element);
    const QRgb interieur = modele.pixel(element == Trait_V_Papier ? 6 : 5, 6), bord = modele.pixel(5, 5);
    return Remplacer(Remplacer(modele, interieur, couleur(3)), bord, couleur(0));
}
}

void Hachure::Peindre(QPainter& peintre, const QRect& cadre) const
{
    constexpr Qt::BrushStyle styles[motifs] = {Qt::SolidPattern, Qt::NoBrush, Qt::HorPattern, Qt::VerPattern, Qt::FDiagPattern,
        Qt::BDiagPattern, Qt::CrossPattern, Qt::DiagCrossPattern};
    const int marge = qRound(double(retrait) / Twips::par_pixel);
    peintre.fillRect(cadre.adjusted(marge, marge, -marge, -marge), QBrush(QColor(couleur), styles[motif]));
}

Dessin::Dessin()
{
    for (const Element element : elements)
        pieces[element].image = pieces[element].chargee = Image_Defaut(element);
    peau.EnableControls = peau.EnableBackColor = true;
}

std::array<QRgb, 20> Dessin::Couleurs_Defaut()
{
    constexpr QRgb noir = qRgb(0, 0, 0), rouge = qRgb(255, 0, 0), vert = qRgb(0, 255, 0), bleu = qRgb(0, 0, 255), gris = qRgb(64, 64, 64);
    return {blanc, rouge, vert, blanc, rouge, vert, blanc, rouge, vert, rouge, vert, bleu, rouge, vert, bleu, noir, bleu, noir, gris, gris};
}

QImage Dessin::Image_Defaut(Element element)
{
    const StyleSeance& maison = StyleSeance::Defaut();
    switch (element) {
    case Normale: return Trancher(maison.ImageNor);
    case Enfoncee: return Trancher(maison.ImageEnf);
    case Rattrapage: return Trancher(maison.ImageRat);
    case Trait_H: return Trancher(maison.ImageTH);
    case Trait_V: return Trancher(maison.ImageTV);
    case Trait_H_Papier:
    case Trait_V_Papier: return Modele_Trait(element);
    default: return Trancher(StyleSeance::Dessiner_Visage(StyleSeance::Normal, Place(element).size()));
    }
}

QImage Dessin::Cadre(const QSize& taille) const
{
    CadreSkin cadre;
    cadre.image = ImageSkin::Raffiner(image_peau.isNull() ? ImageSkin::Defaut() : image_peau, peau);
    cadre.taille = taille;
    cadre.fermable = false;
    const QRgb dedans = peau.EnableBackColor && !cadre.image.isNull() ? ImageSkin::Lire_Couleurs_Skin(cadre.image).Back_Color : blanc;
    QImage image = Vierge(taille);
    QPainter peintre(&image);
    peintre.setClipRegion(cadre.Construire_Region());
    peintre.fillRect(image.rect(), QColor(dedans));
    peintre.drawImage(0, 0, cadre.Peindre());
    return image;
}

QImage Dessin::Image(Element element) const
{
    QImage image = pieces[element].image;
    if (element == Rattrapage || element == Rattrapage_Papier) {
        QPainter peintre(&image);
        (element == Rattrapage ? ecran : papier).Peindre(peintre, image.rect());
    }
    return image;
}

QImage Dessin::Echantillon_Titre() const
{
    QImage image = Vierge(Place(Titre).size());
    const int moitie = image.width() / 2;
    QPainter peintre(&image);
    peintre.drawImage(QRect(0, 0, moitie, image.height()), titre, QRect(0, 0, moitie, titre.height()));
    peintre.drawImage(QRect(moitie, 0, moitie, image.height()), titre, QRect(titre.width() - moitie, 0, moitie, titre.height()));
    return image;
}

void Dessin::Copier_Titre()
{
    titre = Cadre(taille_titre + QSize(0, CadreSkin::titre)).copy({{}, taille_titre});
}

void Dessin::Dupliquer(const QImage& icone)
{
    pieces[Normale_Papier].image = pieces[Rattrapage_Papier].image = Cadre(Place(Normale_Papier).size());
    papier.motif = Hachure::Quadrille;
    const QImage cellule = Remplacer(Cadre(Place(Normale).size()), blanc, 0);
    for (const Element element : {Normale, Enfoncee, Rattrapage})
        if (pieces[element].cochee)
            pieces[element].image = cellule;
    if (!pieces[Enfoncee].cochee)
        return;
    QImage marquee = cellule;
    QPainter(&marquee).drawImage((cellule.width() - icone.width()) / 2, (cellule.height() - icone.height()) / 3, icone);
    pieces[Enfoncee].image = Trancher(marquee);
}

void Dessin::Rafraichir_Traits()
{
    for (const auto& [imprime, montre] : {std::pair(Trait_H_Papier, Trait_H), std::pair(Trait_V_Papier, Trait_V)}) {
        pieces[imprime].image = Recolorer_Trait(imprime, pieces[Normale_Papier].image);
        if (pieces[montre].cochee)
            pieces[montre].image = pieces[imprime].image.scaled(Place(montre).size());
    }
}

void Dessin::Creer()
{
    for (const Element element : {Normale_Papier, Rattrapage_Papier})
        if (!pieces[element].cochee)
            pieces[element].image = pieces[element].chargee;
}

void Dessin::Retablir(Element element)
{
    pieces[element] = {.image = Image_Defaut(element), .cochee = false, .chargee = Image_Defaut(element)};
    if (element == Normale_Papier)
        pieces[Trait_H_Papier].cochee = pieces[Trait_V_Papier].cochee = false;
}

void Dessin::Coller(Element element, const QImage& image)
{
    pieces[element].image = Trancher(StyleSeance::Detourer(image.scaled(Place(element).size())));
    pieces[element].cochee = true;
}

void Dessin::Poser_Fond(const QImage& image)
{
    fond = QImage(image.size(), QImage::Format_RGB32);
    fond.fill(transparente);
    QPainter(&fond).drawImage(fond.rect(), image);
}

QRgb Dessin::Cle() const
{
    QSet<QRgb> montrees(couleurs.begin(), couleurs.end());
    const auto noter = [&](QRgb c) {
        montrees << c;
        return c;
    };
    for (const Element element : elements)
        Chaque_Pixel(Image(element), noter);
    Chaque_Pixel(titre, noter);
    QRgb ecart = 0;
    while (montrees.contains(transparente ^ ecart))
        ++ecart;
    return transparente ^ ecart;
}

QImage Dessin::Aplatir(const QImage& image, QRgb cle)
{
    QImage plate = Chaque_Pixel(image, [cle](QRgb c) { return qAlpha(c) ? c : cle; }).convertToFormat(QImage::Format_RGB32);
    plate.setPixel(0, 0, cle);
    return plate;
}

QImage Dessin::Image_Commune(QRgb cle) const
{
    QImage commune(taille_commune, QImage::Format_RGB32);
    commune.fill(cle);
    QPainter peintre(&commune);
    for (const Element element : elements)
        peintre.drawImage(Place(element).topLeft(), Aplatir(Image(element).scaled(Place(element).size()), cle));
    peintre.drawImage(Place(Couleurs).topLeft(), Dessiner_Couleurs(couleurs));
    peintre.drawImage(Place(Titre).topLeft(), Echantillon_Titre());
    return commune;
}
}
