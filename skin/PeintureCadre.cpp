#include "skin/PeintureCadre.h"

#include "common/look/Couleurs.h"
#include "common/look/XRGB.h"
#include "skin/ImageSkin.h"

#include <QFontMetrics>
#include <QPainter>

namespace
{
constexpr int cote = 13, haut_bouton = 9;   // the buttons
constexpr QRect bout_gauche(0, 14, 18, 30), milieu(20, 14, 18, 30), bout_droit(40, 14, 19, 30);
constexpr CadreSkin::Bouton boutons[] = {CadreSkin::Reduire, CadreSkin::Agrandir, CadreSkin::Fermer, CadreSkin::Outil};

enum Etat { Repos, Survole, Enfonce };

// Corner of a button's picture, by state.
QPoint Dessin(CadreSkin::Bouton bouton, Etat etat, bool restaurer)
{
    switch (bouton) {
    case CadreSkin::Reduire: return etat == Enfonce ? QPoint(60, 14) : QPoint(126 + 14 * etat, 0);
    case CadreSkin::Agrandir: return {(restaurer ? 42 : 84) + 14 * etat, 0};
    case CadreSkin::Outil: return {etat == Enfonce ? 88 : 74, 28};
    default: return {14 * etat, 0};
    }
}

// A text as titles and menus show it: one line, without the marks of the keys.
QString Montre(const QString& texte)
{
    const auto fin = std::find_if(texte.begin(), texte.end(), [](QChar c) { return c < ' '; });
    return texte.left(fin - texte.begin()).remove('&');
}

class Peintre
{
public:
    Peintre(const CadreSkin& cadre, QImage& cible)
        : cadre(cadre), teintes(ImageSkin::Lire_Couleurs_Skin(cadre.image)), largeur(cadre.taille.width()), hauteur(cadre.taille.height()),
          peintre(&cible)
    {
        if (!cadre.actif) {
            grise = cadre.image;
            XRGB::Coloriser_Image(grise, 0, 0);
        }
    }

    void Composer_Barre()
    {
        const QImage& source = Image_Barre();
        peintre.drawImage(QRect(18, 0, largeur - 36, CadreSkin::titre), source, milieu);
        peintre.drawImage(QPoint(0, 0), source, bout_gauche);
        peintre.drawImage(QPoint(largeur - bout_droit.width(), 0), source, bout_droit);
        Icone();
        for (const CadreSkin::Bouton bouton : boutons)
            Dessiner_Bouton(bouton);
        Titre();
    }

    void Peindre_Bordures()
    {
        if (hauteur < CadreSkin::titre || cadre.MenuBorder)
            return;
        const int haut = cadre.barre ? CadreSkin::titre : 14, cotes = hauteur - haut - 14;
        Piece({0, hauteur - 14, 9, 5}, {158, 35, 9, 5});
        Piece({largeur - 9, hauteur - 14, 9, 5}, {198, 35, 9, 5});
        Piece({13, hauteur - 9, largeur - 27, 9}, {173, 40, 14, 9});
        Piece({0, hauteur - 9, 14, 9}, {158, 40, 14, 9});
        Piece({largeur - 14, hauteur - 9, 14, 9}, {193, 40, 14, 9});
        Piece({0, haut, 9, cotes}, {158, 15, 9, 14});
        Piece({largeur - 9, haut, 9, cotes}, {198, 15, 9, 14});
        if (cadre.barre)
            return;
        Piece({13, 0, largeur - 26, 9}, {174, 0, 9, 9});
        Piece({0, 0, 14, 14}, {158, 0, 14, 14});
        Piece({largeur - 14, 0, 14, 14}, {193, 0, 14, 14});
    }

    void Menus()
    {
        const int bord = cadre.MenuBorder ? 0 : CadreSkin::bord;
        Piece({bord, CadreSkin::titre, largeur - 2 * bord, CadreSkin::menu}, milieu);
        peintre.setFont(cadre.police);
        for (int i = 0; i < cadre.menus.size(); ++i) {
            const QRect place = cadre.Place_Menu(i);
            if (i == cadre.menu_survole) {
                const QRgb relief = XRGB::Augmenter_Couleur(teintes.barre_menu, 0.6f, 0.6f, 0.6f);
                Plaque(place, relief);
                peintre.setPen(QColor(Couleurs::Lisible(teintes.survol_menu, relief)));
            } else {
                peintre.setPen(Lisible(cadre.actif ? teintes.Bar_Text : teintes.Gray_Text, cadre.image));
            }
            peintre.drawText(place, Qt::AlignCenter, Montre(cadre.menus[i]));
        }
    }

    // A maximised window reaches into its corners.
    void Remplir_Coins()
    {
        peintre.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        const QColor fond(teintes.barre_menu);
        peintre.fillRect(0, 0, largeur, cadre.barre ? CadreSkin::titre : CadreSkin::bord, fond);
        peintre.fillRect(0, hauteur - CadreSkin::bord, largeur, CadreSkin::bord, fond);
    }

private:
    const QImage& Image_Barre() const { return cadre.actif ? cadre.image : grise; }
    void Piece(const QRect& cible, const QRect& source) { peintre.drawImage(cible, cadre.image, source); }
    QRect Cote(const QRect& place) const
    {
        return cadre.droite_a_gauche ? QRect(largeur - place.right() - 1, place.y(), place.width(), place.height()) : place;
    }
    static QColor Lisible(QRgb texte, const QImage& fond)
    {
        return Couleurs::Lisible(texte, fond.valid(milieu.center()) ? fond.pixel(milieu.center()) : qRgb(0, 0, 0));
    }

    // On a plate of the window's colour: icons are drawn for light grounds.
    void Icone()
    {
        if (cadre.icone.isNull())
            return;
        const QRect place = Cote({8, 7, 16, 16});
        Plaque(place.adjusted(-1, -1, 1, 1),
            cadre.actif ? teintes.Back_Color : XRGB::HLS_Vers_RGB({0, 0, XRGB::RGB_Vers_HLS(teintes.Back_Color).luminosite * 0.85f}));
        peintre.drawImage(place.topLeft(), cadre.icone.scaled(place.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    }

    void Plaque(const QRect& place, QRgb couleur)
    {
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(QColor(couleur));
        peintre.drawRoundedRect(place, 3, 3);
        peintre.setRenderHint(QPainter::Antialiasing, false);
    }

    void Dessiner_Bouton(CadreSkin::Bouton bouton)
    {
        const QRect place = cadre.Place(bouton);
        if (place.isEmpty())
            return;
        const Etat etat = !cadre.actif || cadre.enfonce == bouton ? Enfonce : cadre.survole == bouton ? Survole : Repos;
        const bool restaurer = cadre.maximise && cadre.actif && etat != Repos;
        peintre.drawImage(place, Image_Barre(), QRect(Dessin(bouton, etat, restaurer), place.size()));
    }

    void Titre()
    {
        int fin = largeur - 12;
        for (const CadreSkin::Bouton bouton : boutons)
            if (const QRect place = Cote(cadre.Place(bouton)); !cadre.Place(bouton).isEmpty())
                fin = std::min(fin, place.left() - 8);
        QFont police = cadre.police;
        police.setBold(cadre.actif || police.bold());
        peintre.setFont(police);
        peintre.setPen(Lisible(cadre.actif ? teintes.Bar_Text : teintes.Gray_Text, Image_Barre()));
        const QRect place(30, 1, fin - 30, CadreSkin::titre - 1);
        peintre.drawText(Cote(place), Qt::AlignVCenter | Qt::AlignAbsolute | (cadre.droite_a_gauche ? Qt::AlignRight : Qt::AlignLeft),
            peintre.fontMetrics().elidedText(Montre(cadre.texte), Qt::ElideRight, place.width()));
    }

    const CadreSkin& cadre;
    const ImageSkin::Teintes teintes;
    const int largeur, hauteur;
    QImage grise;   // the bar of an inactive window
    QPainter peintre;
};
}

QImage CadreSkin::Peindre() const
{
    QImage cible(taille, QImage::Format_ARGB32_Premultiplied);
    if (cible.isNull())
        return cible;
    cible.fill(Qt::transparent);
    Peintre peintre(*this, cible);
    if (barre)
        peintre.Composer_Barre();
    if (barre && !menus.isEmpty())
        peintre.Menus();
    peintre.Peindre_Bordures();
    if (maximise)
        peintre.Remplir_Coins();
    return cible;
}

QRegion CadreSkin::Construire_Region() const
{
    return maximise ? QRegion({{}, taille}) : ImageSkin::Region_Coins(image, taille, barre, MenuBorder);
}

QRect CadreSkin::Place(Bouton bouton) const
{
    const struct
    {
        bool montre;
        int fin;   // from the window's edge to the far side of the button
    } places[] = {{false, 0}, {fermable && reductible, 50}, {fermable && agrandissable, 36}, {fermable, 21}, {outil, fermable ? 64 : 21}};
    const auto& [montre, fin] = places[bouton];
    if (!barre || !montre)
        return {};
    return {droite_a_gauche ? fin - cote : taille.width() - fin, haut_bouton, cote, cote};
}

QRect CadreSkin::Place_Menu(int element) const
{
    if (!barre || element < 0 || element >= menus.size())
        return {};
    const QFontMetrics mesures(police);
    int x = 50;
    for (int i = 0; i < element; ++i)
        x += mesures.horizontalAdvance(Montre(menus[i])) + 30;
    const int largeur = mesures.horizontalAdvance(Montre(menus[element])) + 10;
    return {droite_a_gauche ? taille.width() - x - 5 - largeur : x + 5, titre + 1, largeur, menu - 2};
}

CadreSkin::Bouton CadreSkin::Bouton_A(const QPoint& point) const
{
    for (const Bouton bouton : boutons)
        if (Place(bouton).contains(point))
            return bouton;
    return Aucun;
}

int CadreSkin::Element_Menu(const QPoint& point) const
{
    for (int i = 0; i < menus.size(); ++i)
        if (Place_Menu(i).contains(point))
            return i;
    return -1;
}
