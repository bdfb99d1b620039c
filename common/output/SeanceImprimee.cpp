#include "common/output/SeanceImprimee.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Libelles.h"
#include "platform/Abreviation.h"
#include "platform/Twips.h"

namespace
{
constexpr QRgb fond_vide = qRgb(0xF7, 0xF8, 0xFA), bord_vide = Couleurs::Filet, bord_seance = Couleurs::Doux;
constexpr QRgb gris_hachure = qRgb(200, 200, 200), gris_pastille = qRgb(105, 105, 105);
constexpr int arrondi = 50, bord_texte = 45, bordure = 100;
constexpr int taille_icone = 230, taille_commune = 120;
constexpr QSize taille_lettre(140, 160);

// By session type, from 1; the others have their outline only.
constexpr Qt::BrushStyle hachures[]
    = {Qt::CrossPattern, Qt::FDiagPattern, Qt::BDiagPattern, Qt::VerPattern, Qt::HorPattern, Qt::NoBrush, Qt::SolidPattern};

// The `rang`-th of `nombre` equal shares.
QRect Part(const QRect& cadre, bool en_rang, int rang, int nombre)
{
    const int longueur = en_rang ? cadre.width() : cadre.height();
    const int debut = longueur * rang / nombre, etendue = longueur * (rang + 1) / nombre - debut;
    return en_rang ? QRect(cadre.left() + debut, cadre.top(), etendue, cadre.height())
                   : QRect(cadre.left(), cadre.top() + debut, cadre.width(), etendue);
}

// Groups one above the other. A teacher and a room see their own only: the others keep their place, but little of the height.
QRect Etage(const QRect& cadre, const std::vector<LignesPartie>& groupes, size_t rang)
{
    constexpr int vide = 1, plein = 4;
    const auto hauteur = [&](size_t premier, size_t fin) {
        int somme = 0;
        for (size_t i = premier; i < fin; ++i)
            somme += groupes[i].Vide() ? vide : plein;
        return somme;
    };
    const int tout = hauteur(0, groupes.size()), haut = cadre.height() * hauteur(0, rang) / tout;
    return {cadre.left(), cadre.top() + haut, cadre.width(), cadre.height() * hauteur(0, rang + 1) / tout - haut};
}

QRect Retreci(const QRect& cadre, int marge)
{
    return cadre.adjusted(marge, marge, -marge, -marge);
}

// Sizes 1 and 2 of the window mean "small" and "smallest".
double Points(int Taille_Fonte)
{
    return Taille_Fonte <= 0 ? 8 : std::max(plus_petite_lettre, double(Taille_Fonte));
}
}

SeanceImprimee::SeanceImprimee(Page& page, const AffichageSeance& affichage, const StylePapier& papier, const Libelles* libelles)
    : page(page), affichage(affichage), papier(papier), libelles(libelles)
{
}

int SeanceImprimee::Imprimer_Seance(const QRect& cadre, const Cellule& cellule, Icone icone, bool avec_heures)
{
    if (cadre.isEmpty())
        return 0;
    heures = affichage.Heure || avec_heures;
    const Encre avant = std::exchange(page.encre, {});
    if (!affichage.Style_Fonte.isEmpty())
        page.encre.FontName = affichage.Style_Fonte;
    pris.clear();
    teintes.clear();
    image_fond = {};
    const bool encadree = papier.Bordure_Fond && !papier.fond_seance.isNull();
    const QRect dedans = Retreci(cadre, encadree ? std::min(bordure, cadre.height() / 12) : 0);
    const std::vector<Volet> volets = Volets(dedans, cellule);
    if (cellule.Visible) {
        Imprimer_Fond_Seance(cadre, cellule);
        Imprimer_Teintes(dedans, cellule, volets);
        Imprimer_Marque_Rattrapage(cadre, cellule);
        Imprimer_Bord(cadre, cellule);
        Imprimer_Heures_Seance(dedans, cellule);
        Imprimer_Types(dedans, cellule, volets);
    }
    if (icone != Icone::Aucune)
        Imprimer_Icones(cadre, cellule, icone, volets);
    if (volets.size() == 2)
        Imprimer_Lettres_AB(volets[0], volets[1]);
    if (cellule.Absence_Globale)
        Imprimer_Icones(cadre, cellule, Icone::Non_Tenue, volets);
    int perte = 0;
    for (const Volet& volet : volets)
        perte += Imprimer_Seance_Partagee(volet, cellule);
    page.encre = avant;
    return perte;
}

// Weeks stand side by side and their groups one above the other. The other way round for the two weeks of a whole class where the
// user wants so, and for a merged cell whose time runs across.
std::vector<SeanceImprimee::Volet> SeanceImprimee::Volets(const QRect& cadre, const Cellule& cellule) const
{
    if (cellule.Vide())
        return {};
    const FormeSemaine& forme = cellule.seine.Forme();
    const bool deux_semaines = forme.parties[0].semaine != 0, fusionnee = forme.code == CodeSemaine::Fusionnee;
    const bool entieres = forme.code == CodeSemaine::Semaines_AB;
    const bool diagonale = forme.code == CodeSemaine::Deux_Groupes && En_Diagonale(cellule);
    const bool superposees = fusionnee ? affichage.Mode_Horizontal : entieres && affichage.Semaines_Superposees;
    std::vector<Volet> volets(deux_semaines ? 2 : 1);
    for (const Partie& partie : forme.Parties()) {
        const bool semaine_b = partie.semaine == 2;
        Volet& volet = volets[semaine_b];
        volet.cadre = Part(cadre, !superposees, semaine_b, int(volets.size()));
        volet.type = entieres && semaine_b && cellule.seine.Numero_Type_B() ? cellule.seine.Numero_Type_B() : cellule.XType;
        volet.groupes.push_back(Lire_Partie(cellule, affichage, partie.bloc));
        volet.groupes_en_rang = superposees;
    }
    for (Volet& volet : volets) {
        // What all groups of a week do alike is said once; a merged cell may have no second group.
        const auto pareil = [&](const LignesPartie& groupe) { return groupe == volet.groupes[0] || (fusionnee && groupe.Vide()); };
        if (deux_semaines && std::ranges::all_of(volet.groupes, pareil))
            volet.groupes.resize(1);
        if (entieres && volet.groupes[0].Vide())
            volet.type = 0;
    }
    if (libelles && forme.code == CodeSemaine::Entiere && affichage.vue.genre != Vue::Matiere)
        if (const QString libelle = libelles->Libelle_Long_Matiere(cellule.seine.Matiere(), cellule.seine.Nom_Classe()); !libelle.isEmpty())
            volets[0].groupes[0].matiere = libelle;
    for (Volet& volet : volets) {
        const int nombre = int(volet.groupes.size());
        for (int i = 0; i < nombre; ++i) {
            QRect& place
                = volet.places.emplace_back(volet.groupes_en_rang || diagonale ? Part(volet.cadre, volet.groupes_en_rang, i, nombre)
                                                                               : Etage(volet.cadre, volet.groupes, size_t(i)));
            if (const int coin = place.width() * 3 / 8; diagonale)   // each group keeps to its side
                place.adjust(i == 0 ? 0 : coin, 0, i == 0 ? -coin : 0, 0);
        }
    }
    return volets;
}

QColor SeanceImprimee::Couleur_Type_Impression(int type, const Cellule& cellule) const
{
    if (affichage.Noir_Blanc)
        return QColor(gris_hachure);
    QRgb couleur = affichage.types[type].couleur2;
    if (affichage.Concordance_Couleurs && cellule.Zcouleur)   // before a diagonal stands group 1, even where it is free
        couleur = libelles && En_Diagonale(cellule) ? libelles->Couleur_Matiere(cellule.seine.Matiere()) : cellule.Zcouleur;
    return QColor(Couleurs::Palir(couleur));
}

// A picture may be dark under one line and pale under the next.
QRgb SeanceImprimee::Fond(const QPoint& point) const
{
    if (image_fond.isNull() || std::ranges::any_of(teintes, [&](const QRect& teinte) { return teinte.contains(point); }))
        return fond;
    const QPoint dedans = point - place_fond.topLeft();
    const QPoint pixel(dedans.x() * image_fond.width() / place_fond.width(), dedans.y() * image_fond.height() / place_fond.height());
    return StyleSeance::Fond_Sous(image_fond, pixel, Couleurs::Blanc);
}

// No ink reads on both sides of an edge between dark and pale: a text that crosses one gets a plate of the paler ground.
QColor SeanceImprimee::Preparer_Encre(QRgb couleur, const QRect& place)
{
    const QPoint milieu = place.center(), cote(place.width() / 2, 0), haut(0, place.height() / 3);
    const auto pale
        = Couleurs::Plaque_Sur({Fond(milieu), Fond(milieu - cote), Fond(milieu + cote), Fond(milieu - haut), Fond(milieu + haut)});
    if (pale)
        Imprimer_Plaque(page, place.adjusted(-20, 0, 20, 0), 30, QColor(*pale));
    return QColor(Couleurs::Lisible(affichage.Noir_Blanc ? Couleurs::Noir : couleur, pale.value_or(Fond(milieu))));
}

void SeanceImprimee::Imprimer_Fond_Seance(const QRect& cadre, const Cellule& cellule)
{
    const bool rattrapage = cellule.RattrapageL && !papier.fond_rattrapage.isNull();
    const QImage& source = rattrapage ? papier.fond_rattrapage : papier.fond_seance;
    if (source.isNull()) {
        fond = cellule.Vide() && !affichage.Noir_Blanc ? fond_vide : Couleurs::Blanc;
        return Imprimer_Plaque(page, cadre, arrondi, QColor(fond));
    }
    const QSize taille = (cadre.size() / Twips::par_pixel).expandedTo({1, 1});
    QImage& image = fonds[{rattrapage, taille.width(), taille.height()}];
    if (image.isNull()) {
        image = affichage.Rectangle_Transp ? StyleSeance::Peindre_Neuf_Parties(source, taille) : source;
        if (affichage.Noir_Blanc)
            image = StyleSeance::En_Gris(image);
    }
    image_fond = image;
    place_fond = cadre;
    fond = Fond(cadre.center());
    page.Image(cadre, image);
}

// Schools part two groups by a diagonal, each in the colour of its subject.
bool SeanceImprimee::En_Diagonale(const Cellule& cellule) const
{
    const CodeSemaine code = cellule.seine.Forme().code;
    return affichage.Semaines_Superposees && affichage.Teinte && cellule.XType
        && (code == CodeSemaine::Deux_Groupes || (code == CodeSemaine::Fusionnee && affichage.Mode_Horizontal));
}

void SeanceImprimee::Imprimer_Teintes(const QRect& cadre, const Cellule& cellule, const std::vector<Volet>& volets)
{
    if (!affichage.Teinte || !cellule.XType || volets.empty())
        return;
    const int rayon = affichage.style.Est_Uni() ? 0 : arrondi;
    if (volets.front().type == volets.back().type)
        Teinter(cadre, rayon, cellule.XType, Couleur_Type_Impression(cellule.XType, cellule));
    else
        for (const Volet& volet : volets)
            Teinter(volet.cadre, rayon, volet.type, Couleur_Type_Impression(volet.type, cellule));

    const CodeSemaine code = cellule.seine.Forme().code;
    if (En_Diagonale(cellule)) {
        const auto couleur = [&](int bloc) { return libelles ? libelles->Couleur_Matiere(cellule.seine.Matiere(bloc)) : gris_hachure; };
        Imprimer_Triangle(Retreci(volets.front().cadre, 15), couleur(code == CodeSemaine::Fusionnee ? 3 : 1));
        if (code == CodeSemaine::Fusionnee)
            Imprimer_Triangle(Retreci(volets.back().cadre, 15), couleur(1));
    }

    // The first minutes of a mixed session are of another type.
    if (const int type = cellule.seine.Numero_Type_Debut(); type) {
        const int minutes = cellule.seine.Minutes_Debut();
        QRect debut = cadre;
        debut.setHeight(minutes > 0 && minutes < cellule.Duree ? cadre.height() * minutes / cellule.Duree : cadre.height() / 2);
        Teinter(debut, rayon, type, affichage.Noir_Blanc ? gris_hachure : Couleurs::Palir(affichage.types[type].couleur2));
    }
}

void SeanceImprimee::Teinter(const QRect& cadre, int rayon, int type, const QColor& couleur)
{
    if (type <= 0)
        return;
    fond = affichage.Noir_Blanc ? Couleurs::Blanc : couleur.rgb();
    teintes.push_back(cadre);
    Imprimer_Plaque(page, cadre, rayon, QColor(fond));
    if (!affichage.Noir_Blanc || size_t(type) > std::size(hachures))
        return;
    page.encre.FillStyle = hachures[type - 1];
    page.encre.FillColor = QColor(Couleurs::Palir(couleur.rgb()));
    page.encre.DrawStyle = Qt::NoPen;
    page.Pave(cadre, rayon);
    page.encre.DrawStyle = Qt::SolidLine;
}

// The lower right half of a box, in the colour of another subject. Without colours, its outline.
void SeanceImprimee::Imprimer_Triangle(const QRect& cadre, QRgb couleur)
{
    page.encre.FillStyle = affichage.Noir_Blanc ? Qt::NoBrush : Qt::SolidPattern;
    page.encre.FillColor = QColor((couleur | Couleurs::Noir) == Couleurs::Blanc ? qRgb(240, 240, 240) : Couleurs::Palir(couleur));
    page.encre.ForeColor = affichage.Noir_Blanc ? QColor(gris_pastille) : page.encre.FillColor;
    page.Polygone(QList{cadre.bottomLeft(), cadre.bottomRight(), cadre.topRight()});
}

// A style's picture brings its own frame, unless the colour of the type covers it; "Simple" has an outline instead.
void SeanceImprimee::Imprimer_Bord(const QRect& cadre, const Cellule& cellule)
{
    const int epaisseur = std::max(1, papier.Epaisseur_Trait);
    const bool couverte = affichage.Teinte && cellule.XType && !papier.Bordure_Fond;
    const bool tirets = cellule.RattrapageL && (papier.fond_rattrapage.isNull() || couverte);
    const QRgb trait = affichage.Noir_Blanc ? Couleurs::Noir : bord_seance;
    if (tirets) {
        page.encre.DrawStyle = Qt::DashLine;
        Imprimer_Plaque(page, Retreci(cadre, 10), arrondi, {}, QColor(trait), epaisseur + 3);
        page.encre.DrawStyle = Qt::SolidLine;
    } else if (affichage.style.Est_Simple()) {
        Imprimer_Plaque(page, cadre, 0, {}, Qt::black, epaisseur);
    } else if (papier.fond_seance.isNull() || (couverte && !affichage.style.Est_Uni())) {
        const QRgb vide = affichage.Noir_Blanc ? gris_hachure : bord_vide;
        Imprimer_Plaque(page, cadre, arrondi, {}, QColor(cellule.Vide() ? vide : trait), epaisseur + 1);
    }
}

// A pale letter under the texts.
void SeanceImprimee::Imprimer_Marque_Rattrapage(const QRect& cadre, const Cellule& cellule)
{
    if (!cellule.RattrapageL)
        return;
    const QRect place(cadre.left() + 70, cadre.top() + 50, cadre.width() / 2, std::min(680, cadre.height() - 60));
    Prendre_Lettres(page, place.height() / 24.0, true, Couleurs::Meler(fond, Couleurs::Noir, 0.16));
    Imprimer_Ligne(page, place, Lettre_Rattrapage(cellule, affichage.langue), Qt::AlignLeft);
}

// Start and end stand where time begins and ends; the length in a third corner.
void SeanceImprimee::Imprimer_Heures_Seance(const QRect& cadre, const Cellule& cellule)
{
    if (!heures)
        return;
    page.encre.FontSize = 6;
    page.encre.FontBold = false;
    const auto ecrire = [&](const QString& texte, size_t couleur, bool a_droite, bool en_bas) {
        const int largeur = page.TextWidth(texte), hauteur = 130;
        const QRect place(a_droite ? cadre.right() - 45 - largeur : cadre.left() + 45,
            en_bas ? cadre.bottom() - 20 - hauteur : cadre.top() + 20, largeur, hauteur);
        if (std::ranges::any_of(pris, [&](const QRect& autre) { return autre.intersects(Retreci(place, -15)); }))
            return;   // a very short session tells its start only
        page.encre.ForeColor = Preparer_Encre(affichage.style.Couleurs_Lab[couleur], place);
        Imprimer_Ligne(page, pris.emplace_back(place), texte);
    };
    const bool couche = affichage.Mode_Horizontal, a_rebours = couche && affichage.Mode_Arabe();
    ecrire(Texte_Minutes(cellule.Debut), StyleSeance::Debut, a_rebours, false);
    ecrire(QString::number(cellule.Duree), StyleSeance::Duree, !couche, couche);
    ecrire(Texte_Minutes(cellule.Horaire().fin()), StyleSeance::Fin, couche && !a_rebours, !couche);
}

// In the lower right corner the type, before it the square of a session of several classes.
void SeanceImprimee::Imprimer_Types(const QRect& cadre, const Cellule& cellule, const std::vector<Volet>& volets)
{
    if (!cellule.XType || volets.empty())
        return;
    const bool etroite = cellule.seine.Forme().nombre > 2 || cadre.height() < 800;
    const int hauteur = std::min(etroite ? 160 : 200, cadre.height() / 2);
    const auto pastille = [&](const QPoint& coin, int type) {
        const TypeSeance& sorte = affichage.types[type];
        if (!affichage.Type || !type || sorte.nom.isEmpty())
            return coin.x();
        const QRect place = Imprimer_Pastille(page, coin, hauteur, sorte.nom, affichage.Noir_Blanc ? gris_pastille : sorte.couleur);
        return pris.emplace_back(place).left() - 30;
    };
    const QPoint retrait(40, 35);
    const Volet &premier = volets.front(), &dernier = volets.back().type ? volets.back() : premier;
    if (premier.type != dernier.type)
        pastille(premier.cadre.bottomRight() - retrait, premier.type);
    const QPoint coin = dernier.cadre.bottomRight() - retrait;
    const int x = pastille(coin, dernier.type);
    if (affichage.Commune && cellule.seine.Est_Commune())
        Imprimer_Plaque(page,
            pris.emplace_back(x - taille_commune, coin.y() - (hauteur + taille_commune) / 2, taille_commune, taille_commune), 20,
            QColor(affichage.Noir_Blanc ? Couleurs::Noir : Couleurs::Commune));
    if (affichage.Teinte)
        pastille({coin.x(), cadre.top() + hauteur + (heures ? 140 : retrait.y())}, cellule.seine.Numero_Type_Debut());
}

// The rule between the weeks, and their letters on its two sides. Week A comes first in every language.
void SeanceImprimee::Imprimer_Lettres_AB(const Volet& a, const Volet& b)
{
    const bool cote_a_cote = a.cadre.top() == b.cadre.top();
    const QPoint depart = b.cadre.topLeft();
    Imprimer_Trait({depart, cote_a_cote ? b.cadre.bottomLeft() : b.cadre.topRight()});
    const QRect lettre_b(depart + (cote_a_cote ? QPoint(15, 25) : QPoint(30, 15)), taille_lettre);
    const QRect lettre_a
        = cote_a_cote ? lettre_b.translated(-taille_lettre.width() - 30, 0) : lettre_b.translated(0, -taille_lettre.height() - 30);
    Imprimer_Lettre_Semaine(page, pris.emplace_back(lettre_a), affichage.Mode_Arabe() ? "أ" : "A");
    Imprimer_Lettre_Semaine(page, pris.emplace_back(lettre_b), affichage.Mode_Arabe() ? "ب" : "B");
}

void SeanceImprimee::Imprimer_Trait(const QLine& ligne)
{
    const bool debout = ligne.dx() == 0;
    const QPoint retrait = debout ? QPoint(0, 25) : QPoint(60, 0);
    QPoint debut = ligne.p1() + retrait, fin = ligne.p2() - retrait;
    for (const QRect& marque : pris)   // a rule across ends before a mark, which it would strike out
        if (!debout && marque.top() <= debut.y() && marque.bottom() >= debut.y()) {
            if (marque.center().x() > ligne.center().x())
                fin.setX(std::min(fin.x(), marque.left() - 30));
            else
                debut.setX(std::max(debut.x(), marque.right() + 30));
        }
    const QImage& image = debout ? papier.trait_debout : papier.trait;
    if (image.isNull() || affichage.Noir_Blanc) {
        page.encre.ForeColor = QColor(affichage.Noir_Blanc ? Couleurs::Noir : bord_seance);
        return page.Ligne(debut.x(), debut.y(), fin.x(), fin.y());
    }
    const QPoint demi = (debout ? QPoint(image.width(), 0) : QPoint(0, image.height())) * Twips::par_pixel / 2;
    page.Image({debut - demi, fin + demi}, image);
}

// Over the session, or beside each part of it that an absence is about.
void SeanceImprimee::Imprimer_Icones(const QRect& cadre, const Cellule& cellule, Icone icone, const std::vector<Volet>& volets)
{
    for (const Partie& partie : icone == Icone::Absence && !volets.empty() ? Parties_Absentes(cellule) : std::vector<Partie>{{0, 0, 0}}) {
        QRect place = cadre;
        if (partie.semaine != 0 || partie.groupe != 0) {
            const Volet& volet = volets[partie.semaine == 2];
            place = partie.groupe == 0 || volet.places.size() == 1 ? volet.cadre : volet.places[size_t(partie.groupe - 1)];
        }
        const int cote = std::min(taille_icone, place.height() * 2 / 3), retrait = partie.semaine == 0 ? 60 : 190;
        QRect marque(place.left() + retrait, place.top() + std::min(200, (place.height() - cote) / 2), cote, cote);
        if (icone == Icone::Non_Tenue) {   // between the parts: it does not tell which of them
            marque.moveTop(place.top() + (place.height() - cote) / 2);
            if (volets.size() == 2 && volets[0].cadre.top() == volets[1].cadre.top())
                marque.moveLeft(place.center().x() - cote / 2);
        }
        for (const QRect& heure : pris)
            if (heure.intersects(marque))
                marque.moveLeft(heure.right() + 20);
        Imprimer_Icone(page, pris.emplace_back(marque), icone, affichage.Noir_Blanc);
    }
}

int SeanceImprimee::Imprimer_Seance_Partagee(const Volet& volet, const Cellule& cellule)
{
    const bool entiere = cellule.seine.Forme().code == CodeSemaine::Entiere;
    const bool sans_trait = volet.groupes_en_rang || En_Diagonale(cellule);
    const double taille = Points(affichage.Taille_Fonte) + (entiere ? 2 : volet.groupes.size() == 1 ? 1 : 0);
    int perte = 0;
    const QRgb* couleurs = &affichage.style.Couleurs_Lab[cellule.RattrapageL ? StyleSeance::Papier_Rattrapage : StyleSeance::Papier];
    for (size_t i = 0; i < volet.groupes.size(); ++i) {
        const QRect& place = volet.places[i];
        if (i > 0 && !sans_trait)
            Imprimer_Trait({place.topLeft(), place.topRight()});
        const LignesPartie& groupe = volet.groupes[i];
        if (groupe.Vide())
            continue;
        const std::array<LigneCellule, 3> textes = {{
            {affichage.Matieres ? groupe.matiere : QString(), QColor(couleurs[0]), taille},
            {affichage.Enseignants ? groupe.enseignant : QString(), QColor(couleurs[1]), entiere ? taille * 0.85 : taille * 0.92, false,
                true},
            {affichage.Salles ? groupe.salle : QString(), QColor(couleurs[2]), entiere ? taille : taille * 0.92, true},
        }};
        const int marge = entiere ? bord_texte * 3 / 2 : bord_texte;
        perte += Imprimer_Texte_Cellule(page, place.adjusted(marge, 15, -marge, -15), textes, pris, affichage.Mode_Arabe(),
            [this](const QColor& couleur, const QRect& ligne) { return Preparer_Encre(couleur.rgb(), ligne); });
    }
    return perte;
}
