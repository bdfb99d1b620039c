#include "controls/week/FaceSeance.h"

#include "common/look/Couleurs.h"
#include "common/look/XRGB.h"

#include <QPainter>

#include <algorithm>
#include <map>

namespace
{
constexpr QRgb bleu_epreuve = 0xff020A90;   // tints the face pale blue: an exam without a type stands out from the free places
constexpr QRgb gris_partie = qRgb(200, 200, 200), gris_hachure = qRgb(225, 225, 225);
constexpr QRgb uni_type = qRgb(115, 115, 115), uni_matiere = qRgb(60, 60, 60);
constexpr int bord_marque = 3;   // parts leave the frame of a selected or make-up cell free

bool Semaines_AB(CodeSemaine code)
{
    return code == CodeSemaine::Semaines_AB || code == CodeSemaine::AB_Deux_Groupes || code == CodeSemaine::AB_Trois_Groupes;
}

void Teindre(QImage& image, QRgb couleur)
{
    XRGB::Ajuster_RGB(image, qRed(couleur) / 100.f, qGreen(couleur) / 100.f, qBlue(couleur) / 100.f);
}

// The ground of the picture takes the colour of the subject. Palettes are pale: tinted like a type they would all end as white.
void Couvrir(QImage& image, QRgb couleur)
{
    const QRgb fond = image.pixel(image.width() / 2, image.height() / 2);
    const auto part = [](int voulu, int present) { return float(voulu) / float(std::max(1, present)) - 1; };
    XRGB::Ajuster_RGB(image, part(qRed(couleur), qRed(fond)), part(qGreen(couleur), qGreen(fond)), part(qBlue(couleur), qBlue(fond)));
}
}

FaceSeance::FaceSeance(const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat, const QRectF& place)
    : W(place.width() * affichage.twips_par_pixel), H(place.height() * affichage.twips_par_pixel), largeur(Pixels(place).width()),
      hauteur(Pixels(place).height()), echelle(affichage.twips_par_pixel), code(cellule.seine.Forme().code), parties(affichage.Teinte),
      Noir_Blanc(affichage.Noir_Blanc), superpose(affichage.Semaines_Superposees), horizontal(affichage.Mode_Horizontal)
{
    const Seine& seine = cellule.seine;
    const bool enfonce = etat.selectionnee && !affichage.vue.Mode_Rattrapage;
    if (cellule.Dido)
        visage = enfonce ? StyleSeance::Dido_Enfonce : StyleSeance::Dido;
    else if (enfonce)
        visage = StyleSeance::Enfonce;
    else if (cellule.RattrapageL)
        visage = StyleSeance::Rattrapage;
    if (!affichage.Rectangle_Transp && !cellule.Dido) {
        code = CodeSemaine::Entiere;
        return;
    }

    if (affichage.Teinte && !Noir_Blanc && cellule.XType) {
        par_matiere = affichage.Concordance_Couleurs && !cellule.Dido && cellule.Zcouleur;
        teinte = (par_matiere ? cellule.Zcouleur : affichage.types[cellule.XType].couleur) | 0xff000000;
        if (const int type = seine.Numero_Type_Debut()) {
            debut = affichage.types[type].couleur2;
            const int minutes = seine.Minutes_Debut();
            bande = minutes && cellule.Duree ? qRound(double(hauteur) * minutes / cellule.Duree) : hauteur / 2;
        }
    }
    if (affichage.Epreuves && !teinte && !cellule.Vide())
        teinte = bleu_epreuve;
    if (affichage.Teinte && Noir_Blanc && !seine.Matiere().isEmpty())
        hachure = cellule.XType;
    if (code == CodeSemaine::Entiere)
        return;
    partie_1 = cellule.Zcouleur;
    // Where the second half begins: with week B, or with group 2 if subjects have colours, for otherwise it is always the grey one.
    const int seconde = Semaines_AB(code) ? Seine::premier_bloc_B : int(par_matiere && code == CodeSemaine::Deux_Groupes);
    premiere_libre = seconde && std::ranges::none_of(seine.Forme().Parties(), [&](const Partie& partie) {
        return partie.bloc < seconde && !Lire_Partie(cellule, affichage, partie.bloc).Vide();
    });
    partie_2 = cellule.ZZcouleur && !premiere_libre ? cellule.ZZcouleur : gris_partie;
    partie_3 = cellule.ZZZcouleur;
    semaine_b_unie = !seine.Matiere(3).isEmpty() && seine.Matiere(3) == seine.Matiere(4);
    coin = cellule.Duree == 180 ? 6 : 8;
}

QImage FaceSeance::Image(const StyleSeance& style) const
{
    static std::map<std::tuple<qint64, QString, FaceSeance>, QImage> peintes;
    const auto cle = std::tuple(style.Image(visage).cacheKey(), style.Est_Uni() ? style.nom : QString(), *this);
    if (const auto peinte = peintes.find(cle); peinte != peintes.end())
        return peinte->second;
    if (peintes.size() >= 500)
        peintes.clear();
    return peintes[cle] = Peindre(style);
}

QRect FaceSeance::Boite(double x1, double y1, double x2, double y2) const
{
    const auto pixel = [this](double twips) { return qRound(twips / echelle); };
    return {QPoint(pixel(x1), pixel(y1)), QPoint(pixel(x2) - 1, pixel(y2) - 1)};
}

QImage FaceSeance::Peindre(const StyleSeance& style) const
{
    const QImage& source = style.Image(visage);
    const QRgb fond = style.ImageNor.valid(50, 50) ? style.ImageNor.pixel(50, 50) : Couleurs::Blanc;
    const bool maison = source.cacheKey() == StyleSeance::Defaut().Image(visage).cacheKey();
    QImage image
        = maison ? StyleSeance::Dessiner_Visage(visage, {largeur, hauteur}) : StyleSeance::Peindre_Neuf_Parties(source, {largeur, hauteur});
    if (teinte)
        Teinter(image, style);

    QPainter peintre(&image);
    if (visage != StyleSeance::Normal)
        peintre.setClipRect(image.rect().adjusted(bord_marque, bord_marque, -bord_marque, -bord_marque));
    // What is transparent at the edge of the picture stays so.
    peintre.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    Separer_Parties(peintre, fond, style.Est_Simple());
    if (hachure >= 0)
        Hachurer(peintre);
    peintre.setClipping(false);
    peintre.setBrush(Qt::NoBrush);
    if (style.Est_Simple() && visage == StyleSeance::Normal) {
        peintre.setPen(QColor(Couleurs::Noir));
        peintre.drawRect(image.rect().adjusted(0, 0, -1, -1));
    }
    if (style.Est_Uni() && teinte && visage != StyleSeance::Normal)   // the flat tint has covered the picture
        StyleSeance::Dessiner_Bord(peintre, visage, image.size());
    return image;
}

void FaceSeance::Teinter(QImage& image, const StyleSeance& style) const
{
    if (style.Est_Uni()) {
        image.fill(QColor(par_matiere ? uni_matiere : uni_type));
        if (!par_matiere) {
            QPainter peintre(&image);
            peintre.setPen(QColor(Couleurs::Noir));
            peintre.drawRect(image.rect().adjusted(0, 0, -1, -1));
        }
    }
    if (par_matiere && !style.Est_Uni())
        Couvrir(image, teinte);
    else
        Teindre(image, teinte);
    if (!debut)
        return;
    if (par_matiere) {
        QImage haut = image.copy(0, 0, largeur, bande);
        Teindre(haut, teinte);
        QPainter peintre(&image);
        peintre.setCompositionMode(QPainter::CompositionMode_Source);
        peintre.drawImage(0, 0, haut);
    } else {
        QPainter(&image).fillRect(1, 1, largeur - 2, bande - 1, QColor(debut));
    }
}

void FaceSeance::Separer_Parties(QPainter& peintre, QRgb fond, bool traits) const
{
    const auto trait = [&](QPointF a, QPointF b) {
        peintre.setPen(QColor(Couleurs::Noir));
        if (traits)
            peintre.drawLine(a / echelle, b / echelle);
    };
    const auto triangle = [&](QPointF a, QPointF b, QPointF c, QRgb couleur) {
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(QColor(couleur ? couleur : fond));
        const QPointF points[] = {a / echelle, b / echelle, c / echelle};
        peintre.drawConvexPolygon(points, 3);
        trait(a, c);
        peintre.setRenderHint(QPainter::Antialiasing, false);
    };

    if (superpose && Semaines_AB(code)) {
        peintre.fillRect(premiere_libre ? Boite(10, 10, W - 30, H / 2 - 10) : Boite(10, H / 2 - 10, W - 30, H - 30), QColor(partie_2));
        if (code == CodeSemaine::Semaines_AB)
            return;
        triangle({0, H / 2}, {W, H / 2}, {W, 0}, partie_2);
        if (!semaine_b_unie)
            triangle({0, H}, {W, H}, {W, H / 2}, partie_3);
        else if (!premiere_libre)
            peintre.fillRect(Boite(0, H / 2, W, H), QColor(partie_2));
    } else if (superpose && code == CodeSemaine::Deux_Groupes) {
        triangle({0, H}, premiere_libre ? QPointF() : QPointF(W, H), {W, 0}, Noir_Blanc ? 0 : partie_2);
    } else if (!superpose && parties) {
        const QColor seconde(Noir_Blanc ? Couleurs::Blanc : partie_2);
        if (code == CodeSemaine::Deux_Groupes)
            peintre.fillRect(premiere_libre ? Boite(0, 10, W - 10, H / 2) : Boite(0, H / 2, W - 10, H - 10), seconde);
        else if (Semaines_AB(code))
            peintre.fillRect(premiere_libre ? Boite(10, 10, W / 2, H - 30) : Boite(W / 2, 10, W - 30, H - 30), seconde);
    }

    if (code != CodeSemaine::Fusionnee)
        return;
    // A merged cell: the shorter session leaves white corners at its start and its end.
    if (horizontal) {
        const double debut_b = W / coin, fin_b = W - debut_b;
        peintre.fillRect(Boite(0, H / 2, debut_b, H), QColor(Couleurs::Blanc));
        peintre.fillRect(Boite(fin_b, H / 2, W, H), QColor(Couleurs::Blanc));
        triangle({0, H / 2}, {W, H / 2}, {W, 0}, Noir_Blanc ? 0 : partie_1);
        triangle({debut_b, H}, {fin_b, H}, {fin_b, H / 2}, partie_2);
        trait({0, H / 2}, {debut_b, H / 2});
        trait({fin_b, H / 2}, {W, H / 2});
        for (const double x : {debut_b, fin_b})
            trait({x, H / 2}, {x, H});
    } else {
        const double debut_b = H / coin, fin_b = H - debut_b;
        peintre.fillRect(Boite(W / 2, 0, W, debut_b), QColor(Couleurs::Blanc));
        peintre.fillRect(Boite(W / 2, fin_b, W, H), QColor(Couleurs::Blanc));
        if (!Noir_Blanc)
            triangle({0, H}, {W / 2, H}, {W / 2, 0}, partie_1);
        triangle({W / 2, fin_b}, {W, fin_b}, {W, debut_b}, partie_3);
    }
    if (superpose)
        horizontal ? trait({0, H / 2}, {W, H / 2}) : trait({W / 2, 0}, {W / 2, H});
}

void FaceSeance::Hachurer(QPainter& peintre) const
{
    // By session type; the others show the frame only.
    static constexpr Qt::BrushStyle motifs[] = {Qt::DiagCrossPattern, Qt::CrossPattern, Qt::FDiagPattern, Qt::BDiagPattern, Qt::VerPattern,
        Qt::HorPattern, Qt::NoBrush, Qt::SolidPattern};
    peintre.setPen(QColor(gris_hachure));
    peintre.setBrush(QBrush(QColor(gris_hachure), hachure < 8 ? motifs[hachure] : Qt::NoBrush));
    peintre.drawRect(Boite(30, 30, W - 60, H - 60).adjusted(0, 0, -1, -1));
}
