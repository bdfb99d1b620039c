#include "common/output/TourPage.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"

namespace
{
constexpr int haut_page = 100, ligne = 225, sous_titres = 90;
constexpr int bas_des_blocs = haut_page + 840;   // under the institution and the load box the titles have the page's width
constexpr int largeur_droite = 3100;             // year and dates
constexpr int largeur_cote = 3300;               // logo and validity, beside the titles
constexpr int largeur_annonce = 3400;
constexpr int hauteur_notice = 200, hauteur_signatures = 860, hauteur_legende = 160;
constexpr double taille_legende = 6.5, taille_notice = 6;

// The boxes of the load, in the order of their texts: place in the table, and whether it holds hours.
struct Boite
{
    int x, y, largeur;
    bool valeur;
};
constexpr Boite boites_charge[] = {{0, 0, 1110, false}, {1110, 0, 1110, true}, {0, 200, 2220, false}, {0, 400, 1110, false},
    {1110, 400, 1110, false}, {0, 600, 1110, true}, {1110, 600, 1110, true}, {2220, 0, 1395, false}, {2220, 200, 1395, true},
    {2220, 400, 1395, false}, {2220, 600, 1395, true}};
constexpr int largeur_charge = 3615, hauteur_boite = 200;

void Prendre(Page& page, double taille, bool gras, QRgb couleur, bool noir_blanc)
{
    Prendre_Lettres(page, taille, gras, noir_blanc ? Couleurs::Noir : couleur);
}

// An Arabic page is the mirror of a French one.
QRect Tourner(const Page& page, const QRect& place, bool arabe)
{
    return arabe ? QRect(QPoint(page.ScaleWidth() - place.left() - place.width(), place.top()), place.size()) : place;
}

void Imprimer_Charge(Page& page, const QPoint& coin, const QStringList& textes, bool arabe)
{
    for (qsizetype i = 0; i < textes.size(); ++i) {
        const Boite& boite = boites_charge[i];
        const QRect cadre = Tourner(page, {coin + QPoint(boite.x, boite.y), QSize(boite.largeur, hauteur_boite)}, arabe);
        Imprimer_Plaque(page, cadre, 0, boite.valeur ? QColor(Qt::white) : QColor(225, 225, 225), Qt::black);
        Prendre(page, 7, boite.valeur, Couleurs::Encre, true);
        // Without the blanks "13,25 / 11,25 / 10,75" has room, and no figure is cut.
        Imprimer_Ligne(page, cadre.adjusted(30, 0, -30, 0), boite.valeur ? QString(textes[i]).remove(' ') : textes[i].trimmed());
    }
}

// The titles stand one above the other, the last of them just over the grid.
struct Titre
{
    const QString& texte;
    int hauteur;
    double taille;
    bool gras;
    QRgb couleur;
    bool etroit;   // it may stand between the institution and the load box
};

// They end at `bas`, or lower when they need more room; gives where.
int Imprimer_Titres(Page& page, const TextesPage& textes, const MiseEnPage& mise, int bas)
{
    const Titre titres[] = {
        {textes.departement, 240, 9.75, true, Couleurs::Encre, true},
        {textes.annonce, 250, 10.5, false, Couleurs::Doux, true},
        {textes.titre, 480, 20, true, Couleurs::Marine, false},
        {textes.detail, 240, 9.75, false, Couleurs::Doux, false},
        {textes.message, 300, 12, true, Couleurs::Marine, false},
    };
    int hauteur = 0, hauteur_large = 0;
    for (const Titre& titre : titres) {
        hauteur += titre.texte.isEmpty() ? 0 : titre.hauteur;
        hauteur_large += titre.texte.isEmpty() || titre.etroit ? 0 : titre.hauteur;
    }
    bas = std::max(bas, bas_des_blocs + hauteur_large + sous_titres);
    int y = bas - sous_titres - hauteur;
    const QString police_page = page.encre.FontName;
    for (const Titre& titre : titres) {
        if (titre.texte.isEmpty())
            continue;
        const int largeur = titre.etroit ? largeur_annonce : page.ScaleWidth() - 2 * (bord_page + largeur_cote);
        Prendre(page, titre.taille, titre.gras, titre.couleur, mise.seances.Noir_Blanc);
        if (&titre.texte == &textes.titre && !mise.seances.Style_Fonte.isEmpty())   // the font that the user chose
            page.encre.FontName = mise.seances.Style_Fonte;
        Imprimer_Ligne(page, {page.ScaleWidth() / 2 - largeur / 2, y, largeur, titre.hauteur}, titre.texte);
        page.encre.FontName = police_page;
        y += titre.hauteur;
    }
    return bas;
}
}

int Imprimer_Entete(Page& page, const TextesPage& textes, const MiseEnPage& mise, int bas)
{
    const bool noir_blanc = mise.seances.Noir_Blanc;
    const int gauche = bord_page, droite = page.ScaleWidth() - bord_page, milieu = page.ScaleWidth() / 2;
    const bool arabe = textes.langue == Langue::Arabe;
    const Qt::Alignment debut = arabe ? Qt::AlignRight : Qt::AlignLeft, fin = arabe ? Qt::AlignLeft : Qt::AlignRight;
    bas = Imprimer_Titres(page, textes, mise, bas);

    int debut_droite = droite;
    int y = haut_page;
    for (const QString* texte : {&textes.annee, &textes.periode, &textes.imprime_le}) {
        const bool date = texte == &textes.imprime_le;
        Prendre(page, date ? 8 : 9.75, !date, date ? Couleurs::Doux : Couleurs::Encre, noir_blanc);
        const int largeur = Imprimer_Ligne(page, Tourner(page, {droite - largeur_droite, y, largeur_droite, ligne}, arabe), *texte, fin);
        debut_droite = std::min(debut_droite, droite - largeur);
        y += ligne;
    }
    if (!textes.charge.isEmpty()) {
        debut_droite -= largeur_charge + 120;
        Imprimer_Charge(page, {debut_droite, haut_page}, textes.charge, arabe);
    }

    for (int i = 0; i < textes.institution.size(); ++i) {
        const int largeur = (i == 0 ? debut_droite : milieu - largeur_annonce / 2) - 150 - gauche;
        Prendre(page, 9, i == 1, i == 1 ? Couleurs::Encre : Couleurs::Doux, noir_blanc);
        Imprimer_Ligne(page, Tourner(page, {gauche, haut_page + i * ligne, largeur, ligne}, arabe), textes.institution[i], debut);
    }
    if (const int haut = haut_page + 3 * ligne + 50; textes.logo.Existe())
        page.Image(textes.logo.Dans(Tourner(page, {gauche, haut, largeur_cote - 200, bas - sous_titres - haut}, arabe), debut),
            noir_blanc ? StyleSeance::En_Gris(textes.logo.image) : textes.logo.image);

    Prendre(page, 9.75, false, Couleurs::Encre, noir_blanc);
    y = bas - sous_titres - int(textes.validite.size()) * ligne;
    for (const QString& texte : textes.validite) {
        Imprimer_Ligne(page, Tourner(page, {droite - largeur_droite, y, largeur_droite, ligne}, arabe), texte, fin);
        y += ligne;
    }
    return bas;
}

namespace
{
constexpr int carre = 120;   // of a sign in the legend

// What explains the marks in the cells, one after the other in as many lines as it takes.
struct Explication
{
    int ligne, x;
    std::optional<Icone> signe;
    QString texte;
};

std::vector<Explication> Placer_Legende(const Page& page, const TextesPage& textes)
{
    constexpr int ecart = 150;
    Page mesure;
    Prendre(mesure, taille_legende, false, Couleurs::Doux, true);
    Page notice;
    notice.encre.FontSize = taille_notice;
    const int large = page.ScaleWidth() - 2 * bord_page;
    const int droite = bord_page + large - std::min(notice.TextWidth(textes.notice), large * 2 / 5) - ecart;
    std::vector<Explication> legende;
    int ligne = 0, x = bord_page;
    const auto placer = [&](const std::optional<Icone>& signe, const QString& texte) {
        const int largeur = (signe ? carre + 50 : 0) + mesure.TextWidth(texte);
        if (x > bord_page && x + largeur > droite) {
            ++ligne;
            x = bord_page;
        }
        legende.push_back({ligne, x, signe, texte});
        x += largeur + ecart;
    };
    for (const auto& [signe, sens] : textes.signes)
        placer(signe, sens);
    for (const QString& mot : textes.legende)
        placer({}, mot);
    return legende;
}

// At the foot of the page, over the load if there is one.
void Imprimer_Legende(Page& page, const TextesPage& textes, bool noir_blanc)
{
    const std::vector<Explication> legende = Placer_Legende(page, textes);
    if (legende.empty())
        return;
    const bool arabe = textes.langue == Langue::Arabe;
    const int lignes = legende.back().ligne + !textes.charge_pedagogique.isEmpty();
    Prendre(page, taille_legende, false, Couleurs::Doux, noir_blanc);
    for (const auto& [ligne, x, signe, texte] : legende) {
        const int y = page.ScaleHeight() - hauteur_notice - (lignes - ligne) * hauteur_legende;
        const QRect place = Tourner(page, {x, y + (hauteur_legende - carre) / 2, carre, carre}, arabe);
        if (signe == Icone::Aucune)
            Imprimer_Plaque(page, place, 20, QColor(noir_blanc ? qRgb(0, 0, 0) : Couleurs::Commune));
        else if (signe)
            Imprimer_Icone(page, place, *signe, noir_blanc);
        const int debut = x + (signe ? carre + 50 : 0);
        Imprimer_Ligne(page, Tourner(page, {debut, y, page.ScaleWidth() - bord_page - debut, hauteur_legende}, arabe), texte,
            arabe ? Qt::AlignRight : Qt::AlignLeft);
    }
}
}

int Hauteur_Pied(const Page& page, const TextesPage& textes)
{
    const std::vector<Explication> legende = Placer_Legende(page, textes);
    return hauteur_notice + (legende.empty() ? 0 : legende.back().ligne * hauteur_legende)
        + (textes.signatures.isEmpty() ? 90 : hauteur_signatures);
}

void Imprimer_Pied(Page& page, const TextesPage& textes, int bas_cellules, bool noir_blanc)
{
    const bool arabe = textes.langue == Langue::Arabe;
    Imprimer_Legende(page, textes, noir_blanc);
    const QRect pied(bord_page, page.ScaleHeight() - hauteur_notice, page.ScaleWidth() - 2 * bord_page, hauteur_notice);
    const Qt::Alignment debut = arabe ? Qt::AlignRight : Qt::AlignLeft, fin = arabe ? Qt::AlignLeft : Qt::AlignRight;
    const auto moitie = [&](Qt::Alignment cote, int largeur) {
        return QRect(cote == Qt::AlignLeft ? pied.left() : pied.right() - largeur, pied.top(), largeur, pied.height());
    };
    Prendre(page, taille_notice, false, qRgb(110, 110, 110), false);
    Imprimer_Ligne(page, moitie(fin, pied.width() * 2 / 5), textes.notice, fin);

    Prendre(page, 9, false, Couleurs::Encre, true);
    page.encre.FontItalic = !arabe;
    Imprimer_Ligne(page, moitie(debut, pied.width() * 3 / 5), textes.charge_pedagogique, debut);
    page.encre.FontItalic = false;

    Prendre(page, 10, false, Couleurs::Encre, true);
    const int nombre = int(textes.signatures.size());
    for (int i = 0; i < nombre; ++i) {
        const int largeur = pied.width() / nombre, rang = arabe ? nombre - 1 - i : i;
        Imprimer_Ligne(page, {pied.left() + rang * largeur, bas_cellules + 130, largeur, ligne}, textes.signatures[i]);
    }
}
