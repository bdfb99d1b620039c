#include "data/modeles/fabrique/Aspect.h"

#include "platform/Erreur.h"

#include <QBuffer>
#include <QPainter>
#include <QRegularExpression>
#include <QSvgRenderer>

namespace
{
// A look that sets one attribute; % stands for what follows its "=".
struct Simple
{
    const char* mot;
    Aspect::Attributs Aspect::*partie;
    const char *attribut, *valeur;
};
// clang-format off
constexpr Simple simples[] = {
    {"gras",     &Aspect::lettres,    "fo:font-weight",            "bold"},
    {"gras",     &Aspect::lettres,    "style:font-weight-complex", "bold"},
    {"maigre",   &Aspect::lettres,    "fo:font-weight",            "normal"},
    {"maigre",   &Aspect::lettres,    "style:font-weight-complex", "normal"},
    {"italique", &Aspect::lettres,    "fo:font-style",             "italic"},
    {"taille",   &Aspect::lettres,    "fo:font-size",              "%pt"},
    {"taille",   &Aspect::lettres,    "style:font-size-complex",   "%pt"},
    {"couleur",  &Aspect::lettres,    "fo:color",                  "#%"},
    {"debut",    &Aspect::paragraphe, "fo:text-align",             "start"},
    {"centre",   &Aspect::paragraphe, "fo:text-align",             "center"},
    {"bout",     &Aspect::paragraphe, "fo:text-align",             "end"},
    {"retrait",  &Aspect::paragraphe, "fo:margin-left",            "%mm"},
    {"lier",     &Aspect::paragraphe, "fo:keep-with-next",         "always"},
    {"fond",     &Aspect::cellule,    "fo:background-color",       "#%"},
    {"dessus",   &Aspect::cellule,    "style:vertical-align",      "top"},
    {"milieu",   &Aspect::cellule,    "style:vertical-align",      "middle"},
    {"dessous",  &Aspect::cellule,    "style:vertical-align",      "bottom"},
    {"plier",    &Aspect::cellule,    "fo:wrap-option",            "wrap"},
    {"serrer",   &Aspect::cellule,    "fo:wrap-option",            "no-wrap"},
    {"serrer",   &Aspect::cellule,    "style:shrink-to-fit",       "true"},
    {"plier",    &Aspect::cellule,    "style:shrink-to-fit",       "false"},
    {"angle",    &Aspect::cellule,    "style:rotation-angle",      "%"},
};
// clang-format on

constexpr char espaces[] = R"(
  xmlns:office="urn:oasis:names:tc:opendocument:xmlns:office:1.0" xmlns:style="urn:oasis:names:tc:opendocument:xmlns:style:1.0"
  xmlns:text="urn:oasis:names:tc:opendocument:xmlns:text:1.0" xmlns:table="urn:oasis:names:tc:opendocument:xmlns:table:1.0"
  xmlns:draw="urn:oasis:names:tc:opendocument:xmlns:drawing:1.0" xmlns:fo="urn:oasis:names:tc:opendocument:xmlns:xsl-fo-compatible:1.0"
  xmlns:svg="urn:oasis:names:tc:opendocument:xmlns:svg-compatible:1.0" xmlns:of="urn:oasis:names:tc:opendocument:xmlns:of:1.2"
  xmlns:number="urn:oasis:names:tc:opendocument:xmlns:datastyle:1.0")";

constexpr char lettres_usuelles[] = R"(<style:text-properties fo:font-family="Inter" style:font-family-generic="swiss" fo:font-size="9pt"
  style:font-family-complex="'Noto Sans Arabic UI'" style:font-size-complex="9pt" fo:color="#101822" fo:language="fr" fo:country="FR"/>)";
}

void Aspect::Prendre(const QString& mot, const QRect& zone, const QPoint& place)
{
    const QString nom = mot.section('=', 0, 0), valeur = mot.section('=', 1);
    bool connu = nom == "decimales";
    if (connu)
        decimales = valeur.toInt();
    for (const Simple& simple : simples) {
        if (nom != simple.mot)
            continue;
        (this->*simple.partie)[simple.attribut] = QString(simple.valeur).replace('%', valeur);
        connu = true;
    }
    const std::tuple<const char*, const char*, bool> cotes[] = {
        {"haut", "fo:border-top", place.y() == zone.top()},
        {"bas", "fo:border-bottom", place.y() == zone.bottom()},
        {"avant", "fo:border-left", place.x() == zone.left()},
        {"apres", "fo:border-right", place.x() == zone.right()},
    };
    for (const auto& [cote, attribut, au_bord] : cotes) {
        if (nom != cote && nom != "cadre" && nom != "grille")
            continue;
        if (au_bord || nom == "grille")
            cellule[attribut] = (valeur.contains('/') ? valeur.section('/', 1) : "0.75") + "pt solid #" + valeur.section('/', 0, 0);
        connu = true;
    }
    if (!connu)
        throw Erreur("unknown look: " + mot);
}

QString Odf::Element(const QString& nom, const Aspect::Attributs& attributs, const QString& contenu)
{
    QString xml = '<' + nom;
    for (const auto& [attribut, valeur] : attributs.asKeyValueRange())
        xml += ' ' + attribut + "=\"" + valeur.toHtmlEscaped() + '"';
    return contenu.isEmpty() ? xml + "/>" : xml + '>' + contenu + "</" + nom + '>';
}

QString Odf::Mm(double longueur)
{
    return QString::number(longueur, 'f', 2) + "mm";
}

QString Odf::Texte(const QString& texte)
{
    static const QRegularExpression blanc("(?<=^| ) ");
    return texte.toHtmlEscaped().replace(blanc, "<text:s/>");
}

QString Odf::Image(const Aspect::Attributs& cadre, const QString& svg)
{
    QSvgRenderer dessin(("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'>" + svg + "</svg>").toUtf8());
    if (!dessin.isValid())
        throw Erreur("not a drawing: " + svg);
    QImage image(96, 96, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter peintre(&image);
    dessin.render(&peintre);
    peintre.end();
    QBuffer png;
    image.save(&png, "png");
    return Element(
        "draw:frame", cadre, Element("draw:image", {}, Element("office:binary-data", {}, QString::fromLatin1(png.data().toBase64()))));
}

QString Odf::Styles::Nommer(const QString& famille, const QString& proprietes, Aspect::Attributs attributs)
{
    attributs["style:family"] = famille;
    QString& nom = noms[Element("style", attributs, proprietes)];
    if (nom.isEmpty()) {
        nom = attributs["style:name"] = 's' + QString::number(noms.size());
        automatiques += Element("style:style", attributs, proprietes) + '\n';
    }
    return nom;
}

QString Odf::Styles::Papier(bool paysage, Aspect::Attributs options, const std::optional<QString>& avant, double bord)
{
    const QString nom = pages.isEmpty() ? QStringLiteral("Standard") : "Papier" + QString::number(pages.count("<style:master-page"));
    options.insert({{"fo:page-width", Mm(paysage ? 297 : 210)}, {"fo:page-height", Mm(paysage ? 210 : 297)},
        {"style:print-orientation", paysage ? "landscape" : "portrait"}});
    for (const char* marge : {"fo:margin-top", "fo:margin-bottom", "fo:margin-left", "fo:margin-right"})
        options[marge] = Mm(bord);
    QString pied = Element("style:footer", {{"style:display", "false"}}), hauteur_pied;
    if (avant) {
        const QString lettres = Nommer("text", Element("style:text-properties", {{"fo:color", "#606060"}, {"fo:font-size", "8pt"}}));
        const QString numero = *avant + "<text:page-number>1</text:page-number> / <text:page-count>1</text:page-count>";
        const QString milieu = Nommer("paragraph", Element("style:paragraph-properties", {{"fo:text-align", "center"}}));
        pied = Element("style:footer", {},
            Element("text:p", {{"text:style-name", milieu}}, Element("text:span", {{"text:style-name", lettres}}, numero)));
        hauteur_pied = Element("style:footer-style", {}, Element("style:header-footer-properties", {{"fo:min-height", Mm(6)}}));
    }
    automatiques += Element("style:page-layout", {{"style:name", nom}}, Element("style:page-layout-properties", options) + hauteur_pied);
    pages += Element("style:master-page", {{"style:name", nom}, {"style:page-layout-name", nom}},
        Element("style:header", {{"style:display", "false"}}) + pied);
    return nom;
}

QString Odf::Styles::Nombres(int decimales, bool francais)
{
    const QString chiffres = QString::number(decimales), nom = decimales < 0 ? "nombre" : "decimales" + chiffres;
    Aspect::Attributs nombre{{"number:min-integer-digits", "1"}}, style_nombre{{"style:name", nom}};
    if (decimales >= 0)
        nombre.insert({{"number:decimal-places", chiffres}, {"number:min-decimal-places", chiffres}});
    if (francais)
        style_nombre.insert({{"number:language", "fr"}, {"number:country", "FR"}});
    const QString style = Element("number:number-style", style_nombre, Element("number:number", nombre));
    if (!automatiques.contains(style))
        automatiques += style;
    return nom;
}

QByteArray Odf::Styles::Fichier(const QString& genre, const QString& corps) const
{
    const QString usuel = genre == "text"
        ? Element("style:default-style", {{"style:family", "paragraph"}}, lettres_usuelles)
        : Element("style:style", {{"style:name", "Default"}, {"style:family", "table-cell"}},
            Element("style:table-cell-properties", {{"style:vertical-align", "middle"}}) + lettres_usuelles);
    return (QStringLiteral("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<office:document") + espaces
        + " office:version=\"1.3\" office:mimetype=\"application/vnd.oasis.opendocument." + genre + "\">\n"
        + Element("office:styles", {}, usuel) + Element("office:automatic-styles", {}, automatiques)
        + Element("office:master-styles", {}, pages) + Element("office:body", {}, Element("office:" + genre, {}, corps))
        + "</office:document>\n")
        .toUtf8();
}
