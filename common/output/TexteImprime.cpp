#include "common/output/TexteImprime.h"

#include "platform/Abreviation.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace
{
constexpr double petite_sur_trois = 6.5;   // below this size, texts rather share a line
constexpr double interligne = 1.12 * 20;   // twips a point
constexpr double resserrement = 0.85;      // what one line may shrink while its neighbours keep their size
constexpr double coupee = 0.8;             // size of a text on several lines
constexpr int lignes_au_plus = 8;          // of one text: a lecture of fifteen classes names them all
constexpr double part_de_la_salle = 0.7;   // of a line that is too short for it and a teacher
constexpr int ecart = 70, garde = 20;      // between two texts of a line; beside a mark

// One of the three texts, or half of one.
struct Morceau
{
    const LigneCellule* source;
    QString texte;
    double taille, largeur;   // before any shrinking

    double Taille(double echelle) const { return std::max(plus_petite_lettre, taille * echelle); }
    double Largeur(double echelle) const { return largeur * Taille(echelle) / taille; }
};

struct Rangee
{
    std::vector<Morceau> morceaux;

    double Hauteur(double echelle) const { return std::ranges::max_element(morceaux, {}, &Morceau::taille)->Taille(echelle) * interligne; }
    double Largeur(double echelle) const
    {
        double largeur = -ecart * echelle;
        for (const Morceau& morceau : morceaux)
            largeur += morceau.Largeur(echelle) + ecart * echelle;
        return largeur;
    }
};

// One way to deal the texts out to lines.
struct Arrangement
{
    std::vector<Rangee> rangees;
    bool serre = false;   // several texts share a line

    double Hauteur(double echelle) const
    {
        double hauteur = 0;
        for (const Rangee& rangee : rangees)
            hauteur += rangee.Hauteur(echelle);
        return hauteur;
    }
};

void Prendre_Encre(Page& page, const LigneCellule& source, double taille)
{
    Prendre_Lettres(page, taille, source.gras, source.couleur);
    page.encre.FontItalic = source.italique && !source.texte.isRightToLeft();   // Arabic has no italics
}

Morceau Mesurer(Page& page, const LigneCellule& source, const QString& texte, double taille)
{
    Prendre_Encre(page, source, taille);
    return {&source, texte, taille, double(page.TextWidth(texte))};
}

// Where the first of so many lines ends, as even as can be. Between two names is better than within one, unless that leaves the
// lines very uneven. "Ben-Amor" is two words. 0 for a single one.
int Premiere_Coupure(const QString& texte, int lignes)
{
    int meilleure = 0;
    double moindre = 0;
    for (int i = 1; i < texte.size(); ++i) {
        const bool double_nom = i > 1 && texte[i - 1] == '-' && texte[i - 2].isLetter() && texte[i].isLetter();
        // A colon stays with its word; dates and "08:00 - 09:30" stay whole.
        const bool chiffres = i > 1 && texte[i].isDigit() && (texte[i - 2] == '-' || (texte[i - 1] == '/' && texte[i - 2].isDigit()));
        const bool ensemble = chiffres || QStringView(u":-").contains(texte[i]);
        if (ensemble || (!QStringView(u" /@").contains(texte[i - 1]) && !double_nom))
            continue;
        const double defaut = std::abs(i - (texte.size() + 1.0) / lignes) + (texte[i - 1] == '/' ? 0 : texte.size() / 2.5 / lignes);
        if (meilleure == 0 || defaut < moindre) {
            meilleure = i;
            moindre = defaut;
        }
    }
    return meilleure;
}

// Fewer lines than asked for when there are fewer words.
QStringList En_Lignes(QString texte, int nombre)
{
    QStringList lignes;
    for (; nombre > 1; --nombre) {
        const int coupure = Premiere_Coupure(texte, nombre);
        if (!coupure)
            break;
        lignes << texte.left(coupure).trimmed();
        texte = texte.mid(coupure).trimmed();
    }
    return lignes << texte;
}

Rangee Reunir(std::initializer_list<Morceau> morceaux)
{
    Rangee rangee;
    std::ranges::copy_if(morceaux, std::back_inserter(rangee.morceaux), [](const Morceau& m) { return !m.texte.isEmpty(); });
    return rangee.morceaux.empty() ? Rangee{{*morceaux.begin()}} : rangee;
}

// The best first: three lines, then with broken texts, then with shared lines.
std::vector<Arrangement> Arrangements(Page& page, const std::array<LigneCellule, 3>& textes, int largeur)
{
    std::vector<Morceau> entiers;
    std::vector<Arrangement> tous(1);
    for (const LigneCellule& source : textes) {
        const Morceau& entier = entiers.emplace_back(Mesurer(page, source, source.texte.trimmed(), source.taille));
        const std::vector<Arrangement> avant = tous;
        for (Arrangement& arrangement : tous)
            arrangement.rangees.push_back({{entier}});
        const int au_plus = std::min(lignes_au_plus, 1 + int(2 * entier.largeur / std::max(1, largeur)));
        for (int nombre = 2; nombre <= au_plus; ++nombre) {
            const QStringList lignes = En_Lignes(entier.texte, nombre);
            if (lignes.size() < nombre)
                break;
            std::vector<Rangee> rangees;
            for (const QString& ligne : lignes)
                rangees.push_back({{Mesurer(page, source, ligne, source.taille * coupee)}});
            for (Arrangement arrangement : avant) {
                arrangement.rangees.insert(arrangement.rangees.end(), rangees.begin(), rangees.end());
                tous.push_back(std::move(arrangement));
            }
        }
    }
    std::ranges::stable_sort(tous, {}, [](const Arrangement& a) { return a.rangees.size(); });
    tous.push_back({{Reunir({entiers[0]}), Reunir({entiers[1], entiers[2]})}, true});
    tous.push_back({{Reunir({entiers[0], entiers[1], entiers[2]})}, true});
    return tous;
}

// What the marks leave of the place's width at the height of a line.
QRectF Bande_Libre(const QRectF& place, double haut, double hauteur, const std::vector<QRect>& pris)
{
    QRectF bande(place.left(), haut, place.width(), hauteur);
    const QRectF lettres = bande.adjusted(0, hauteur / 8, 0, -hauteur / 8);
    for (const QRectF marque : pris) {
        if (!marque.intersects(lettres))
            continue;
        if (marque.center().x() < place.center().x())
            bande.setLeft(std::max(bande.left(), marque.right() + garde));
        else
            bande.setRight(std::min(bande.right(), marque.left() - garde));
    }
    return bande;
}

std::vector<QRectF> Bandes(const Arrangement& arrangement, double echelle, const QRectF& place, const std::vector<QRect>& pris)
{
    std::vector<QRectF> bandes;
    double haut = place.center().y() - arrangement.Hauteur(echelle) / 2;
    for (const Rangee& rangee : arrangement.rangees) {
        bandes.push_back(Bande_Libre(place, haut, rangee.Hauteur(echelle), pris));
        haut += rangee.Hauteur(echelle);
    }
    return bandes;
}

bool Tient(const Arrangement& arrangement, double echelle, const QRect& place, const std::vector<QRect>& pris)
{
    if (arrangement.Hauteur(echelle) > place.height())
        return false;
    const std::vector<QRectF> bandes = Bandes(arrangement, echelle, place, pris);
    for (size_t i = 0; i < bandes.size(); ++i)
        if (arrangement.rangees[i].Largeur(echelle * resserrement) > bandes[i].width())
            return false;
    return true;
}

struct Choix
{
    const Arrangement* arrangement;
    double echelle;
    bool tient;
};

// The largest scale at which some arrangement fits. When none does, texts will be cut: the most lines that the height takes.
Choix Choisir(const std::vector<Arrangement>& tous, double taille, const QRect& place, const std::vector<QRect>& pris)
{
    for (double points = std::max(taille, plus_petite_lettre); points >= plus_petite_lettre; points -= 0.25)
        for (const Arrangement& arrangement : tous)
            if ((!arrangement.serre || points <= petite_sur_trois) && Tient(arrangement, points / taille, place, pris))
                return {&arrangement, points / taille, true};
    const double echelle = plus_petite_lettre / taille;
    const Arrangement* choisi = &tous.back();
    for (const Arrangement& arrangement : tous)
        if (arrangement.Hauteur(echelle) <= place.height() && arrangement.rangees.size() > choisi->rangees.size())
            choisi = &arrangement;
    return {choisi, echelle, false};
}

// Where no arrangement fits, every text is at its shortest: the last of a line gets back what that takes.
void Rallonger(Page& page, Morceau& dernier, const QString& entier, double echelle, double largeur)
{
    Abreger_Dans_L_Ordre({entier}, [&](const QStringList& formes) {
        dernier = Mesurer(page, *dernier.source, formes[0], dernier.taille);
        return dernier.Largeur(echelle) <= largeur;
    });
}

// Centred on the place, and pushed aside by a mark only as far as it must be. Of texts that share a line, the last one stands whole.
void Imprimer_Rangee(
    Page& page, Rangee rangee, double echelle, const QRectF& bande, double milieu, bool droite_a_gauche, const Encrier& encrier)
{
    if (bande.width() <= 0)
        return;
    const double serree = echelle * resserrement;
    while (echelle > serree && rangee.Largeur(echelle) > bande.width())
        echelle = std::max(serree, echelle * 0.98);
    const double entier = rangee.morceaux.size() > 1 ? std::min(rangee.morceaux.back().Largeur(echelle), bande.width()) : 0;
    const double part = std::min(1.0, (bande.width() - entier) / std::max(1.0, rangee.Largeur(echelle) - entier));
    const double largeur = entier + (rangee.Largeur(echelle) - entier) * part;
    const Morceau dernier = rangee.morceaux.back();
    double x = std::max(bande.left(), std::min(milieu - largeur / 2, bande.right() - largeur));
    if (droite_a_gauche)
        std::ranges::reverse(rangee.morceaux);
    for (const Morceau& morceau : rangee.morceaux) {
        Prendre_Encre(page, *morceau.source, morceau.Taille(echelle));
        const double large = entier > 0 && morceau.source == dernier.source ? entier : morceau.Largeur(echelle) * part;
        const QRectF place(x, bande.top(), large, bande.height());
        if (encrier && !morceau.texte.isEmpty())
            page.encre.ForeColor = encrier(morceau.source->couleur, place.toRect());
        Imprimer_Ligne(page, place.toAlignedRect().adjusted(-garde / 2, 0, garde / 2, 0), morceau.texte);
        x += large + ecart * echelle * part;
    }
}
}

void Prendre_Lettres(Page& page, double taille, bool gras, const QColor& couleur)
{
    page.encre.FontSize = taille;
    page.encre.FontBold = gras;
    page.encre.ForeColor = couleur;
}

QString Orienter(QString ligne, const QString& texte)
{
    constexpr QChar de_droite(0x200F);
    const auto arabe = [](QChar lettre) { return lettre.script() == QChar::Script_Arabic; };
    if (ligne.startsWith(de_droite) || (std::ranges::none_of(ligne, arabe) && std::ranges::none_of(texte, arabe)))
        return ligne;
    return de_droite + Tenir_Points(ligne);
}

int Imprimer_Ligne(Page& page, const QRect& place, const QString& brut, Qt::Alignment alignement)
{
    const QString texte = Orienter(brut);
    if (texte.isEmpty())
        return 0;
    const double taille = page.encre.FontSize;
    QString montre = texte;
    int largeur = page.TextWidth(montre);
    if (largeur > place.width()) {
        const double voulue = taille * place.width() / largeur;
        page.encre.FontSize = std::max(voulue, std::min(taille, std::max(plus_petite_lettre, taille * 0.6)));
        largeur = page.TextWidth(montre);
    }
    static const QRegularExpression points_au_bout(QStringLiteral("[\\s.]+$"));
    for (qsizetype reste = texte.size() - 1; largeur > place.width() + garde && reste >= 0; --reste) {
        montre = texte.left(reste).remove(points_au_bout) + u'…';
        largeur = page.TextWidth(montre);
    }
    const int libre = place.width() - largeur;
    page.CurrentX = place.left() + (alignement & Qt::AlignLeft ? 0 : alignement & Qt::AlignRight ? libre : libre / 2);
    page.CurrentY = place.top() + (place.height() - page.TextHeight()) / 2;
    page.Imprimer_Suite(montre);
    page.encre.FontSize = taille;
    return largeur;
}

int Position_Coupure(const QString& texte)
{
    return Premiere_Coupure(texte, 2);
}

int Imprimer_Texte_Cellule(Page& page, const QRect& place, const std::array<LigneCellule, 3>& textes, const std::vector<QRect>& pris,
    bool droite_a_gauche, const Encrier& encrier)
{
    const Encre avant = page.encre;
    const double taille = std::ranges::max(textes, {}, &LigneCellule::taille).taille;
    std::array<LigneCellule, 3> dits = textes;
    std::vector<Arrangement> tous;
    Choix choix{};
    const auto tiennent = [&](const QStringList& formes) {
        for (size_t i = 0; i < dits.size(); ++i)
            dits[i].texte = formes[qsizetype(i)];
        tous = Arrangements(page, dits, place.width());
        choix = Choisir(tous, taille, place, pris);
        return choix.tient;
    };
    Abreger_Dans_L_Ordre({textes[0].texte, textes[1].texte, textes[2].texte}, tiennent);
    const std::vector<QRectF> bandes = Bandes(*choix.arrangement, choix.echelle, place, pris);
    for (size_t i = 0; i < bandes.size(); ++i) {
        Rangee rangee = choix.arrangement->rangees[i];
        Morceau& dernier = rangee.morceaux.back();
        if (!choix.tient && dernier.texte == dernier.source->texte.trimmed())
            Rallonger(page, dernier, textes[size_t(dernier.source - dits.data())].texte, choix.echelle,
                bandes[i].width() * (rangee.morceaux.size() > 1 ? part_de_la_salle : 1));
        Imprimer_Rangee(page, rangee, choix.echelle, bandes[i], QRectF(place).center().x(), droite_a_gauche, encrier);
    }
    page.encre = avant;
    constexpr int tronque = 50;
    int perte = choix.tient ? 0 : tronque;
    for (size_t i = 0; i < dits.size(); ++i)
        perte += int(textes[i].texte.size() - dits[i].texte.size());
    return perte;
}
