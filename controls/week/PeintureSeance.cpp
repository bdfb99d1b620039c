#include "controls/week/PeintureSeance.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "controls/week/FaceSeance.h"

#include <QFontMetricsF>
#include <QGlyphRun>
#include <QPainter>
#include <QTextLayout>

#include <map>

namespace
{
using Texte = DispositionSeance::Texte;

constexpr double hauteur_majuscule = 0.73;   // of a font's size
constexpr double plus_petit_nom = 10;        // longer names end in "…"
constexpr QRgb fond_presence = qRgb(0, 0xC0, 0), fond_absence = qRgb(0xFF, 0xFF, 0), couleur_focus = qRgb(0xFF, 0x80, 0xFF),
               gris_lettre = qRgb(0x8C, 0x8C, 0x92);
constexpr const char* icones[] = {"", "marque-refus", "marque-souhait", "marque-conflit", "marque-conflit", "marque-absence"};

// A font of a device, with the texts that it has written: the same names come again and again, and choosing the letters' shapes
// is most of what drawing them costs.
class Police
{
public:
    explicit Police(const QFont& font) : font(font), mesures(font) {}

    double Largeur(const QString& texte) const { return Tracer(texte).largeur; }

    // From a point of the baseline on.
    void Ecrire(QPainter& peintre, const QPointF& depart, const QString& texte) const
    {
        for (const QGlyphRun& lettres : Tracer(texte).lettres)
            peintre.drawGlyphRun(depart, lettres);
    }

    const QFont font;
    const QFontMetricsF mesures;

private:
    struct Trace
    {
        double largeur;
        QList<QGlyphRun> lettres;
    };

    const Trace& Tracer(const QString& texte) const
    {
        if (const auto connue = traces.find(texte); connue != traces.end())
            return connue->second;
        if (traces.size() > 5000)
            traces.clear();
        QTextLayout mise(texte, font);
        QTextOption options(Qt::AlignLeft | Qt::AlignAbsolute);
        options.setTextDirection(Qt::LayoutDirectionAuto);   // names run in their own direction
        options.setWrapMode(QTextOption::NoWrap);
        mise.setTextOption(options);
        mise.setCacheEnabled(true);   // or the letters would be chosen once more for glyphRuns
        mise.beginLayout();
        QTextLine ligne = mise.createLine();
        mise.endLayout();
        ligne.setPosition({0, -ligne.ascent()});
        return traces.try_emplace(texte, ligne.horizontalAdvance(), mise.glyphRuns()).first->second;
    }

    mutable std::map<QString, Trace> traces;
};

// Sizes go in half pixels, which a font only takes in points of its device.
const Police& Trouver_Police(double pixels, QFont::Weight graisse, const QPaintDevice* support, const QString& famille)
{
    static std::map<std::tuple<int, int, int, QString>, Police> polices;
    const std::tuple cle(qRound(pixels * 2), int(graisse), support->logicalDpiY(), famille);
    const auto connue = polices.find(cle);
    if (connue != polices.end())
        return connue->second;
    QFont font = Apparence::Police(12, graisse);
    if (!famille.isEmpty())
        font.setFamilies(QStringList{famille} + font.families());
    font.setPointSizeF(std::get<0>(cle) / 2.0 * 72 / support->logicalDpiY());
    return polices.try_emplace(cle, QFont(font, support)).first->second;
}

QRgb Couleur_Lisible(QRgb texte, QRgb fond)
{
    static QHash<quint64, QRgb> connues;
    const quint64 cle = quint64(texte) << 32 | fond;
    const auto connue = connues.constFind(cle);
    return connue != connues.constEnd() ? *connue : *connues.insert(cle, Couleurs::Lisible(texte, fond));
}

// Paints one cell. Positions come in twips, sizes of signs and letters in pixels of a screen with 15 twips to a pixel.
class Peintre
{
public:
    Peintre(QPainter& peintre, const QRectF& place, const AffichageSeance& affichage, const QImage& face)
        : peintre(peintre), place(place), affichage(affichage), face(face), echelle(15 / affichage.twips_par_pixel),
          agrandissement((1 + echelle) / 2), support(peintre.device())
    {
    }

    double X(double twips) const { return twips / affichage.twips_par_pixel; }
    QRectF Cadre(const QRectF& twips) const { return {X(twips.x()), X(twips.y()), X(twips.width()), X(twips.height())}; }

    void Face() { peintre.drawImage(Pixels(place).topLeft(), face); }
    void Trait(const QRectF& cadre, const QImage& image, bool debout);
    void Etiquette(const QRectF& cadre, const QString& lettre, QRgb fond);
    void Lettre(const QString& lettre);
    void Lignes(const DispositionSeance& d, size_t encre);
    void Heure(const Texte& texte, int couleur, double descente, QFont::Weight graisse = QFont::Medium);
    void Plaque(const Texte& texte, double descente, QRgb fond, bool coche);
    void Type(const QRectF& cadre, QRgb couleur, const QString& nom, const QRectF& commune = {});
    void Commune(const QRectF& cadre);
    void Focus();

private:
    // Text from a baseline on, in the pixels of the cell. Gives the width that it takes. A name (`raccourcir`) is made to fit,
    // and to stand out from its ground.
    double Ecrire(const QString& texte, double gauche, double droite, double base, DispositionSeance::Alignement alignement, double taille,
        QFont::Weight graisse, QRgb couleur, bool raccourcir = false);
    QRgb Fond(double x, double y) const { return StyleSeance::Fond_Sous(face, {qRound(x), qRound(y)}, Couleurs::Toile); }
    const Police& Fonte(double taille, QFont::Weight graisse) const
    {
        return Trouver_Police(taille, graisse, support, affichage.Style_Fonte);
    }
    double Ajuster(const QString& lettre, double taille, double largeur) const;
    QRgb Preparer_Encre(QRgb couleur, const QRectF& texte);

    QPainter& peintre;
    QRectF place;
    const AffichageSeance& affichage;
    const QImage& face;
    double echelle, agrandissement;
    const QPaintDevice* support;
    std::vector<QRectF> lignes;   // where the names stand
};

double Peintre::Ecrire(const QString& texte, double gauche, double droite, double base, DispositionSeance::Alignement alignement,
    double taille, QFont::Weight graisse, QRgb couleur, bool raccourcir)
{
    if (texte.isEmpty())
        return 0;
    const Police* police = &Fonte(taille, graisse);
    double largeur = police->Largeur(texte);
    QString montre = texte;
    if (raccourcir) {
        while (largeur > droite - gauche && taille > plus_petit_nom * agrandissement) {
            police = &Fonte(taille -= 0.5, graisse);
            largeur = police->Largeur(texte);
        }
        if (largeur > droite - gauche) {
            montre = police->mesures.elidedText(texte, Qt::ElideRight, droite - gauche);
            largeur = police->Largeur(montre);
        }
    }
    const double libre = droite - gauche - largeur;
    const double x = gauche + (alignement == DispositionSeance::Gauche ? 0 : alignement == DispositionSeance::Droite ? libre : libre / 2);
    if (raccourcir) {
        lignes.push_back({x, base - taille, largeur, taille});
        couleur = Preparer_Encre(couleur, {x, base - hauteur_majuscule * taille, largeur, hauteur_majuscule * taille});
    }
    peintre.setPen(QColor(couleur));
    police->Ecrire(peintre, QPointF(place.left() + x, qRound(place.top() + base)), montre);
    return largeur;
}

// No ink reads on both sides of an edge between dark and pale: a name that crosses one gets a plate of the paler ground.
QRgb Peintre::Preparer_Encre(QRgb couleur, const QRectF& texte)
{
    const auto [x, y] = std::pair(texte.center().x(), texte.center().y());
    const QRgb milieu = Fond(x, y);
    const auto pale
        = Couleurs::Plaque_Sur({milieu, Fond(texte.left(), y), Fond(texte.right(), y), Fond(x, texte.top()), Fond(x, texte.bottom())});
    if (pale)
        peintre.fillRect(Pixels(texte.adjusted(-2, -2, 2, 2).translated(place.topLeft())), QColor(*pale));
    return Couleur_Lisible(couleur, pale.value_or(milieu));
}

// The size at which bold letters fit a width.
double Peintre::Ajuster(const QString& lettre, double taille, double largeur) const
{
    while (taille > 5 && Fonte(taille, QFont::Bold).Largeur(lettre) > largeur)
        taille -= 0.5;
    return taille;
}

void Peintre::Lignes(const DispositionSeance& d, size_t encre)
{
    const double pas = X(d.pas), e = agrandissement;
    const double points = affichage.Taille_Fonte == 1 ? 9
        : affichage.Taille_Fonte == 2                 ? 8
                                                      : (affichage.Taille_Fonte ? affichage.Taille_Fonte : 8) + 4;
    const double taille = std::floor(2 * std::min(points * e, std::max(0.9 * pas, std::min(9.5 * e, 1.06 * pas)))) / 2;
    const double majuscules = hauteur_majuscule * taille, libre = d.serrees ? 1 : std::clamp((pas - majuscules) / 2, 2 * e, 4.5 * e);
    // The next cell lies over the foot of this one: the lines of a part draw closer, so that the last stays whole.
    const double montee = d.serrees ? std::max(0.0, majuscules + libre + 2 - pas) / 2 : 0;
    for (size_t i = 0; i < d.lignes.size(); ++i) {
        const Texte& ligne = d.lignes[i];
        if (!ligne.montre || ligne.texte.isEmpty())
            continue;
        const double gauche = X(ligne.gauche), droite = X(ligne.gauche + ligne.largeur),
                     base = X(ligne.haut) - i % 3 * montee + majuscules + libre;
        Ecrire(ligne.texte, gauche, droite, base, ligne.alignement, taille, i % 3 ? QFont::Medium : QFont::Bold,
            affichage.style.Couleurs_Lab[encre + i % 3], true);
    }
}

void Peintre::Heure(const Texte& texte, int couleur, double descente, QFont::Weight graisse)
{
    if (!texte.montre)
        return;
    const double taille = 9 * agrandissement, gauche = X(texte.gauche), droite = X(texte.gauche + texte.largeur);
    const double base = X(texte.haut) + hauteur_majuscule * taille + descente;
    Ecrire(texte.texte, gauche, droite, base, texte.alignement, taille, graisse,
        Couleur_Lisible(affichage.style.Couleurs_Lab[size_t(couleur)], Fond((gauche + droite) / 2, base - 3)));
}

// A time on a plate, with a tick or a cross before it. Where that would cover a name, only one of them stays: the time while hours
// are shown, otherwise the sign.
void Peintre::Plaque(const Texte& texte, double descente, QRgb fond, bool coche)
{
    const double taille = 9 * agrandissement, e = agrandissement;
    const double base = qRound(place.top() + X(texte.haut) + hauteur_majuscule * taille + descente) - place.top();
    const auto cadre = [&](double avant, double apres) {
        const double largeur = avant + Fonte(taille, QFont::Medium).Largeur(texte.texte) + apres;
        const bool a_droite = texte.alignement == DispositionSeance::Droite;
        return QRectF(a_droite ? X(texte.gauche + texte.largeur) - largeur : X(texte.gauche) - 1, base - 10 * e, largeur, 12 * e);
    };
    const QRectF entiere = cadre(12 * e, 4 * e);
    const bool serree
        = std::ranges::any_of(lignes, [&](const QRectF& ligne) { return ligne.intersects(entiere.adjusted(0, 0, 0, -2 * e)); });
    const bool signe = !serree || !affichage.Heure, heure = !serree || affichage.Heure;
    QRectF plaque = serree ? cadre(e, e) : entiere;
    if (!heure && texte.alignement == DispositionSeance::Droite)
        plaque.setLeft(plaque.right() - 12 * e);
    else if (!heure)
        plaque.setWidth(12 * e);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(Qt::NoPen);
    peintre.setBrush(QColor(fond));
    peintre.drawRoundedRect(plaque.translated(place.topLeft()), 2, 2);
    peintre.setPen(QPen(QColor(Couleurs::Encre), 1.1 * e, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const QPointF coin(place.left() + plaque.left() + 3.5 * e, place.top() + base - 6 * e);
    if (coche && signe) {
        const QPointF points[] = {coin + QPointF(0, 3) * e, coin + QPointF(2, 5) * e, coin + QPointF(6, 0.5) * e};
        peintre.drawPolyline(points, 3);
    } else if (signe) {
        peintre.drawLine(coin + QPointF(0.5, 0.5) * e, coin + QPointF(5, 5) * e);
        peintre.drawLine(coin + QPointF(5, 0.5) * e, coin + QPointF(0.5, 5) * e);
    }
    peintre.setRenderHint(QPainter::Antialiasing, false);
    if (heure)
        Ecrire(texte.texte, plaque.left() + (signe ? 12 * e : e), plaque.right(), base, DispositionSeance::Gauche, taille, QFont::Medium,
            Couleurs::Encre);
}

void Peintre::Trait(const QRectF& cadre, const QImage& image, bool debout)
{
    if (cadre.isNull() || image.isNull())
        return;
    // The rule keeps its own thickness, in the middle of its place.
    QRectF cible = Cadre(cadre).translated(place.topLeft());
    const QPointF centre = cible.center();
    if (debout)
        cible = {centre.x() - image.width() / 2.0, cible.y(), double(image.width()), cible.height()};
    else
        cible = {cible.x(), centre.y() - image.height() / 2.0, cible.width(), double(image.height())};
    peintre.drawImage(QRect(qRound(cible.x()), qRound(cible.y()), qRound(cible.width()), qRound(cible.height())), image);
}

void Peintre::Etiquette(const QRectF& cadre, const QString& lettre, QRgb fond)
{
    if (cadre.isNull())
        return;
    const QRectF plaque = Cadre(cadre);
    peintre.fillRect(plaque.translated(place.topLeft()).toRect(), QColor(fond));
    const double taille = Ajuster(lettre, 10.5 * agrandissement, plaque.width() - 0.5);
    const QRectF encre = Fonte(taille, QFont::Bold).mesures.tightBoundingRect(lettre);
    Ecrire(lettre, plaque.left(), plaque.right(), plaque.center().y() - encre.center().y(), DispositionSeance::Centre, taille, QFont::Bold,
        qRgb(255, 255, 255));
}

void Peintre::Lettre(const QString& lettre)
{
    const double taille = Ajuster(lettre, 37 * agrandissement, 52 * echelle);
    Ecrire(lettre, 5 * echelle, place.width(), std::min(40 * echelle, place.height() - 3), DispositionSeance::Gauche, taille, QFont::Bold,
        gris_lettre);
}

void Peintre::Type(const QRectF& cadre, QRgb couleur, const QString& nom, const QRectF& commune)
{
    if (cadre.isNull())
        return;
    const QRectF ovale = Cadre(cadre).translated(place.topLeft()).adjusted(0.5, 2.5, -0.5, 0.5);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QPen(QColor(Couleurs::Encre), 0.8));
    peintre.setBrush(QColor(couleur));
    peintre.drawEllipse(ovale);
    const double droite = commune.isNull() ? ovale.left() - place.left() - 3 * echelle : Cadre(commune).left() - 3.5 * echelle;
    peintre.setRenderHint(QPainter::Antialiasing, false);
    // The names of the session go before that of its type.
    const double taille = 9.5 * agrandissement, base = ovale.center().y() - place.top() + 3.5 * agrandissement;
    const double largeur = Fonte(taille, QFont::DemiBold).Largeur(nom);
    const QRectF ici(droite - largeur - 3, base - taille * hauteur_majuscule, largeur + 3, taille * hauteur_majuscule);
    const QRectF autour = ici.adjusted(0, -1.5 * agrandissement, 0, 0);
    if (nom.isEmpty() || std::ranges::any_of(lignes, [&](const QRectF& ligne) { return ligne.intersects(autour); }))
        return;
    Ecrire(
        nom, 0, droite, base, DispositionSeance::Droite, taille, QFont::DemiBold, Preparer_Encre(Couleurs::Doux, ici.adjusted(3, 0, 0, 0)));
}

void Peintre::Commune(const QRectF& cadre)
{
    if (cadre.isNull())
        return;
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QPen(QColor(Couleurs::Encre), 0.8));
    peintre.setBrush(QColor(Couleurs::Commune));
    peintre.drawRoundedRect(Cadre(cadre).translated(place.topLeft() + QPointF(0, 1.5)), 2, 2);
    peintre.setRenderHint(QPainter::Antialiasing, false);
}

void Peintre::Focus()
{
    peintre.save();
    peintre.setClipRect(Pixels(place), Qt::IntersectClip);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(Qt::NoPen);   // the hour stands on it
    peintre.setBrush(QColor(couleur_focus));
    peintre.drawEllipse(place.topLeft() + QPointF(0.5, 0.5), 8.5 * echelle, 8.5 * echelle);
    peintre.restore();
}
}

void Peindre_Marque(QPainter& peintre, const QRect& place, Icone icone)
{
    if (icone != Icone::Aucune)
        Apparence::Icone(icones[int(icone)]).paint(&peintre, place);
}

QRect Pixels(const QRectF& place)
{
    const int x = qRound(place.left()), y = qRound(place.top());
    return {x, y, qRound(place.right()) - x, qRound(place.bottom()) - y};
}

void Peindre(QPainter& peintre, const QRectF& place, const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat)
{
    Peindre(peintre, place, cellule, affichage, etat, Disposer(cellule, affichage, place.size() * affichage.twips_par_pixel));
}

void Peindre(QPainter& peintre, const QRectF& place, const Cellule& cellule, const AffichageSeance& affichage, const EtatSeance& etat,
    const DispositionSeance& d)
{
    if (!cellule.Visible || Pixels(place).isEmpty())
        return;
    const QImage face = FaceSeance(cellule, affichage, etat, place).Image(affichage.style);
    const double opacite = peintre.opacity();
    if (etat.glissee)
        peintre.setOpacity(opacite / 2);
    Peintre p(peintre, place, affichage, face);
    const bool arabe = affichage.Mode_Arabe(), rattrapages = affichage.vue.Mode_Rattrapage;

    p.Face();
    const StyleSeance& style = affichage.style;
    p.Trait(d.trait, cellule.Dido ? style.ImageTHDido : style.ImageTH, false);
    p.Trait(d.second_trait, cellule.Dido ? style.ImageTHDido : style.ImageTH, false);
    p.Trait(d.trait_debout, cellule.Dido ? style.ImageTVDido : style.ImageTV, true);
    if (etat.focus)
        p.Focus();
    if (rattrapages && cellule.RattrapageL)
        p.Lettre(Lettre_Rattrapage(cellule, affichage.langue));
    else if (!rattrapages && cellule.Reserve)
        p.Lettre("O");

    p.Etiquette(d.semaine_a, arabe ? "أ" : "A", qRgb(0x40, 0x40, 0x40));
    p.Etiquette(d.semaine_b, arabe ? "ب" : "B", qRgb(0, 0, 0));
    const StyleSeance::Encre_De encre = etat.selectionnee && !rattrapages ? StyleSeance::Ecran_Choisie : StyleSeance::Ecran;
    p.Lignes(d, cellule.RattrapageL ? StyleSeance::Ecran_Rattrapage : encre);
    if (cellule.Presence)
        p.Plaque(d.debut, 1.5, fond_presence, true);
    else
        p.Heure(d.debut, StyleSeance::Debut, 1.5);
    p.Heure(d.duree, StyleSeance::Duree, 1.5, QFont::DemiBold);
    if (cellule.Absence_Globale)
        p.Plaque(d.fin, 2, fond_absence, false);
    else
        p.Heure(d.fin, StyleSeance::Fin, 2);
    const auto peindre_type = [&](const QRectF& ou, int type, const QRectF& commune = {}) {
        p.Type(ou, affichage.types[type].couleur, affichage.types[type].nom, commune);
    };
    const TypeSeance& debut = affichage.types[cellule.seine.Numero_Type_Debut()];
    p.Type(d.type_debut, debut.couleur2, debut.nom);
    // The square of a common session stands beside the last type, which is week B's where there are two.
    const int type_b = cellule.seine.Numero_Type_B();
    peindre_type(d.type_b, type_b ? type_b : cellule.XType, d.commune);
    peindre_type(d.type, cellule.XType, d.type_b.isNull() ? d.commune : QRectF());
    p.Commune(d.commune);
    const QPoint coin = Pixels(place).topLeft();
    if (etat.icone != Icone::Absence)
        Peindre_Marque(peintre, place_marque.translated(coin), etat.icone);
    else
        for (const QRectF& absence : d.absences)
            Peindre_Marque(peintre, Pixels(p.Cadre(absence)).translated(coin), etat.icone);
    peintre.setOpacity(opacite);
}
