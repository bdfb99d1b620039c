#include "common/output/Frise.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Calendrier.h"
#include "platform/Nombres.h"

#include <QRegularExpression>

#include <cmath>

namespace
{
constexpr int arrondi = 40, retrait = 40;

constexpr double interligne = 1.15 * 20;        // twips a point
constexpr double pas = 0.5;                     // points
constexpr double sans_coupure = 0.95;           // a text shrinks to this share of its size before it is broken
constexpr double petite_sur_ses_lignes = 6.5;   // below this size, lines rather run together

void Tracer(Page& page, const QLine& ligne, QRgb couleur, int epaisseur)
{
    const Encre avant = page.encre;
    page.encre.ForeColor = couleur;
    page.encre.DrawWidth = epaisseur;
    page.Ligne(ligne.x1(), ligne.y1(), ligne.x2(), ligne.y2());
    page.encre = avant;
}

// A text with its width at one point.
struct Mot
{
    QString texte;
    double largeur;
    std::vector<Mot> morceaux = {};   // of what is only broken where it is longer than a line of small letters
};

// The words of a school come back in box after box, and measuring one takes as long as writing it.
Mot Mesurer(const Page& page, const QString& texte)
{
    thread_local QHash<std::pair<QString, QString>, double> largeurs[2];   // by weight, then by face and word
    double& largeur = largeurs[page.encre.FontBold][{page.encre.FontName, texte}];
    if (largeur == 0)
        largeur = page.TextWidth(texte) / page.encre.FontSize;
    return {texte, largeur};
}

// What stands in brackets stays together, and a separator with the word behind it.
std::vector<Mot> Mots(const Page& page, const QString& ligne)
{
    static const QRegularExpression mot(R"(\([^)]*\)\s*|(?:[/|=]\s*)?[^\s(/]+\s*|\S\s*)"), morceau(R"(\S+\s*)");
    std::vector<Mot> mots;
    for (const QRegularExpressionMatch& trouve : mot.globalMatch(ligne)) {
        mots.push_back(Mesurer(page, trouve.captured()));
        if (trouve.captured().startsWith('('))
            for (const QRegularExpressionMatch& partie : morceau.globalMatch(trouve.captured()))
                mots.back().morceaux.push_back(Mesurer(page, partie.captured()));
    }
    return mots;
}

struct Mise
{
    QStringList lignes;
    double taille = 0;   // 0 when the lines are too long for the place
};

// Each line is filled with as many words as it takes in letters of this size. Nothing when a word is longer than a line.
std::optional<QStringList> Remplir_Lignes(const std::vector<std::vector<Mot>>& alineas, int place, double taille)
{
    const double largeur = place / taille, au_plus = place / petite_sur_ses_lignes;
    QStringList lignes;
    for (const std::vector<Mot>& mots : alineas) {
        double reste = -1;
        const auto poser = [&](const Mot& mot) {
            if (mot.largeur > largeur)
                return false;
            if (mot.largeur > reste) {
                lignes << QString();
                reste = largeur;
            }
            lignes.last() += mot.texte;
            reste -= mot.largeur;
            return true;
        };
        for (const Mot& mot : mots)
            if (mot.largeur > au_plus && !mot.morceaux.empty() ? !std::ranges::all_of(mot.morceaux, poser) : !poser(mot))
                return {};
    }
    return lignes;
}

std::vector<std::vector<Mot>> Mots(const Page& page, const QStringList& lignes)
{
    std::vector<std::vector<Mot>> alineas;
    for (const QString& ligne : lignes)
        alineas.push_back(Mots(page, ligne));
    return alineas;
}

// The largest size at which the lines fit, as they are or broken. The page's ink has the wanted size.
Mise Ajuster(const Page& page, const QSize& place, const QStringList& lignes)
{
    const double voulue = std::min(page.encre.FontSize, std::floor(place.height() / interligne / double(lignes.size()) / pas) * pas);
    double largeur = 1;
    const std::vector<std::vector<Mot>> alineas = Mots(page, lignes);
    for (const std::vector<Mot>& mots : alineas) {
        double somme = 0;
        for (const Mot& mot : mots)
            somme += mot.largeur;
        largeur = std::max(largeur, somme);
    }
    const double entiere = std::min(voulue, std::floor(place.width() / largeur / pas) * pas);
    if (entiere >= std::max(plus_petite_lettre, voulue * sans_coupure))
        return {lignes, entiere};

    for (double taille = voulue; taille > std::max(entiere, plus_petite_lettre - pas); taille -= pas)
        if (const auto coupees = Remplir_Lignes(alineas, place.width(), taille);
            coupees && double(coupees->size()) * taille * interligne <= place.height())
            return {*coupees, taille};
    return {lignes, entiere >= plus_petite_lettre ? entiere : 0};
}

QStringList Lignes_De(const QString& texte)
{
    QStringList lignes;
    for (const QString& ligne : texte.split('\n'))
        if (!ligne.trimmed().isEmpty())
            lignes << ligne.trimmed();
    return lignes;
}

// Its words cut to so many letters.
Mise Ajuster(const Page& page, const QSize& place, const QString& texte, bool joindre, int lettres)
{
    const QStringList lignes = Lignes_De(lettres > lettres_entieres ? texte : Abreger(texte, lettres));
    const Mise mise = Ajuster(page, place, lignes);
    if (!joindre || lignes.size() < 2 || mise.taille >= petite_sur_ses_lignes)
        return mise;
    const Mise jointe = Ajuster(page, place, QStringList{lignes.join(' ')});
    return jointe.taille > mise.taille ? jointe : mise;
}

// What is too much for the place runs out of its last line.
QStringList Deborder(const Page& page, const QSize& place, const QString& texte)
{
    const QStringList lignes = Lignes_De(Abreger(texte, lettres_au_moins));
    QStringList coupees = Remplir_Lignes(Mots(page, lignes), place.width(), plus_petite_lettre).value_or(lignes);
    while (coupees.size() > 1 && double(coupees.size()) * plus_petite_lettre * interligne > place.height()) {
        const QString reste = coupees.takeLast();
        coupees.last() += ' ' + reste;
    }
    return coupees;
}
}

void Frise::Couvrir(const Creneau& creneau)
{
    debut = std::min(debut, creneau.debut / 60 * 60);
    fin = std::max(fin, (creneau.fin() + 59) / 60 * 60);
}

int Frise::Position_Heure(int minutes) const
{
    return gauche + Nombres::Arrondir(double(minutes - debut) * Longueur() / (fin - debut));
}

QRect Frise::Boite(const Creneau& creneau, int haut, int hauteur) const
{
    const int x = Position_Heure(creneau.debut);
    return Tourner({x, haut, Position_Heure(creneau.fin()) - x, hauteur});
}

void Frise::Placer_Heures(Page& page, int haut, QString (*texte)(int)) const
{
    const Encre avant = page.encre;
    Prendre_Lettres(page, 8.5, true, Couleurs::Marine);
    for (int heure = debut; heure < fin; heure += 60)
        Imprimer_Ligne(page, Boite({heure, 60}, haut, hauteur_heures).adjusted(retrait, 0, -retrait, 0), texte(heure),
            somme_des_bords ? Qt::AlignRight : Qt::AlignLeft);
    page.encre = avant;
}

void Frise::Tracer_Grille(Page& page, int haut, int bas, bool en_couleurs) const
{
    for (int minutes = debut; minutes < fin; minutes += 15) {
        const bool heure = minutes % 60 == 0;
        const QRgb couleur = !en_couleurs ? qRgb(200, 200, 200) : heure ? qRgb(150, 160, 215) : qRgb(190, 225, 190);
        const int x = Tourner({Position_Heure(minutes), 0, 0, 0}).x();
        Tracer(page, {x, heure ? haut : haut + hauteur_heures, x, bas}, couleur, heure ? 2 : 1);
    }
}

void Frise::Tracer_Rangee(Page& page, int y, QRgb couleur) const
{
    const QRect rangee = Tourner({gauche, y, Longueur(), 0});
    Tracer(page, {rangee.x(), y, rangee.x() + rangee.width(), y}, couleur, 2);
}

QString TeteFrise::Date(const QDate& date, Langue langue)
{
    const QString longue = Calendrier::Date_Longue(date, langue);
    return langue == Langue::Arabe ? QString(longue).replace(' ', "  ") : longue.toUpper().replace(' ', '/');
}

void TeteFrise::Imprimer_Entetes(Page& page, const QRect& cadre) const
{
    const Encre avant = page.encre;
    const int cote = cadre.width() * 3 / 10, ecart = 120;
    // Places are told from the edge at which the language begins to read.
    const auto place = [&](int x, int largeur) {
        return QRect(arabe ? cadre.x() + cadre.width() - x - largeur : cadre.x() + x, cadre.y(), largeur, cadre.height());
    };
    const auto ecrire = [&](const QRect& ou, const QStringList& lignes, bool a_gauche) {
        constexpr int hauteur_ligne = 250;
        int y = ou.center().y() - hauteur_ligne * int(lignes.size()) / 2;
        for (const QString& ligne : lignes) {
            Imprimer_Ligne(page, {ou.x(), y, ou.width(), hauteur_ligne}, ligne, a_gauche ? Qt::AlignLeft : Qt::AlignRight);
            y += hauteur_ligne;
        }
    };

    const QRect image
        = logo.Dans(place(0, 1805).adjusted(0, retrait, 0, -retrait), (arabe ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignVCenter);
    if (logo.Existe())
        page.Image(image, logo.image);
    const int apres_logo = logo.Existe() ? image.width() + ecart : 0;
    Prendre_Lettres(page, 9, true, Couleurs::Marine);
    ecrire(place(apres_logo, cote - apres_logo), etablissement, !arabe);
    Prendre_Lettres(page, 9, false, Couleurs::Doux);
    ecrire(place(cadre.width() - cote, cote), {du, au}, arabe);

    const int milieu = cadre.width() - 2 * (cote + ecart);
    Prendre_Lettres(page, 16, true, Couleurs::Encre);
    const Encre du_sujet = page.encre;
    const int largeur_sujet = std::min(page.TextWidth(sujet), milieu * 3 / 5);
    Prendre_Lettres(page, 11, false, Couleurs::Doux);
    const int largeur_titre = std::min(page.TextWidth(titre), milieu - largeur_sujet - ecart);
    const int x = (cadre.width() - largeur_titre - ecart - largeur_sujet) / 2;
    Imprimer_Ligne(page, place(x, largeur_titre).translated(0, 35), titre);   // on the base line of the subject
    page.encre = du_sujet;
    Imprimer_Ligne(page, place(x + largeur_titre + ecart, largeur_sujet), sujet);
    page.encre = avant;
}

void Ecrire_Ajuste(Page& page, const QRect& place, const QString& texte, const EcritureBoite& ecriture)
{
    const QRect dedans = place.adjusted(retrait, 0, -retrait, 0);
    if (texte.trimmed().isEmpty() || dedans.isEmpty())
        return;

    const Encre avant = page.encre;
    Prendre_Lettres(page, ecriture.taille, ecriture.gras, ecriture.couleur);
    Mise mise;
    for (int lettres = lettres_entieres + 1; mise.taille == 0 && lettres >= lettres_au_moins; --lettres)
        mise = Ajuster(page, dedans.size(), texte, ecriture.joindre, lettres);
    const bool tient = mise.taille > 0;
    if (!tient)
        mise = {Deborder(page, dedans.size(), texte), plus_petite_lettre};
    page.encre.FontSize = mise.taille;
    const int nombre = int(mise.lignes.size()), hauteur = std::min(int(mise.taille * interligne), dedans.height() / nombre);
    const int drapeaux = int(ecriture.alignement & Qt::AlignHorizontal_Mask) | Qt::AlignAbsolute | Qt::AlignVCenter | Qt::TextDontClip;
    const int libre = (dedans.height() - nombre * hauteur) / 2;
    int y = dedans.top() + (ecriture.alignement & Qt::AlignTop ? std::min(libre, retrait) : libre);
    for (const QString& ligne : mise.lignes) {
        const QRect cadre(dedans.left(), y, dedans.width(), hauteur);
        if (tient)
            page.Imprimer_Dans(cadre, Orienter(ligne.trimmed(), texte), drapeaux);
        else
            Imprimer_Ligne(page, cadre, Orienter(ligne.trimmed(), texte), ecriture.alignement);
        y += hauteur;
    }
    page.encre = avant;
}

bool Texte_Tient(const Page& page, const QSize& place, const QString& texte, int lettres)
{
    return texte.trimmed().isEmpty() || Ajuster(page, place - QSize(2 * retrait, 0), texte, true, lettres).taille > 0;
}

QRgb Fond_De_Boite(QRgb couleur)
{
    constexpr double contraste_du_noir = 10;
    constexpr int plus_vive = 135;   // of 255
    return Couleurs::Palir(couleur, contraste_du_noir, plus_vive);
}

void Dessiner_Boite(Page& page, const QRect& cadre, QRgb fond, bool hachuree)
{
    const QColor bord = Couleurs::Meler(fond, Couleurs::Noir, 0.55);
    if (!hachuree)
        return Imprimer_Plaque(page, cadre, 0, fond, bord, 3);
    Imprimer_Plaque(page, cadre, 0, Couleurs::Blanc);
    const Encre avant = page.encre;
    page.encre.FillStyle = Qt::DiagCrossPattern;
    page.encre.FillColor = fond;
    page.encre.ForeColor = bord;
    page.encre.DrawWidth = 3;
    page.Pave(cadre);
    page.encre = avant;
}

void Dessiner_Case(Page& page, const QRect& cadre, QRgb fond, const QString& texte)
{
    Imprimer_Plaque(page, cadre, arrondi, fond);
    Ecrire_Ajuste(page, cadre, texte, {.gras = true});
}
