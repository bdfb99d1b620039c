#include "data/modeles/fabrique/Aspect.h"
#include "data/modeles/fabrique/Fabrique.h"
#include "platform/Cellules.h"

#include <QRegularExpression>

#include <map>

using Odf::Element;

namespace
{
// "B3", "A1:K20", "A:C" or "1:4": columns along x and rows along y, from 1.
QRect Lire_Zone(const QString& nom)
{
    static const QRegularExpression forme(R"(^([A-Z]{0,2})(\d{0,4})$)");
    const auto coin = [&](const QString& cellule) {
        const QRegularExpressionMatch lu = forme.match(cellule);
        if (cellule.isEmpty() || !lu.hasMatch())
            throw Erreur("neither an order nor cells: " + nom);
        int colonne = 0;
        for (const QChar lettre : lu.captured(1))
            colonne = colonne * 26 + lettre.unicode() - 'A' + 1;
        return QPoint(std::max(1, colonne), std::max(1, lu.captured(2).toInt()));
    };
    const QRect zone(coin(nom.section(':', 0, 0)), coin(nom.section(':', -1)));
    if (zone.isEmpty())
        throw Erreur("cells in the wrong order: " + nom);
    return zone;
}

// "=SUM(A1:A3)" is stored as "of:=SUM([.A1:.A3])".
QString Formule(const QString& texte)
{
    static const QRegularExpression plage(R"((\$?\b[A-Z]{1,2}\$?\d+):(\$?[A-Z]{1,2}\$?\d+))"),
        cellule(R"((?<![.$\w])(\$?[A-Z]{1,2}\$?\d+)\b)");
    QStringList parties = texte.split('"');
    for (qsizetype i = 0; i < parties.size(); i += 2)
        parties[i].replace(plage, R"([.\1:.\2])").replace(cellule, R"([.\1])");
    return "of:" + parties.join('"');
}

class Feuille
{
public:
    Feuille(const Ordre& tete, bool arabe)
        : nom(tete[1]), paysage(tete.Dit("paysage")), une_page(tete.Dit("une_page")), numerotee(tete.Dit("numerotee")),
          pleine(tete.Dit("pleine")), arabe(arabe)
    {
    }

    void Executer(const Ordre& ordre)
    {
        if (ordre[0] == "colonnes" || ordre[0] == "lignes") {
            const QRect zone = Lire_Zone(ordre[1]);
            const bool colonnes = ordre[0] == "colonnes";
            for (int i = colonnes ? zone.left() : zone.top(); i <= (colonnes ? zone.right() : zone.bottom()); ++i)
                (colonnes ? largeurs : hauteurs)[i] = ordre.Nombre(2);
            tout |= zone;
        } else if (ordre[0] == "imprimer") {
            imprimee = Lire_Zone(ordre[1]);
        } else if (ordre[0] == "repeter") {
            tout |= repetee = Lire_Zone(ordre[1]);
        } else if (ordre[0] == "nom") {
            noms += Element("table:named-range",
                {{"table:name", ordre[1]}, {"table:base-cell-address", Absolue(QPoint(1, 1))},
                    {"table:cell-range-address", Absolue(Lire_Zone(ordre[2]))}});
        } else if (ordre[0] == "image") {
            const QString cote = Odf::Mm(ordre.Nombre(3));
            A(Lire_Zone(ordre[2]).topLeft()).images += Odf::Image(
                {{"draw:name", ordre[1]}, {"svg:width", cote}, {"svg:height", cote}, {"svg:x", "0mm"}, {"svg:y", "0mm"}}, ordre[4]);
        } else {
            Remplir(Lire_Zone(ordre[0]), ordre);
        }
    }

    QString Xml(Odf::Styles& styles)
    {
        QString contenu;
        for (int x = 1; x <= tout.right(); ++x) {
            const QString largeur = Odf::Mm(largeurs.value(x, 20));
            contenu += Element("table:table-column",
                {{"table:style-name",
                    styles.Nommer("table-column", Element("style:table-column-properties", {{"style:column-width", largeur}}))}});
        }
        for (int y = 1; y <= tout.bottom(); ++y) {
            contenu += y == repetee.top() ? "<table:table-header-rows>" : "";
            contenu += Ligne(y, styles) + '\n';
            contenu += y == repetee.bottom() ? "</table:table-header-rows>" : "";
        }
        const QString papier = styles.Papier(paysage,
            {{"style:scale-to-X", "1"}, {"style:scale-to-Y", une_page ? "1" : "0"}, {"style:table-centering", "horizontal"}},
            numerotee ? std::optional(QString()) : std::nullopt, pleine ? 5 : 10);
        const QString sens
            = Element("style:table-properties", {{"table:display", "true"}, {"style:writing-mode", arabe ? "rl-tb" : "lr-tb"}});
        Aspect::Attributs attributs{
            {"table:name", nom}, {"table:style-name", styles.Nommer("table", sens, {{"style:master-page-name", papier}})}};
        if (!imprimee.isNull())
            attributs["table:print-ranges"] = Absolue(imprimee);
        return Element("table:table", attributs, contenu);
    }

    QString noms;

private:
    struct Case
    {
        Aspect aspect;
        Ordre::Mot contenu;
        QString images;
        QSize etendue{1, 1};
        bool couverte = false;
    };

    Case& A(const QPoint& place)
    {
        tout |= QRect(place, place);
        return cases[{place.y(), place.x()}];
    }

    QString Absolue(const QPoint& place) const
    {
        return "$'" + nom + "'.$" + Cellules::Lettre_Colonne(place.x() - 1) + '$' + QString::number(place.y());
    }
    QString Absolue(const QRect& zone) const
    {
        return zone.size() == QSize(1, 1) ? Absolue(zone.topLeft()) : Absolue(zone.topLeft()) + ':' + Absolue(zone.bottomRight());
    }

    void Remplir(QRect zone, const Ordre& ordre)
    {
        const auto est_contenu = [](const Ordre::Mot& mot) { return mot.cite || mot.texte.front().isDigit(); };
        const bool jointes = ordre.Dit("joindre"), par_ligne = ordre.Dit("joindre_lignes");
        const int pas = jointes || par_ligne ? zone.width() : 1;
        int x = zone.left();
        for (size_t i = 1; i < ordre.mots.size(); ++i) {
            if (!est_contenu(ordre.mots[i]))
                continue;
            A({x, zone.top()}).contenu = ordre.mots[i];
            x += pas;
        }
        zone.setRight(std::max(zone.right(), x - 1));
        for (int ligne = zone.top(); ligne <= zone.bottom(); ++ligne) {
            for (int colonne = zone.left(); colonne <= zone.right(); ++colonne) {
                Case& cellule = A({colonne, ligne});
                for (size_t i = 1; i < ordre.mots.size(); ++i)
                    if (!est_contenu(ordre.mots[i]) && !ordre[i].startsWith("joindre"))
                        cellule.aspect.Prendre(ordre[i], zone, {colonne, ligne});
                if (!jointes && !par_ligne)
                    continue;
                cellule.couverte = (colonne - zone.left()) % pas != 0 || (jointes && ligne != zone.top());
                cellule.etendue = cellule.couverte ? QSize(1, 1) : QSize(pas, jointes ? zone.height() : 1);
            }
        }
    }

    QString Ligne(int y, Odf::Styles& styles)
    {
        Aspect::Attributs hauteur{{"style:use-optimal-row-height", "true"}};
        if (hauteurs.contains(y))
            hauteur = {{"style:use-optimal-row-height", "false"}, {"style:row-height", Odf::Mm(hauteurs[y])}};
        QString contenu;
        for (int x = 1; x <= tout.right(); ++x)
            contenu += cases.contains({y, x}) ? Cellule({x, y}, styles) : "<table:table-cell/>";
        return Element(
            "table:table-row", {{"table:style-name", styles.Nommer("table-row", Element("style:table-row-properties", hauteur))}}, contenu);
    }

    QString Style(Aspect aspect, const Aspect& derniere, Odf::Styles& styles) const
    {
        for (const char* bord : {"fo:border-right", "fo:border-bottom"})   // joined cells show the edges of the first one alone
            if (derniere.cellule.contains(bord))
                aspect.cellule[bord] = derniere.cellule[bord];
        // A sheet that runs from the right turns its edges round, but not the alignment of its texts.
        if (const QString cote = aspect.paragraphe.value("fo:text-align"); arabe && (cote == "start" || cote == "end"))
            aspect.paragraphe["fo:text-align"] = cote == "start" ? "end" : "start";
        if (!aspect.paragraphe.isEmpty())
            aspect.cellule["style:text-align-source"] = "fix";
        if (arabe)
            aspect.paragraphe["style:writing-mode"] = "rl-tb";
        const Aspect::Attributs attributs{
            {"style:parent-style-name", "Default"}, {"style:data-style-name", styles.Nombres(aspect.decimales, !arabe)}};
        return styles.Nommer("table-cell",
            Element("style:table-cell-properties", aspect.cellule) + Element("style:paragraph-properties", aspect.paragraphe)
                + Element("style:text-properties", aspect.lettres),
            attributs);
    }

    QString Cellule(const QPoint& place, Odf::Styles& styles)
    {
        const Case& cellule = A(place);
        const QRect zone(place, cellule.etendue);
        Aspect::Attributs attributs{{"table:style-name", Style(cellule.aspect, A(zone.bottomRight()).aspect, styles)}};
        if (cellule.couverte)
            return Element("table:covered-table-cell", attributs);
        if (zone.size() != QSize(1, 1))
            attributs.insert({{"table:number-columns-spanned", QString::number(zone.width())},
                {"table:number-rows-spanned", QString::number(zone.height())}});
        const auto& [texte, cite] = cellule.contenu;
        QString contenu = cellule.images;
        if (texte.startsWith('=')) {
            attributs["table:formula"] = Formule(texte);
        } else if (!texte.isEmpty() && !cite) {
            attributs.insert({{"office:value-type", "float"}, {"office:value", texte}});
        } else if (!texte.isEmpty()) {
            attributs["office:value-type"] = "string";
            contenu += Element("text:p", {}, Odf::Texte(texte));
        }
        return Element("table:table-cell", attributs, contenu);
    }

    QString nom;
    bool paysage, une_page, numerotee, pleine, arabe;
    std::map<std::pair<int, int>, Case> cases;   // by row and column
    QMap<int, double> largeurs, hauteurs;
    QRect tout{1, 1, 1, 1}, imprimee, repetee;
};
}

QByteArray Ecrire_Classeur(const std::vector<Ordre>& ordres, bool arabe)
{
    std::vector<Feuille> feuilles;
    Suivre(ordres, [&](const Ordre& ordre) {
        if (ordre[0] == "feuille")
            feuilles.emplace_back(ordre, arabe);
        else if (feuilles.empty())
            throw Erreur("a source begins with \"feuille\" or \"document\"");
        else
            feuilles.back().Executer(ordre);
    });
    Odf::Styles styles;
    QString corps, noms;
    for (Feuille& feuille : feuilles) {
        corps += feuille.Xml(styles);
        noms += feuille.noms;
    }
    return styles.Fichier("spreadsheet", corps + Element("table:named-expressions", {}, noms));
}
