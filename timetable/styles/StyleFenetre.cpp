#include "timetable/styles/StyleFenetre.h"

#include "common/look/XRGB.h"
#include "controls/week/Bandeau.h"
#include "platform/Fichiers.h"

#include <QPainter>

using namespace FichierStyle;

namespace
{
QImage Teinter(QImage image, float teinte, float saturation, const Teinte& gains)
{
    XRGB::Coloriser_Image(image, XRGB::Sur_Le_Cercle(teinte), saturation);
    if (gains.Rouge || gains.Vert || gains.Bleu)
        XRGB::Ajuster_RGB(image, float(gains.Rouge) / 100, float(gains.Vert) / 100, float(gains.Bleu) / 100);
    return image;
}

// The strip that the window draws where a style has none.
QImage Bandeau_Maison()
{
    QImage image(800, 30, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter peintre(&image);
    Bandeau().Peindre(peintre, image.rect());
    peintre.end();
    return image;
}
}

QImage Teinte::Teinter_Image(const QImage& image) const
{
    return Teinter(image, float(Hue - 1) / 100, float(Saturation) / 100, *this);
}

QImage Teinte::Teinter_Image_Dido(const QImage& image) const
{
    const float teinte = float(Hue - 1) / 100;
    return Teinter(image, Hue > 101 ? teinte / 2 : teinte + 0.5f, Saturation ? float(Saturation) / 100 : 0.5f, *this);
}

QRgb Teinte::Teinter_Couleur(QRgb couleur) const
{
    QImage point(1, 1, QImage::Format_RGB32);
    point.fill(couleur);
    return Teinter_Image(point).pixel(0, 0);
}

CouleursSkin Teinte::Pour_Skin() const
{
    return {float(Hue + 1) / 100, float(Saturation) / 100, true, Rouge || Vert || Bleu, Rouge, Vert, Bleu};
}

StyleFenetre::StyleFenetre() : seances(StyleSeance::Defaut())
{
    elements[Normale] = seances.ImageNor;
    elements[Enfoncee] = seances.ImageEnf;
    elements[Rattrapage] = seances.ImageRat;
    elements[Trait_H] = elements[Trait_H_Papier] = seances.ImageTH;
    elements[Trait_V] = elements[Trait_V_Papier] = seances.ImageTV;
    seance_papier = elements[Normale_Papier] = StyleSeance::Dessiner_Visage(StyleSeance::Normal, Place(Normale_Papier).size());
    elements[Rattrapage_Papier] = StyleSeance::Dessiner_Visage(StyleSeance::Rattrapage, Place(Rattrapage_Papier).size());
}

QString StyleFenetre::Fichier(const QString& suite) const
{
    return Fichiers::Trouver("Styles/" + seances.nom + suite);
}

void StyleFenetre::Rendre_Style(const QString& nom)
{
    if (nom == QLatin1String("Default")) {
        *this = StyleFenetre();
        return;
    }
    Restaurer_Images();
    seances.nom = nom;
    seances.Couleurs_Lab = StyleSeance::Defaut().Couleurs_Lab;
    const QString fichier = Fichier(".qzv");
    if (!fichier.isEmpty())
        Lire(Fichiers::Lire(fichier), drapeaux);
    if (drapeaux[Plusieurs_Fichiers] == 1)
        Charger_Fichiers();
    else
        Decouper_Image_Style();

    seances.ImageNor = seances.ImageDido = elements[Normale];
    seances.ImageEnf = seances.ImageEnf_Dido = elements[Enfoncee];
    seances.ImageRat = elements[Rattrapage];
    seances.ImageTH = seances.ImageTHDido = elements[Trait_H];
    seances.ImageTV = seances.ImageTVDido = elements[Trait_V];
    seance_papier = elements[Normale_Papier];
    fond = drapeaux[Fond] ? Lire_Image(Fichier(".bmp")) : QImage();
    peau = drapeaux[Peau] ? fichier : QString();
}

void StyleFenetre::Charger_Fichiers()
{
    const auto lire = [this](Drapeau element, const QString& suite) { return drapeaux[element] ? Lire_Image(Fichier(suite)) : QImage(); };
    seances.Couleurs_Lab = Lire_Couleurs(lire(Couleurs, "0.bmp"), {0, 0}, seances.Couleurs_Lab);
    for (int element = Normale; element <= Rattrapage_Papier; ++element)
        if (const QImage image = lire(Drapeau(element), QStringLiteral("%1.bmp").arg(element)); !image.isNull())
            elements[size_t(element)] = StyleSeance::Detourer(image);
    if (const QImage image = lire(Titre, "y.bmp"); !image.isNull())
        bandeau = StyleSeance::Detourer(image);
}

void StyleFenetre::Decouper_Image_Style()
{
    const QImage commune = Lire_Image(Fichier("x.bmp"));
    if (commune.isNull())
        return;
    seances.Couleurs_Lab = Lire_Couleurs(commune, Place(Couleurs).topLeft(), seances.Couleurs_Lab);
    for (int element = Normale; element <= Rattrapage_Papier; ++element)
        if (drapeaux[size_t(element)])
            elements[size_t(element)] = StyleSeance::Detourer(commune.copy(Place(Drapeau(element))));
    if (!drapeaux[Titre])
        return;
    // Both ends of the strip as they are, what lies between them drawn out.
    const QRect modele = Place(Titre);
    const int gauche = 100, droite = 50, longueur = 800, hauteur = modele.height();
    QImage ensemble(longueur, hauteur, QImage::Format_ARGB32);
    ensemble.fill(Qt::transparent);
    QPainter peintre(&ensemble);
    const auto piece = [&](int x, int largeur, int source, int largeur_source) {
        peintre.drawImage(QRect(x, 0, largeur, hauteur), commune, QRect(source, modele.top(), largeur_source, hauteur));
    };
    piece(0, gauche, modele.left(), gauche);
    piece(gauche, longueur - gauche - droite, modele.left() + gauche, droite);
    piece(longueur - droite, droite, modele.left() + gauche + droite - 1, droite);
    peintre.end();
    ensemble.setPixel(0, 0, commune.pixel(4, 4));
    bandeau = StyleSeance::Detourer(ensemble);
}

void StyleFenetre::Preparer_Fonds(const Teinte& teinte, bool PStick)
{
    if (seances.nom == QLatin1String("Default"))
        return;
    const StyleSeance& maison = StyleSeance::Defaut();
    seances.ImageEnf_Dido = teinte.Teinter_Image_Dido(elements[Enfoncee]);
    seances.ImageNor = elements[Normale];
    seance_papier = elements[Normale_Papier];
    if (!seances.Est_Uni()) {
        seances.ImageDido = teinte.Teinter_Image_Dido(elements[Normale]);
        return;
    }
    seances.ImageDido = teinte.Teinter_Image_Dido(PStick ? maison.ImageNor : maison.ImageDido);
    if (!PStick)
        return;
    // The sticker lies inside the label, a pixel from its edge.
    const QImage sticker = teinte.Teinter_Image(maison.ImageNor);
    QPainter(&seances.ImageNor).drawImage(seances.ImageNor.rect().adjusted(1, 1, -1, -1), sticker);
    if (seances.Est_Simple())
        seance_papier = sticker.scaled(seance_papier.size());
}

void StyleFenetre::Appliquer_Teinte(const Teinte& teinte, const QImage& apercu)
{
    if (!sans_teinte)
        sans_teinte = std::make_shared<const StyleFenetre>(*this);
    if (!apercu.isNull())
        seances.ImageNor = elements[Normale] = apercu;
    const auto teinter = [&](Drapeau element) { return elements[element] = teinte.Teinter_Image(elements[element]); };
    seances.ImageEnf = teinter(Enfoncee);
    seances.ImageRat = teinter(Rattrapage);
    seances.ImageTH = teinter(Trait_H);
    seances.ImageTV = teinter(Trait_V);
    seance_papier = teinter(Normale_Papier);
    teinter(Trait_H_Papier);
    teinter(Trait_V_Papier);
    for (QImage* image : {&seances.ImageDido, &seances.ImageEnf_Dido, &seances.ImageTHDido, &seances.ImageTVDido})
        *image = teinte.Teinter_Image_Dido(*image);
    bandeau = teinte.Teinter_Image(bandeau.isNull() ? Bandeau_Maison() : bandeau);
}

void StyleFenetre::Restaurer_Images()
{
    const std::shared_ptr<const StyleFenetre> avant = sans_teinte;
    if (!avant)
        return;
    const auto couleurs = seances.Couleurs_Lab;   // the user may have chosen some since
    *this = *avant;
    seances.Couleurs_Lab = couleurs;
}

StylePapier StyleFenetre::Papier() const
{
    if (seances.nom == QLatin1String("Default"))
        return {};
    return {.fond_seance = seance_papier,
        .fond_rattrapage = elements[Rattrapage_Papier],
        .trait = elements[Trait_H_Papier],
        .trait_debout = elements[Trait_V_Papier]};
}
