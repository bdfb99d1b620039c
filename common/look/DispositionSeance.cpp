#include "common/look/DispositionSeance.h"

#include "common/sessions/Partage.h"
#include "platform/Nombres.h"

#include <algorithm>
#include <cmath>

namespace
{
using Texte = DispositionSeance::Texte;

// Sizes of the marks and labels, and what text keeps clear of the edge and of the middle.
constexpr double largeur_type = 195, hauteur_type = 150, largeur_commune = 135;
constexpr double epaisseur_trait = 180, longueur_trait = 1635;
constexpr double bord = 45, milieu = 225, bord_marque = 120;

// The blocks that a cell shows, by week code. Third groups of two weeks have no room.
constexpr std::array<std::array<int, 4>, 7> blocs = {{
    {0, -1, -1, -1},
    {0, 1, -1, -1},
    {0, 1, 2, -1},
    {0, 3, -1, -1},
    {0, 1, 3, 4},
    {0, 1, 3, 4},
    {0, 1, 3, 4},
}};

struct Cadre
{
    const Cellule& cellule;
    const AffichageSeance& affichage;
    CodeSemaine code;
    double W, H;
    int u, v;   // an eighth of the height, and half of it, as whole twips

    // A merged cell shows the times of its parts: they lie along the time axis.
    bool Superpose() const { return Fusionnee() ? affichage.Mode_Horizontal : affichage.Semaines_Superposees; }
    bool Deux_Semaines() const { return code == CodeSemaine::Semaines_AB || Quatre_Parties(); }
    bool Quatre_Parties() const { return code >= CodeSemaine::AB_Deux_Groupes; }
    bool Fusionnee() const { return code == CodeSemaine::Fusionnee; }
};

QString Nom(const AffichageSeance& affichage, const QString& nom, Noms::Genre genre)
{
    return affichage.noms ? affichage.noms->Traduire_Nom(nom, genre) : nom;
}

void Remplir(DispositionSeance& d, const Cadre& c)
{
    const bool montres[] = {c.affichage.Matieres, c.affichage.Enseignants, c.affichage.Salles};
    for (int partie = 0; partie < 4; ++partie) {
        const int bloc = blocs[size_t(c.code)][size_t(partie)];
        if (bloc < 0)
            break;
        LignesPartie lignes = Lire_Partie(c.cellule, c.affichage, bloc);
        // A teacher or a room must not miss a third group: it takes the place that the second leaves free.
        if (c.code == CodeSemaine::AB_Trois_Groupes && partie % 2 == 1 && lignes.Vide() && c.affichage.vue.genre != Vue::Classe)
            lignes = Lire_Partie(c.cellule, c.affichage, bloc + 1);
        const QString* textes[] = {&lignes.matiere, &lignes.enseignant, &lignes.salle};
        for (int j = 0; j < 3; ++j) {
            Texte& ligne = d.lignes[size_t(3 * partie + j)];
            ligne.texte = *textes[j];
            ligne.montre = montres[j];
        }
    }
}

// Left edge, width and alignment of the lines of each part.
void Placer_Colonnes(DispositionSeance& d, const Cadre& c)
{
    using enum DispositionSeance::Alignement;
    const double moitie = c.W / 2 - milieu - bord;
    for (int i = 0; i < 12; ++i) {
        Texte& ligne = d.lignes[size_t(i)];
        const int partie = i / 3;
        const bool semaine_b = c.Quatre_Parties() ? partie >= 2 : partie == 1;
        const bool groupe_2 = partie % 2 == 1;
        ligne.gauche = bord;
        ligne.largeur = c.W - 2 * bord;
        if (c.Superpose()) {
            if (c.Quatre_Parties() || c.code == CodeSemaine::Deux_Groupes)
                ligne.alignement = groupe_2 ? Droite : Gauche;
            const double retrait = c.Fusionnee() && semaine_b ? c.W / (c.cellule.Duree == 180 ? 6 : 8) : 0;
            ligne.gauche += retrait;
            ligne.largeur -= 2 * retrait;
            if (c.Quatre_Parties()) {   // both groups share the height of their week
                ligne.largeur = ligne.largeur / 2 - bord;
                ligne.gauche = groupe_2 ? c.W / 2 + bord : ligne.gauche;
            }
        } else if (c.Deux_Semaines()) {
            ligne.alignement = semaine_b ? Gauche : Droite;
            ligne.gauche = semaine_b ? c.W / 2 + milieu : bord;
            ligne.largeur = moitie;
        }
    }
}

// One line after the other, from the tops given.
void Poser(DispositionSeance& d, int premiere, std::initializer_list<double> hauts)
{
    for (const double haut : hauts)
        d.lignes[size_t(premiere++)].haut = haut;
}

void Placer_Lignes(DispositionSeance& d, const Cadre& c)
{
    const double u = c.u, v = c.v;
    const auto repartir = [&](int nombre) {   // over the whole height
        d.serrees = true;
        d.pas = c.H / nombre;
        for (int i = 0; i < nombre; ++i)
            d.lignes[size_t(i)].haut = d.pas * i;
    };
    d.pas = 2 * u;
    Poser(d, 0, {c.cellule.Duree < 60 ? 0 : u, 3 * u, 5 * u});
    switch (c.code) {
    case CodeSemaine::Entiere: break;
    case CodeSemaine::Semaines_AB:
        d.serrees = true;
        Poser(d, 3, {u, 3 * u, 5 * u});
        if (c.Superpose())
            repartir(6);
        break;
    case CodeSemaine::Deux_Groupes:
        d.pas = 2 * v;
        Poser(d, 0, {v, 3 * v, 5 * v, 8 * v, 10 * v, 12 * v});
        if (c.cellule.Duree <= 60)
            repartir(6);
        break;
    case CodeSemaine::Trois_Groupes: repartir(9); break;
    case CodeSemaine::AB_Deux_Groupes:
    case CodeSemaine::AB_Trois_Groupes:
    case CodeSemaine::Fusionnee:
        d.pas = 2 * v;
        if (c.Superpose()) {
            Poser(d, 0, {v, 3 * v, 5 * v, v, 3 * v, 5 * v});
            Poser(d, 6, {8 * v, 10 * v, 12 * v, 8 * v, 10 * v, 12 * v});
        } else {
            Poser(d, 0, {v, 3 * v, 5 * v, 8 * v, 10 * v, 12 * v});
            Poser(d, 6, {v, 3 * v, 5 * v, 8 * v, 10 * v, 12 * v});
            if (c.Fusionnee())   // the shorter session lies between the white corners
                Poser(d, 6, {2 * v, 4 * v, 6 * v, 8 * v, 10 * v, 12 * v});
        }
        break;
    }
}

QRectF Trait(double x, double y_milieu, double largeur)
{
    return {x, y_milieu - epaisseur_trait / 2, largeur, epaisseur_trait};
}

// Height of the rule that divides one week of a cell, 0 for none. Groups that say the same are shown once, in the middle;
// the third group has no lines, a rule below the two others tells that it does something else.
double Partager_Semaine(DispositionSeance& d, const Cadre& c, int premiere)
{
    const auto texte = [&](int ligne) { return d.lignes[size_t(premiere + ligne)].texte; };
    const bool sans_groupe_2 = c.Fusionnee() && (texte(3) + texte(4) + texte(5)).isEmpty();
    if (texte(0) != texte(3) && !sans_groupe_2)
        return c.H / 2;
    for (int i = premiere + 3; i < premiere + 6; ++i)
        d.lignes[size_t(i)].montre = false;
    if (c.Superpose())
        for (int i = premiere; i < premiere + 3; ++i)
            d.lignes[size_t(i)].largeur = c.W - 2 * d.lignes[size_t(i)].gauche;
    if (c.Superpose() || (c.Fusionnee() && !sans_groupe_2))
        return 0;
    const double haut = c.H / 2 - 80;
    Poser(d, premiere, {haut - 2 * c.v, haut, haut + 2 * c.v});
    const Seine& seine = c.cellule.seine;
    const int bloc = premiere / 2;
    const bool autre = seine.Matiere(bloc) == seine.Matiere(bloc + 1) && seine.Matiere(bloc + 1) != seine.Matiere(bloc + 2);
    return c.code == CodeSemaine::AB_Trois_Groupes && autre ? 2 * c.H / 3 + 1.5 * epaisseur_trait : 0;
}

void Placer_Traits(DispositionSeance& d, const Cadre& c)
{
    const double centre = (c.W - longueur_trait) / 2;
    double semaine_a = 0, semaine_b = 0;
    if (c.Quatre_Parties()) {
        semaine_a = Partager_Semaine(d, c, 0);
        semaine_b = Partager_Semaine(d, c, 6);
    }
    if (c.Superpose()) {
        if (c.Deux_Semaines())
            d.trait = Trait(30, c.H / 2, c.W - 60);
        return;
    }
    if (c.Deux_Semaines() && c.H > 100)
        d.trait_debout = {(c.W - epaisseur_trait) / 2, 50, epaisseur_trait, c.H - 100};
    if (c.Fusionnee())   // diagonals divide its groups
        return;
    if (c.code == CodeSemaine::Deux_Groupes) {
        d.trait = Trait(centre + 8, c.H / 2, longueur_trait);
    } else if (c.code == CodeSemaine::Trois_Groupes) {
        d.trait = Trait(centre, c.H / 3, longueur_trait);
        d.second_trait = Trait(centre, 2 * c.H / 3, longueur_trait);
    } else if (semaine_a > 0 && semaine_a == semaine_b) {
        d.trait = Trait(bord, semaine_a, c.W - 2 * bord - 30);
    } else {
        if (semaine_a > 0)
            d.trait = Trait(bord, semaine_a, c.W / 2 - bord);
        if (semaine_b > 0)
            d.second_trait = Trait(c.W / 2, semaine_b, c.W / 2 - bord - 30);
    }
}

void Placer_Heures(DispositionSeance& d, const Cadre& c)
{
    using enum DispositionSeance::Alignement;
    const Cellule& cellule = c.cellule;
    const bool montre = c.affichage.Heure;
    const double haut = 60, bas = c.H - 200, largeur = 360;
    const double droite = c.W - bord_marque - largeur;
    d.debut = {Texte_Minutes(cellule.Debut), 60, haut, largeur, Gauche, montre};
    d.duree = {QString::number(cellule.Duree), droite, haut, largeur, Droite, montre};
    d.fin = {Texte_Minutes(cellule.Debut + cellule.Duree), 60, bas, largeur, Gauche, montre};
    if (!c.affichage.Mode_Horizontal)
        return;
    // Time runs across: start and end stand in the upper corners, in its direction.
    Texte& a_droite = c.affichage.Mode_Arabe() ? d.debut : d.fin;
    d.fin.haut = haut;
    a_droite.gauche = droite;
    a_droite.alignement = Droite;
    d.duree = {d.duree.texte, 60, bas, largeur, Gauche, montre};
}

void Placer_Marques(DispositionSeance& d, const Cadre& c)
{
    const Cellule& cellule = c.cellule;
    const AffichageSeance& affichage = c.affichage;
    const double bas = c.H - hauteur_type - 100, droite = c.W - largeur_type - bord_marque;
    const QRectF a_droite(droite, bas, largeur_type, hauteur_type);
    if (cellule.XType && affichage.Type) {
        d.type = a_droite;
        if (c.code == CodeSemaine::Semaines_AB) {
            d.type_b = a_droite;
            if (c.Superpose())
                d.type.moveTop(c.H / 2 - hauteur_type - 50);
            else
                d.type.moveLeft(c.W / 2 - largeur_type - bord_marque);
            for (const auto& [bloc, type] : {std::pair{0, &d.type}, {3, &d.type_b}})
                if (Lire_Partie(cellule, affichage, bloc).Vide())   // nothing is held that week
                    *type = {};
        }
        if (cellule.seine.Numero_Type_Debut())
            d.type_debut = {droite, 190, largeur_type, hauteur_type};
    }
    if ((cellule.XType || affichage.Mode_Examen) && affichage.Commune && cellule.seine.Est_Commune()) {
        const QRectF& dernier = !d.type_b.isNull() ? d.type_b : !d.type.isNull() ? d.type : a_droite;
        d.commune = {dernier.left() - largeur_commune - 20, dernier.top(), largeur_commune, largeur_commune};
    }
    if (c.Deux_Semaines()) {
        const double largeur = 135, hauteur = 210, trait = epaisseur_trait / 2;
        if (c.Superpose()) {
            const double x = affichage.Mode_Arabe() ? c.W - largeur : 0;
            d.semaine_a = {x, c.H / 2 - hauteur - trait, largeur, hauteur};
            d.semaine_b = {x, c.H / 2 + trait, largeur, hauteur};
        } else {
            d.semaine_a = {c.W / 2 - largeur - 22, 0, largeur, hauteur};
            d.semaine_b = {c.W / 2 + 52, 0, largeur, hauteur};
        }
    }
}

// At the free end of the teacher's line, beside the time or the type that stands in a corner at its height.
QRectF Place_Absence(const DispositionSeance& d, const Cadre& c, const Partie& partie)
{
    using enum DispositionSeance::Alignement;
    const double pixel = c.affichage.twips_par_pixel, cote = std::clamp(1.6 * d.pas, 12 * pixel, place_marque.width() * pixel);
    if (partie.semaine == 0 && partie.groupe == 0)
        return {QPointF(place_marque.topLeft()) * pixel, QSizeF(place_marque.size()) * pixel};

    const bool semaine_b = partie.semaine == 2;
    const bool d_un_groupe = partie.semaine == 0 || partie.groupe % 3 != 0;   // the third one of two weeks has no lines
    const int premiere = !semaine_b ? 0 : c.Quatre_Parties() ? 2 : 1;
    const Texte& enseignant = d.lignes[size_t(3 * (premiere + (d_un_groupe ? partie.groupe - 1 : 0)) + 1)];
    double milieu_y = enseignant.haut + d.pas / 2;
    if (!d_un_groupe)
        milieu_y = c.Superpose() ? c.H * (semaine_b ? 3 : 1) / 4 : c.H / 2 - 30;
    const double y = milieu_y - cote / 2;

    if (c.Superpose() && enseignant.alignement != Centre) {   // the free ends of both groups meet in the middle
        const bool au_milieu = !d_un_groupe || !c.Quatre_Parties();
        return {c.W / 2 + (au_milieu ? -cote / 2 : enseignant.alignement == Gauche ? -cote - bord : bord), y, cote, cote};
    }
    constexpr double heure = 130, type = 200;   // their heights
    if (enseignant.alignement == Gauche)
        return {c.W - cote - (y + cote > c.H - type ? 720 : y < heure ? 450 : 150), y, cote, cote};
    return {y + cote > c.H - heure || y < heure ? 450.0 : 150.0, y, cote, cote};
}

// Lines keep clear of the times and marks at their height; those that stand at the edge, as a whole.
void Degager(DispositionSeance& d, const Cadre& c)
{
    using enum DispositionSeance::Alignement;
    // A recorded presence or absence has its sign in the upper or the lower corner, whatever is chosen.
    const bool heures = c.affichage.Heure, absence = c.cellule.Absence_Globale;
    const bool en_haut = heures || c.cellule.Presence || (absence && c.affichage.Mode_Horizontal), en_bas = heures || absence;
    const double signe = heures ? 450 : 270, marque = c.affichage.Type ? 675 : bord;
    const double au_bord = en_haut || en_bas ? signe + (heures ? 90 : 0) : bord;
    const double au_bout = heures || c.affichage.Mode_Horizontal ? au_bord : bord;
    const double haut = 200, bas = c.H - 155;
    const QRectF marques = (c.code == CodeSemaine::Semaines_AB ? d.type_b : d.type) | d.commune;   // in the lower right corner
    for (size_t i = 0; i < d.lignes.size(); ++i) {
        Texte& ligne = d.lignes[i];
        const double base = ligne.haut + 0.85 * std::min(d.pas, 250.0), pied = ligne.haut + 0.75 * std::min(d.pas, 267.0);
        double a_gauche = 0, a_droite = 0;
        if (c.Superpose() && ligne.alignement != Centre) {
            a_gauche = ligne.alignement == Gauche ? au_bord : 0;
            a_droite = ligne.alignement == Droite ? std::max(au_bout, ligne.haut > c.H / 3 ? marque : bord) : 0;
            double& au_debut = c.affichage.Mode_Arabe() ? a_droite : a_gauche;   // where the tags of the weeks stand
            au_debut = std::max(au_debut, c.Deux_Semaines() ? 200 : bord);
        } else if (ligne.haut < haut || base > bas) {
            const bool heure = (ligne.haut < haut && en_haut) || (base > bas && en_bas);
            a_gauche = heure ? signe : bord;
            a_droite = heures || ligne.alignement == Centre ? a_gauche : bord;
            if (ligne.alignement == Droite && heures)
                a_gauche += 30;
            if (ligne.alignement == Gauche && heures && c.affichage.Mode_Horizontal)
                a_droite += bord_marque;   // a time stands there, wider than a length
        }
        if (pied > marques.top() && !marques.isNull()) {
            a_droite = std::max(a_droite, c.W - marques.left() + bord);
            if (ligne.alignement == Centre)
                a_gauche = std::max(a_gauche, a_droite);
        }
        double gauche = std::max(ligne.gauche, a_gauche), droite = std::min(ligne.gauche + ligne.largeur, c.W - a_droite);
        const double milieu = ligne.haut + d.pas / 2;
        for (const QRectF& absence : d.absences) {
            if (c.cellule.Blocs_Absents == 0 || !absence.intersects({gauche, milieu, droite - gauche, 1}))
                continue;
            const double pris = ligne.alignement == Gauche ? droite - absence.left() : absence.right() - gauche;
            gauche += ligne.alignement == Gauche ? 0 : pris;
            droite -= ligne.alignement == Droite ? 0 : pris;
        }
        // In a short cell the last line of week A stands beside its mark.
        if (c.code == CodeSemaine::Semaines_AB && !c.Superpose() && i < 3 && !d.type.isNull() && pied > d.type.top() + 60)
            droite = std::min(droite, d.type.left() - bord);
        ligne.gauche = gauche;
        ligne.largeur = std::max(0.0, droite - gauche);
    }
}
}

LignesPartie Lire_Partie(const Cellule& cellule, const AffichageSeance& affichage, int bloc)
{
    if (affichage.Mode_Examen)
        return {cellule.Matiere, cellule.Enseignant, cellule.Salle};
    const Seine& seine = cellule.seine;
    const Vue& vue = affichage.vue;
    const bool seule = seine.Forme().code == CodeSemaine::Entiere;
    const auto nommer = [&](const QString& nom) { return affichage.noms ? affichage.noms->Nom_Enseignant(nom) : nom; };
    LignesPartie lignes{Nom(affichage, seine.Matiere(bloc), Noms::Matiere), seine.Texte_Enseignants(bloc, nommer),
        Nom(affichage, seine.Salle(bloc), Noms::Salle)};
    if (vue.genre == Vue::Classe || vue.genre == Vue::Matiere)
        return seule || vue.genre == Vue::Classe ? lignes : LignesPartie{};

    // A teacher and a room see their own parts only, with the class in the place of their name.
    const bool enseignant = vue.genre == Vue::Enseignant;
    const QString jointes = cellule.Classes_Jointes.value(bloc);
    if (!seule && !Partage::Est_Montre(vue, seine, bloc) && jointes.isEmpty())
        return {};
    (enseignant ? lignes.enseignant : lignes.salle) = Nom(affichage, jointes.isEmpty() ? seine.Nom_Classe() : jointes, Noms::Classe);
    return lignes;
}

std::vector<Partie> Parties_Absentes(const Cellule& cellule)
{
    std::vector<Partie> absentes;
    for (const int semaine : {0, 1, 2}) {
        std::vector<Partie> siennes;
        bool tenue = false;
        for (const Partie& partie : cellule.seine.Forme().Parties())
            if (partie.semaine == semaine && cellule.Blocs_Absents & 1 << partie.bloc)
                siennes.push_back(partie);
            else if (partie.semaine == semaine)
                tenue |= !cellule.seine.Matiere(partie.bloc).trimmed().isEmpty();
        if (siennes.size() > 1 && !tenue)
            siennes = {{semaine, 0, siennes[0].bloc}};
        absentes.insert(absentes.end(), siennes.begin(), siennes.end());
    }
    return absentes.empty() ? std::vector<Partie>{{0, 0, 0}} : absentes;
}

QString Lettre_Rattrapage(const Cellule& cellule, Langue langue)
{
    const bool arabe = langue == Langue::Arabe;
    return cellule.Controlc ? (arabe ? "ف م" : "Ds") : (arabe ? "ت" : "R");
}

int Bloc_Sous(const Cellule& cellule, const AffichageSeance& affichage, const QPointF& point)
{
    const Seine& seine = cellule.seine;
    const Cadre c{cellule, affichage, seine.Forme().code, 1, 1, 0, 0};
    const bool a_droite = point.x() > 0.5, en_bas = point.y() > 0.5;
    if (c.code == CodeSemaine::Trois_Groupes)
        return std::clamp(int(3 * point.y()), 0, 2);
    if (c.code == CodeSemaine::Deux_Groupes)
        return en_bas;
    const int semaine = c.Deux_Semaines() && (c.Superpose() ? en_bas : a_droite) ? Seine::premier_bloc_B : 0;
    if (!c.Quatre_Parties())
        return semaine;
    const auto libre = [&](int groupe) { return seine.Matiere(semaine + groupe).trimmed().isEmpty(); };
    const bool ensemble = seine.Matiere(semaine).trimmed() == seine.Matiere(semaine + 1) || (c.Fusionnee() && libre(1));
    if (!ensemble)
        return semaine + (c.Superpose() ? a_droite : en_bas);
    return semaine + (c.code == CodeSemaine::AB_Trois_Groupes && libre(0) ? 2 : 0);   // the third one has no place of its own
}

int Duree_Etiree(double etendue, int Taille_90)
{
    constexpr int pas = 5;
    return int(std::round(etendue * 90 / Taille_90 / pas)) * pas;
}

DispositionSeance Disposer(const Cellule& cellule, const AffichageSeance& affichage, const QSizeF& taille)
{
    const int u = Nombres::Arrondir(taille.height() / 8);
    const Cadre c{cellule, affichage, cellule.seine.Forme().code, taille.width(), taille.height(), u, Nombres::Arrondir(u / 2.0)};
    DispositionSeance d;
    const QString& code = cellule.seine[Seine::Code];
    if (code.isEmpty() || code == QStringView(cellule.seine.Forme().texte))
        Remplir(d, c);
    Placer_Colonnes(d, c);
    Placer_Lignes(d, c);
    Placer_Traits(d, c);
    Placer_Heures(d, c);
    Placer_Marques(d, c);
    for (const Partie& partie : Parties_Absentes(cellule))
        d.absences.push_back(Place_Absence(d, c, partie));
    Degager(d, c);
    return d;
}
