#pragma once

#include <QMap>
#include <QRect>
#include <QStringList>

#include <optional>

// The look of a cell or a paragraph, as attributes of the OpenDocument format.
struct Aspect
{
    using Attributs = QMap<QString, QString>;

    Attributs cellule, paragraphe, lettres;
    int decimales = -1;

    // One look of README.md. Lines around a range depend on where in it, `zone`, this cell stands. An unknown word is an Erreur.
    void Prendre(const QString& mot, const QRect& zone = {0, 0, 1, 1}, const QPoint& place = {});
};

// What workbooks and documents have in common in that format, written as one XML file.
namespace Odf
{
QString Element(const QString& nom, const Aspect::Attributs& attributs, const QString& contenu = {});
QString Mm(double longueur);
QString Texte(const QString& texte);   // blanks that follow one another are kept
QString Image(const Aspect::Attributs& cadre, const QString& svg);

// Gives each different style a name, and writes it once.
class Styles
{
public:
    QString Nommer(const QString& famille, const QString& proprietes, Aspect::Attributs attributs = {});
    // The name of an A4 page. `pied` stands before the page's number at its foot; without one there is none.
    QString Papier(bool paysage, Aspect::Attributs options, const std::optional<QString>& pied = {}, double bord = 10);
    // How a cell writes numbers: with so many decimals, or as many as there are for -1. A French page has the comma in every office.
    QString Nombres(int decimales, bool francais);
    // `genre`: "spreadsheet" or "text".
    QByteArray Fichier(const QString& genre, const QString& corps) const;

private:
    QMap<QString, QString> noms;
    QString automatiques, pages;
};
}
