#include "data/modeles/fabrique/Aspect.h"
#include "data/modeles/fabrique/Fabrique.h"

#include <QRegularExpression>
#include <QSet>

using Odf::Element;

namespace
{
// The paragraphs and tables of a word-processor document.
class Lettre
{
public:
    explicit Lettre(bool arabe) : sens(arabe ? "rl-tb" : "lr-tb"), arabe(arabe) {}

    void Executer(const Ordre& ordre)
    {
        if (ordre[0] == "rang")
            return Ajouter_Rang(ordre);
        Fermer_Tableau();
        if (ordre[0] == "document")
            Ouvrir_Document(ordre);
        else if (ordre[0] == "tableau")
            Ouvrir_Tableau(ordre);
        else if (ordre[0] == "texte")
            Ajouter_Texte(ordre);
        else if (ordre[0] == "saut")
            saut = true;
        else
            throw Erreur("unknown order: " + ordre[0]);
    }

    QByteArray Fichier()
    {
        Fermer_Tableau();
        return styles.Fichier("text", corps);
    }

private:
    // Bookmarks that enclose nothing come out in the wrong order when they touch, so each holds a blank at least: one without
    // width, because office suites from 25.2 on take a space at the end of a cell away, and the bookmark with it.
    QString Signet(const QString& contenu)
    {
        if (contenu == "logo")
            return Odf::Image(
                {{"draw:name", "Logo"}, {"text:anchor-type", "as-char"}, {"svg:width", Odf::Mm(34)}, {"svg:height", Odf::Mm(20)}},
                "<rect width='24' height='24' fill='#E8ECF2'/>");
        const QString nom = contenu.section('=', 0, 0), attente = contenu.section('=', 1);
        if (signets.contains(nom))
            throw Erreur("this bookmark stands twice: " + nom);
        signets << nom;
        return Element("text:bookmark-start", {{"text:name", nom}}) + Odf::Texte(attente.isEmpty() ? "\u200B" : attente)
            + Element("text:bookmark-end", {{"text:name", nom}});
    }

    QString Contenu(const QString& texte)
    {
        static const QRegularExpression crochets(R"([\[\]])");
        QString contenu;
        const QStringList parties = texte.split(crochets);
        for (qsizetype i = 0; i < parties.size(); ++i)
            contenu += i % 2 ? Signet(parties[i]) : Odf::Texte(parties[i]);
        return contenu;
    }

    void Ouvrir_Document(const Ordre& ordre)
    {
        std::optional<QString> pied;
        for (size_t i = 1; i < ordre.mots.size(); ++i)
            if (ordre.mots[i].cite)
                pied = Contenu(ordre[i]) + Odf::Texte("   ");
        styles.Papier(ordre.Dit("paysage"), {{"style:writing-mode", sens}}, pied);
    }

    QString Paragraphe(Aspect aspect, const QString& texte)
    {
        aspect.paragraphe["style:writing-mode"] = sens;
        // The office reads "start" as the left side.
        if (const QString cote = aspect.paragraphe.value("fo:text-align", "start"); arabe && cote != "center")
            aspect.paragraphe["fo:text-align"] = cote == "start" ? "end" : "start";
        const QString style = styles.Nommer(
            "paragraph", Element("style:paragraph-properties", aspect.paragraphe) + Element("style:text-properties", aspect.lettres));
        return Element("text:p", {{"text:style-name", style}}, Contenu(texte));
    }

    void Ajouter_Texte(const Ordre& ordre)
    {
        Aspect aspect;
        aspect.paragraphe = {{"fo:margin-top", Odf::Mm(1)}, {"fo:margin-bottom", Odf::Mm(1)}};
        if (std::exchange(saut, false))
            aspect.paragraphe["fo:break-before"] = "page";
        QString texte;
        for (size_t i = 1; i < ordre.mots.size(); ++i) {
            if (ordre.mots[i].cite)
                texte += ordre[i];
            else
                aspect.Prendre(ordre[i]);
        }
        corps += Paragraphe(aspect, texte) + '\n';
    }

    void Ouvrir_Tableau(const Ordre& ordre)
    {
        lie = ordre.Dit("lier");
        const size_t premiere = lie ? 2 : 1;
        colonnes = int(ordre.mots.size() - premiere);
        largeur = 0;
        for (size_t i = premiere; i < ordre.mots.size(); ++i) {
            largeur += ordre.Nombre(i);
            const QString colonne = Element("style:table-column-properties", {{"style:column-width", Odf::Mm(ordre.Nombre(i))}});
            tableau += Element("table:table-column", {{"table:style-name", styles.Nommer("table-column", colonne)}});
        }
    }

    void Ajouter_Rang(const Ordre& ordre)
    {
        Aspect aspect;
        aspect.cellule = {{"fo:padding", Odf::Mm(0.6)}, {"style:vertical-align", "middle"}};
        QString rang;
        int etendue = 1, prises = 0;
        for (size_t i = 1; i < ordre.mots.size(); ++i) {
            if (ordre.mots[i].cite) {
                const QString style = styles.Nommer("table-cell", Element("style:table-cell-properties", aspect.cellule));
                rang += Element("table:table-cell",
                    {{"table:style-name", style}, {"table:number-columns-spanned", QString::number(etendue)}},
                    Paragraphe(aspect, ordre[i]));
                rang += QStringLiteral("<table:covered-table-cell/>").repeated(etendue - 1);
                prises += std::exchange(etendue, 1);
            } else if (ordre[i].startsWith("sur=")) {
                etendue = std::max(1, ordre[i].mid(4).toInt());
            } else if (ordre[i] != "repeter") {
                aspect.Prendre(ordre[i]);
            }
        }
        if (prises != colonnes)
            throw Erreur(QStringLiteral("%1 cells in a table of %2 columns").arg(prises).arg(colonnes));
        rang = Element("table:table-row", {}, rang);
        tableau += (ordre.Dit("repeter") ? Element("table:table-header-rows", {}, rang) : rang) + '\n';
        tableau.remove("</table:table-header-rows>\n<table:table-header-rows>");   // the rows at its top are one group
    }

    void Fermer_Tableau()
    {
        if (std::exchange(colonnes, 0) == 0)
            return;
        const QString proprietes = Element("style:table-properties",
            {{"style:width", Odf::Mm(largeur)}, {"table:align", "center"}, {"table:border-model", "collapsing"},
                {"style:writing-mode", sens}, {"fo:keep-with-next", lie ? "always" : "auto"}});
        corps += Element("table:table", {{"table:style-name", styles.Nommer("table", proprietes)}}, std::exchange(tableau, {}));
    }

    QString sens;
    bool arabe, saut = false;
    Odf::Styles styles;
    QSet<QString> signets;
    QString corps;

    // Of the table that is open
    QString tableau;
    int colonnes = 0;
    double largeur = 0;
    bool lie = false;   // stays on the page of what follows
};
}

QByteArray Ecrire_Document(const std::vector<Ordre>& ordres, bool arabe)
{
    Lettre lettre(arabe);
    Suivre(ordres, [&](const Ordre& ordre) { lettre.Executer(ordre); });
    return lettre.Fichier();
}
