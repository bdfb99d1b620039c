#include "convocation/questionnaire/Graphe.h"

#include "common/look/Couleurs.h"
#include "platform/Traduction.h"

#include <QPainter>

#include <numeric>

namespace Convocation
{
namespace
{
// From green to red, and of four different lightnesses for printers without colour.
constexpr QRgb teintes[niveaux] = {0xff1B6E38, 0xff9CCB8F, 0xffE79600, 0xff8C1D17};
constexpr int hauteur_texte = 18, graduations = 5;
constexpr QPointF fuite(6, -5);   // the depth of a relief

class Dessinateur
{
public:
    Dessinateur(const Graphe& graphe, QPainter& peintre)
        : p(peintre), legendes(graphe.legendes), valeurs(graphe.statistiques.Tableau_Stat), libelles(graphe.statistiques.libelles),
          maximum(graphe.Maximum()), pourcentage(graphe.statistiques.pourcentage),
          relief(graphe.Modele_Actuel < Graphe::Secteurs && graphe.Modele_Actuel % 2 == 0), modele(graphe.Modele_Actuel + relief)
    {
    }

    void Dessiner(const QRectF& cadre)
    {
        QFont police(QStringList{"Inter", "Noto Sans Arabic UI"});
        police.setPixelSize(11);
        police.setHintingPreference(QFont::PreferNoHinting);
        p.setFont(police);
        p.setRenderHint(QPainter::Antialiasing);
        p.setLayoutDirection(Qt::LayoutDirectionAuto);
        p.fillRect(cadre, Qt::white);
        Legender({cadre.left(), cadre.top() + 6, cadre.width(), hauteur_texte});
        Ecrire({cadre.left() + 8, cadre.bottom() - hauteur_texte, cadre.width() - 16, hauteur_texte}, legendes[niveaux + pourcentage],
            Qt::AlignRight, Couleurs::Doux);
        zone = cadre.adjusted(8, 2 * hauteur_texte, -14, -hauteur_texte);
        if (valeurs.empty())
            return;
        if (modele == Graphe::Secteurs)
            return Tracer_Secteurs();
        Tracer_Axes();
        for (int serie = 0; serie < niveaux; ++serie)
            Tracer(serie);
    }

private:
    double Largeur(const QString& texte) const { return QFontMetricsF(p.font()).horizontalAdvance(texte); }
    // Arabic subjects and answers follow one another from the right, as in the table above the chart.
    int Depuis_Le_Bord(int place, qsizetype nombre) const { return de_droite ? int(nombre) - 1 - place : place; }
    double Pas() const { return zone.width() / double(valeurs.size()); }
    double Y(double valeur) const { return zone.bottom() - zone.height() * std::min(1.0, valeur / maximum); }

    void Ecrire(const QRectF& place, const QString& texte, Qt::Alignment alignement, QRgb couleur = Couleurs::Encre)
    {
        p.setPen(QColor(couleur));
        p.drawText(place, int(alignement | Qt::AlignVCenter | Qt::AlignAbsolute),
            QFontMetricsF(p.font()).elidedText(texte, Qt::ElideRight, place.width() + 1));
    }

    void Legender(const QRectF& bande)
    {
        constexpr int pastille = 10, autour = 30;
        double x = bande.center().x() - (Largeur(legendes.mid(0, niveaux).join("")) + niveaux * autour) / 2;
        for (int place = 0; place < niveaux; ++place) {
            const int serie = Depuis_Le_Bord(place, niveaux);
            p.fillRect(QRectF(x, bande.center().y() - pastille / 2.0, pastille, pastille), QColor(teintes[serie]));
            Ecrire({x + pastille + 4, bande.top(), Largeur(legendes[serie]) + 4, bande.height()}, legendes[serie], Qt::AlignLeft);
            x += Largeur(legendes[serie]) + autour;
        }
    }

    // Names that would touch take two lines, or are slanted.
    void Tracer_Axes()
    {
        constexpr int largeur_axe = 36, nom_penche = 110, hauteur_penchee = 72;
        zone.setLeft(zone.left() + largeur_axe);
        const bool longs = std::ranges::any_of(libelles, [&](const QString& libelle) { return Largeur(libelle) > Pas() - 4; });
        const bool penches = longs && Pas() < nom_penche;
        zone.adjust(penches ? 24 : 0, 0, 0, penches ? -hauteur_penchee : longs ? -2 * hauteur_texte : -hauteur_texte);
        const int marches = std::min(graduations, maximum);
        for (int i = 0; i <= marches; ++i) {
            const int valeur = maximum * i / marches;
            p.setPen(QColor(i == 0 ? Couleurs::Doux : Couleurs::Filet));
            p.drawLine(QPointF(zone.left(), Y(valeur)), QPointF(zone.right(), Y(valeur)));
            Ecrire({zone.left() - largeur_axe - 4, Y(valeur) - hauteur_texte / 2.0, largeur_axe, hauteur_texte},
                QString::number(valeur) + (pourcentage ? "%" : ""), Qt::AlignRight, Couleurs::Doux);
        }
        for (int i = 0; i < libelles.size(); ++i) {
            const QString& libelle = libelles[Depuis_Le_Bord(i, libelles.size())];
            p.save();
            p.translate(zone.left() + (i + 0.5) * Pas(), zone.bottom() + 2);
            p.rotate(penches ? -35 : 0);
            p.setPen(QColor(Couleurs::Encre));
            if (penches)
                Ecrire({-nom_penche, -4, nom_penche, hauteur_texte}, libelle, Qt::AlignRight);
            else
                p.drawText(QRectF(2 - Pas() / 2, 2, Pas() - 4, 2 * hauteur_texte), Qt::AlignHCenter | Qt::TextWordWrap, libelle);
            p.restore();
        }
    }

    // The upper edge of a series. A step is as wide as its subject.
    QPolygonF Crete(int serie, bool en_marches) const
    {
        QPolygonF points;
        for (int i = 0; i < std::ssize(valeurs); ++i) {
            const double x = zone.left() + i * Pas(), y = Y(valeurs[size_t(Depuis_Le_Bord(i, std::ssize(valeurs)))][size_t(serie)]);
            points += en_marches ? QPolygonF{{x, y}, {x + Pas(), y}} : QPolygonF{QPointF(x + Pas() / 2, y)};
        }
        return points;
    }

    void Remplir(const QPolygonF& forme, const QColor& couleur)
    {
        p.setPen(Qt::NoPen);
        p.setBrush(couleur);
        p.drawPolygon(forme);
    }

    // The band that gives an edge its depth.
    void Epaissir(const QPolygonF& bord, const QColor& couleur)
    {
        for (qsizetype i = 1; relief && i < bord.size(); ++i)
            Remplir({bord[i - 1], bord[i], bord[i] + fuite, bord[i - 1] + fuite},
                bord[i].x() == bord[i - 1].x() ? couleur.darker(135) : couleur.lighter(115));
    }

    void Tracer_Barres(int serie, int series)
    {
        const double largeur = Pas() * 0.72 / series;
        for (const QPointF& sommet : Crete(serie, false)) {
            const double x = sommet.x() + (Depuis_Le_Bord(serie, series) - series / 2.0) * largeur;
            if (sommet.y() == zone.bottom())
                continue;
            const QPolygonF bord{{x, sommet.y()}, {x + largeur, sommet.y()}, {x + largeur, zone.bottom()}};
            Epaissir(bord, teintes[serie]);
            Remplir(bord + QPolygonF{QPointF(x, zone.bottom())}, teintes[serie]);
        }
    }

    void Tracer(int serie)
    {
        const bool barres = modele < Graphe::Lignes || (modele > Graphe::Combinaison && modele != Graphe::Points);
        if (barres || (modele == Graphe::Combinaison && serie < 2))   // the combination: bars for the satisfied, lines for the others
            return Tracer_Barres(serie, barres ? niveaux : 2);
        const QColor couleur(teintes[serie]);
        const QPolygonF crete = Crete(serie, modele == Graphe::Marches);
        if (modele == Graphe::Aires) {
            QColor voile = couleur;
            voile.setAlpha(90);
            Remplir(crete + QPolygonF{{crete.last().x(), zone.bottom()}, {crete.first().x(), zone.bottom()}}, voile);
        }
        Epaissir(crete, couleur);
        p.setPen(QPen(couleur, 2));
        if (modele != Graphe::Points)
            p.drawPolyline(crete);
        p.setBrush(couleur);
        const bool seuls = modele == Graphe::Points;   // side by side, so that equal ones do not hide each other
        for (const QPointF& point : modele == Graphe::Marches ? QPolygonF() : crete)
            p.drawEllipse(point + QPointF(seuls ? 5 * (serie - 1.5) : 0, 0), seuls ? 3 : 2, seuls ? 3 : 2);
    }

    // A disc for each row, in as many lines as make them largest.
    void Tracer_Secteurs()
    {
        const int nombre = int(valeurs.size());
        const auto case_de = [&](int lignes) { return QSizeF(zone.width() / ((nombre + lignes - 1) / lignes), zone.height() / lignes); };
        const auto diametre_de
            = [&](int lignes) { return std::min(case_de(lignes).width() - 8, case_de(lignes).height() - hauteur_texte - 4); };
        const int lignes = std::ranges::max({1, 2, 3, 4}, {}, diametre_de), colonnes = (nombre + lignes - 1) / lignes;
        const QSizeF taille = case_de(lignes);
        const double diametre = std::max(2.0, diametre_de(lignes));
        for (int i = 0; i < nombre; ++i) {
            const QPointF coin
                = zone.topLeft() + QPointF(Depuis_Le_Bord(i % colonnes, colonnes) * taille.width(), i / colonnes * taille.height());
            const QRectF disque(coin.x() + (taille.width() - diametre) / 2, coin.y(), diametre, diametre);
            const auto& parts = valeurs[size_t(i)];
            const int tout = std::accumulate(parts.begin(), parts.end(), 0);
            p.setPen(QColor(Couleurs::Filet));
            p.setBrush(Qt::NoBrush);
            p.drawEllipse(disque);
            p.setPen(Qt::NoPen);
            constexpr int tour = 360 * 16;
            for (int serie = 0, avant = 0; tout > 0 && serie < niveaux; avant += parts[size_t(serie++)]) {
                const int debut = tour * avant / tout, fin = tour * (avant + parts[size_t(serie)]) / tout;
                p.setBrush(QColor(teintes[serie]));
                p.drawPie(disque, tour / 4 - debut, debut - fin);
            }
            Ecrire({coin.x() + 2, disque.bottom(), taille.width() - 4, hauteur_texte}, libelles[i], Qt::AlignHCenter);
        }
    }

    QPainter& p;
    const QStringList& legendes;
    const std::vector<std::array<int, niveaux>>& valeurs;
    const QStringList& libelles;
    const int maximum;
    const bool pourcentage, relief, de_droite = legendes[0].isRightToLeft();
    const int modele;   // the flat one
    QRectF zone;
};
}

QStringList Graphe::Set_Legende()
{
    return {Traduit("Très Satisfait"), Traduit("Satisfait"), Traduit("Insatisfait"), Traduit("Très Insatisfait"),
        Traduit("En nombre de fiches de la classe"), Traduit("En pourcentage des fiches de la classe")};
}

void Graphe::Changer_Modele()
{
    if (Modele_Actuel < 0 || Modele_Actuel >= Points)
        Modele_Actuel = 0;
    else if (Modele_Actuel < Combinaison)
        ++Modele_Actuel;
    else
        Modele_Actuel = Modele_Actuel < Secteurs ? Secteurs : Points;
}

int Graphe::Maximum() const
{
    if (statistiques.pourcentage)
        return 100;
    int plus_grand = 1;
    for (const auto& rangee : statistiques.Tableau_Stat)
        plus_grand = std::max(plus_grand, std::ranges::max(rangee));
    return plus_grand <= graduations ? plus_grand : (plus_grand + graduations - 1) / graduations * graduations;
}

void Graphe::Dessiner(QPainter& peintre, const QRectF& cadre) const
{
    peintre.save();
    Dessinateur(*this, peintre).Dessiner(cadre);
    peintre.restore();
}
}
