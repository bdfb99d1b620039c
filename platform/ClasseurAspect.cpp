// The look of a workbook's cells, and its pictures.

#include "platform/Abreviation.h"
#include "platform/ClasseurEtat.h"

#include <com/sun/star/awt/FontSlant.hpp>
#include <com/sun/star/awt/FontWeight.hpp>
#include <com/sun/star/beans/XMultiPropertySet.hpp>
#include <com/sun/star/container/XNamed.hpp>
#include <com/sun/star/drawing/XDrawPagesSupplier.hpp>
#include <com/sun/star/lang/XMultiServiceFactory.hpp>
#include <com/sun/star/sheet/XCellRangeMovement.hpp>
#include <com/sun/star/sheet/XHeaderFooterContent.hpp>
#include <com/sun/star/sheet/XPrintAreas.hpp>
#include <com/sun/star/sheet/XSheetPageBreak.hpp>
#include <com/sun/star/sheet/XUsedAreaCursor.hpp>
#include <com/sun/star/style/XStyleFamiliesSupplier.hpp>
#include <com/sun/star/table/CellHoriJustify.hpp>
#include <com/sun/star/table/TableBorder2.hpp>
#include <com/sun/star/table/XColumnRowRange.hpp>
#include <com/sun/star/text/XTextRange.hpp>
#include <com/sun/star/util/XMergeable.hpp>

#include <cmath>
#include <map>
#include <span>

using namespace css;
using uno::Any, uno::Reference, uno::Sequence, uno::UNO_QUERY_THROW;

namespace
{
constexpr double centiemes = 2540.0 / 72;   // of a millimetre, in a point

// Properties that are set in one call; the office wants them in the order of their names.
using Proprietes = std::map<rtl::OUString, Any>;

void Fixer(const Reference<uno::XInterface>& objet, const Proprietes& proprietes)
{
    std::vector<rtl::OUString> noms;
    std::vector<Any> valeurs;
    for (const auto& [nom, valeur] : proprietes) {
        noms.push_back(nom);
        valeurs.push_back(valeur);
    }
    const auto nombre = sal_Int32(noms.size());
    Reference<beans::XMultiPropertySet>(objet, UNO_QUERY_THROW)->setPropertyValues({noms.data(), nombre}, {valeurs.data(), nombre});
}

void Prendre(Proprietes& proprietes, const Reference<uno::XInterface>& objet, const std::vector<rtl::OUString>& noms)
{
    const Sequence<Any> valeurs
        = Reference<beans::XMultiPropertySet>(objet, UNO_QUERY_THROW)->getPropertyValues({noms.data(), sal_Int32(noms.size())});
    for (size_t i = 0; i < noms.size(); ++i)
        proprietes[noms[i]] = valeurs[sal_Int32(i)];
}

// Arabic letters have a weight, a slant and a size of their own.
Proprietes De_Police(const Classeur::Police& police)
{
    Proprietes proprietes;
    if (police.couleur)
        proprietes["CharColor"] <<= sal_Int32(*police.couleur & 0xffffff);
    if (police.gras)
        proprietes["CharWeight"] = proprietes["CharWeightComplex"] = Any(awt::FontWeight::BOLD);
    if (police.italique)
        proprietes["CharPosture"] = proprietes["CharPostureComplex"] = Any(awt::FontSlant_ITALIC);
    return proprietes;
}

// The lines of a text, none when a word is too long for them. Letters are reckoned by their number, on the wide side: whoever opens the
// file may not have our fonts.
QStringList Couper(const QString& texte, double points, double largeur)
{
    constexpr double chasse = 0.58, marges = 2.5;
    const auto par_ligne = qsizetype((largeur - marges) / (points * chasse));
    QStringList lignes;
    for (const QString& mot : texte.split(' ', Qt::SkipEmptyParts)) {
        if (mot.size() > par_ligne)
            return {};
        if (lignes.isEmpty() || lignes.back().size() + 1 + mot.size() > par_ligne)
            lignes << mot;
        else
            lignes.back() += ' ' + mot;
    }
    return lignes;
}

// In points; none when a word is too long for the lines.
std::optional<double> Hauteur(const QString& texte, double points, double largeur)
{
    const bool arabe = std::ranges::any_of(texte, [](QChar lettre) { return lettre.direction() == QChar::DirAL; });
    const QStringList lignes = Couper(texte, points, largeur);
    const double interligne = arabe && lignes.size() > 1 ? 1.35 : 1.2;
    if (lignes.isEmpty() && !texte.trimmed().isEmpty())
        return std::nullopt;
    return double(lignes.size()) * points * interligne;
}

bool Tient(const QString& texte, double points, const QSizeF& place)
{
    const std::optional<double> hauteur = Hauteur(texte, points, place.width());
    return hauteur && *hauteur <= place.height();
}

// Raises the lowest until all together come to `somme`, none above its own limit.
void Elever(std::span<double> hauteurs, double somme, std::span<const double> limites)
{
    const auto elevee
        = [&](size_t n, double niveau) { return std::max(hauteurs[n], limites.empty() ? niveau : std::min(niveau, limites[n])); };
    double niveau = 0;
    for (double pas = somme; pas > 0.01; pas /= 2) {
        double total = 0;
        for (size_t n = 0; n < hauteurs.size(); ++n)
            total += elevee(n, niveau + pas);
        if (total <= somme)
            niveau += pas;
    }
    for (size_t n = 0; n < hauteurs.size(); ++n)
        hauteurs[n] = elevee(n, niveau);
}

Reference<drawing::XDrawPage> Dessins(const Reference<lang::XComponent>& document, int feuille)
{
    return {Reference<drawing::XDrawPagesSupplier>(document, UNO_QUERY_THROW)->getDrawPages()->getByIndex(feuille), UNO_QUERY_THROW};
}
}

void Classeur::Partager_Hauteur(int premiere, int derniere, double hauteur, const std::vector<std::pair<QString, QString>>& textes)
{
    Bureautique::Appeler([&] {
        const Reference<table::XTableRows> rangees
            = Reference<table::XColumnRowRange>(etat->feuille->getCellRangeByPosition(0, premiere - 1, 0, derniere - 1), UNO_QUERY_THROW)
                  ->getRows();
        std::vector<double> anciennes, hauteurs;
        for (sal_Int32 n = 0; n < rangees->getCount(); ++n) {
            anciennes.push_back(
                Bureautique::Lire(rangees->getByIndex(n).get<Reference<uno::XInterface>>(), "Height").get<sal_Int32>() / centiemes);
            hauteurs.push_back(std::min(anciennes.back(), 1.22 * plus_petite_lettre));
        }
        for (const auto& [plage, texte] : textes) {
            const Reference<table::XCellRange> zone = etat->Plage(plage);
            const double largeur = std::abs(Bureautique::Lire(zone, "Size").get<awt::Size>().Width) / centiemes;
            const table::CellRangeAddress adresse = Etat::Adresse(zone);
            const int debut = std::max(0, adresse.StartRow + 1 - premiere), fin = std::min(derniere, adresse.EndRow + 1) - premiere;
            if (const std::optional<double> voulue = Hauteur(Abreger(texte, lettres_au_moins), plus_petite_lettre, largeur);
                voulue && debut <= fin)
                Elever(std::span(hauteurs).subspan(size_t(debut), size_t(fin - debut + 1)), *voulue + 0.1, {});
        }
        Elever(hauteurs, hauteur, anciennes);
        for (size_t n = 0; n < hauteurs.size(); ++n)
            if (hauteurs[n] != anciennes[n])
                Bureautique::Fixer(
                    rangees->getByIndex(sal_Int32(n)).get<Reference<uno::XInterface>>(), "Height", sal_Int32(hauteurs[n] * centiemes));
    });
}

void Classeur::Ecrire_Dans(const QString& plage, const QString& texte, const Police& police)
{
    Bureautique::Appeler([&] {
        const Reference<table::XCellRange> zone = etat->Plage(plage);
        const Reference<table::XCellRange> premiere = etat->Plage(plage.section(':', 0, 0));
        Proprietes proprietes = De_Police(police);
        // Joined cells show the edges of one of them alone: the first, or the last on a sheet that runs from the right.
        Prendre(proprietes, premiere, {"LeftBorder2", "TopBorder2"});
        Prendre(proprietes, etat->Plage(plage.section(':', -1)), {"BottomBorder2", "RightBorder2"});
        const auto taille = Bureautique::Lire(zone, "Size").get<awt::Size>();
        float points = Bureautique::Lire(premiere, "CharHeight").get<float>();
        QSizeF place = QSizeF(std::abs(taille.Width), taille.Height) / centiemes - QSizeF(2 * police.marge, 0);
        const QString courte = Abreger(texte, lettres_au_moins);
        if (police.marge > 0 && !Tient(courte, plus_petite_lettre, place)) {   // rather touch a mark than be too small
            place.rwidth() += 2 * police.marge;
            proprietes["HoriJustify"] <<= etat->De_Droite() ? table::CellHoriJustify_LEFT : table::CellHoriJustify_RIGHT;
        }
        while (points > plus_petite_lettre && !Tient(texte, points, place))
            points -= 0.5;
        static const QString entre = QStringLiteral(" · ");   // texts that share these cells
        QString dit = Abreger_Dans_L_Ordre(texte.split(entre), [&](const QStringList& formes) {
            return Tient(formes.join(entre), points, place);
        }).join(entre);
        // Of more lines than fit, those in the middle would be seen: the end goes, and says so.
        const bool une_ligne = place.height() < 2 * points;
        while (!une_ligne && dit.count(' ') > 3 && !Tient(dit, points, place))
            dit = dit.section(' ', 0, -2 - dit.endsWith(" …")) + " …";
        const auto lignes = [&](const QString& partie) { return Couper(partie, points, place.width()); };
        const QStringList parties = dit.split(entre);
        qsizetype separees = 0;
        for (const QString& partie : parties)
            separees += lignes(partie).size();
        if (police.marge > 0 && Tient(dit, points, place))   // or a line would run into the marks beside it
            dit = lignes(dit).join('\n');
        else if (separees == lignes(dit).size())   // a room is not torn where it can have a line of its own
            dit = parties.join('\n');
        proprietes["CharHeight"] = proprietes["CharHeightComplex"] = Any(points);
        proprietes["IsTextWrapped"] <<= !une_ligne;
        proprietes["ShrinkToFit"] <<= une_ligne;
        Fixer(zone, proprietes);
        Reference<util::XMergeable>(zone, UNO_QUERY_THROW)->merge(true);
        Reference<text::XTextRange>(premiere->getCellByPosition(0, 0), UNO_QUERY_THROW)
            ->setString(Bureautique::Texte(etat->De_Droite() ? Tenir_Points(dit) : dit));
    });
}

void Classeur::Fixer_Police(const QString& plage, const Police& police)
{
    Bureautique::Appeler([&] { Fixer(etat->Plage(plage), De_Police(police)); });
}

void Classeur::Colorer(const QString& plage, QRgb fond)
{
    Bureautique::Appeler([&] { Bureautique::Fixer(etat->Plage(plage), "CellBackColor", sal_Int32(fond & 0xffffff)); });
}

QRgb Classeur::Fond(const QString& cellule) const
{
    return Bureautique::Appeler(
        [&] { return QRgb(Bureautique::Lire(etat->Plage(cellule), "CellBackColor").get<sal_Int32>()) | 0xff000000; });
}

void Classeur::Encadrer(const QString& plage, QRgb couleur)
{
    table::BorderLine2 trait;
    trait.Color = sal_Int32(couleur & 0xffffff);
    trait.LineWidth = sal_uInt32(0.75 * centiemes);
    const table::TableBorder2 cadre(trait, true, trait, true, trait, true, trait, true, {}, true, {}, true, 0, false);
    Bureautique::Appeler([&] { Bureautique::Fixer(etat->Plage(plage), "TableBorder2", cadre); });
}

void Classeur::Masquer_Lignes(int premiere, int derniere)
{
    if (premiere > derniere)
        return;
    Bureautique::Appeler([&] {
        const Reference<table::XColumnRowRange> zone(
            etat->feuille->getCellRangeByPosition(0, premiere - 1, 0, derniere - 1), UNO_QUERY_THROW);
        Bureautique::Fixer(zone->getRows(), "IsVisible", false);
    });
}

void Classeur::Inserer_Lignes(const QString& modele, int nombre)
{
    if (nombre <= 0)
        return;
    Bureautique::Appeler([&] {
        table::CellRangeAddress ligne = Etat::Adresse(etat->Plage(modele));
        const table::CellAddress premiere{ligne.Sheet, ligne.StartColumn, ligne.StartRow};
        Reference<table::XColumnRowRange>(etat->feuille, UNO_QUERY_THROW)->getRows()->insertByIndex(ligne.StartRow, nombre);
        ligne.StartRow += nombre;
        ligne.EndRow += nombre;
        const Reference<sheet::XCellRangeMovement> feuille(etat->feuille, UNO_QUERY_THROW);
        for (int n = 0; n < nombre; ++n)   // an inserted row has no joined cells
            feuille->copyRange({premiere.Sheet, premiere.Column, premiere.Row + n}, ligne);
    });
}

Reference<uno::XInterface> Classeur::Etat::Style_Page() const
{
    const Reference<container::XNameAccess> styles(
        Reference<style::XStyleFamiliesSupplier>(document, UNO_QUERY_THROW)->getStyleFamilies()->getByName("PageStyles"), UNO_QUERY_THROW);
    return {styles->getByName(Bureautique::Lire(feuille, "PageStyle").get<rtl::OUString>()), UNO_QUERY_THROW};
}

void Classeur::Garder_Ensemble(int premiere, int derniere)
{
    Bureautique::Appeler([&] {
        const auto coupees = [&] {
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"   // no other call has the office divide a sheet into pages
            const Sequence<sheet::TablePageBreakData> coupures
                = Reference<sheet::XSheetPageBreak>(etat->feuille, UNO_QUERY_THROW)->getRowPageBreaks();
#pragma GCC diagnostic pop
            return std::ranges::any_of(coupures, [&](const auto& c) { return c.Position >= premiere && c.Position < derniere; });
        };
        const Reference<table::XColumnRowRange> ligne(
            etat->feuille->getCellRangeByPosition(0, premiere - 1, 0, premiere - 1), UNO_QUERY_THROW);
        // In a sheet that is fitted to its paper the office counts pages wrongly, and other programs leave out such a break.
        // Our templates are as wide as the paper.
        constexpr sal_Int16 presque_entiere = 98;
        const Reference<uno::XInterface> page = etat->Style_Page();
        const Any ajustee = Bureautique::Lire(page, "ScaleToPagesX");
        Bureautique::Fixer(page, "ScaleToPagesX", sal_Int16(0));
        Bureautique::Fixer(page, "PageScale", presque_entiere);
        if (coupees()) {
            Bureautique::Fixer(ligne->getRows(), "IsStartOfNewPage", true);
            if (!coupees())
                return;
            Bureautique::Fixer(ligne->getRows(), "IsStartOfNewPage", false);   // no page holds them all
        }
        Bureautique::Fixer(page, "ScaleToPagesX", ajustee);
    });
}

void Classeur::Ajuster_Largeurs()
{
    Bureautique::Appeler(
        [&] { Bureautique::Fixer(Reference<table::XColumnRowRange>(etat->feuille, UNO_QUERY_THROW)->getColumns(), "OptimalWidth", true); });
}

QStringList Classeur::Lignes_Dans(const QString& plage, const QString& texte) const
{
    return Bureautique::Appeler([&] {
        const Reference<table::XCellRange> zone = etat->Plage(plage);
        const auto largeur = std::abs(Bureautique::Lire(zone, "Size").get<awt::Size>().Width);
        const QStringList lignes = Couper(texte, Bureautique::Lire(zone, "CharHeight").get<float>(), largeur / centiemes);
        return lignes.isEmpty() ? QStringList(texte) : lignes;
    });
}

void Classeur::Presenter_Liste(const QString& titre, const QString& fin_entetes, bool arabe)
{
    const QString entetes = "A1:" + fin_entetes;
    Fixer_Police(entetes, {.gras = true});
    Ajuster_Largeurs();
    Bureautique::Appeler([&] {
        const table::CellRangeAddress adresse = Etat::Adresse(etat->Plage(entetes));
        const Reference<sheet::XPrintAreas> impression(etat->feuille, UNO_QUERY_THROW);
        impression->setTitleRows(adresse);
        impression->setPrintTitleRows(true);
        if (arabe) {
            Bureautique::Fixer(etat->feuille, "TableLayout", text::WritingMode2::RL_TB);
            // A Latin name among Arabic ones begins where they do.
            const Reference<sheet::XUsedAreaCursor> liste(etat->feuille->createCursor(), UNO_QUERY_THROW);
            liste->gotoStartOfUsedArea(false);
            liste->gotoEndOfUsedArea(true);
            Bureautique::Fixer(liste, "HoriJustify", table::CellHoriJustify_RIGHT);
        }

        const Reference<uno::XInterface> page = etat->Style_Page();
        constexpr int colonnes_portrait = 9;
        if (adresse.EndColumn >= colonnes_portrait) {
            const auto largeur = Bureautique::Lire(page, "Width").get<sal_Int32>(),
                       hauteur = Bureautique::Lire(page, "Height").get<sal_Int32>();
            Bureautique::Fixer(page, "IsLandscape", true);
            Bureautique::Fixer(page, "Width", std::max(largeur, hauteur));
            Bureautique::Fixer(page, "Height", std::min(largeur, hauteur));
        }

        // Letters of ten points are not set smaller than six: a wider list goes on beside, after its first columns.
        constexpr double plus_petite = 0.6;
        constexpr int colonnes_repetees = 3;
        const auto bords = Bureautique::Lire(page, "LeftMargin").get<sal_Int32>() + Bureautique::Lire(page, "RightMargin").get<sal_Int32>();
        const double papier = Bureautique::Lire(page, "Width").get<sal_Int32>() - bords;
        const double liste = Bureautique::Lire(etat->Plage(entetes), "Size").get<awt::Size>().Width;
        const int pages = int(std::ceil(liste * plus_petite / papier));
        if (pages > 1) {
            impression->setTitleColumns({adresse.Sheet, 0, 0, colonnes_repetees - 1, 0});
            impression->setPrintTitleColumns(true);
        }
        Bureautique::Fixer(page, "ScaleToPagesX", sal_Int16(pages));
        Bureautique::Fixer(page, "ScaleToPagesY", sal_Int16(0));
        Bureautique::Fixer(page, "PrintGrid", true);   // or a number would touch the text beside it

        // The title above, the page's number below
        const auto ecrire = [&](const char* place, const rtl::OUString& texte, bool numero) {
            const auto contenu = Bureautique::Lire(page, place).get<Reference<sheet::XHeaderFooterContent>>();
            const Reference<text::XText> milieu = contenu->getCenterText();
            milieu->setString(texte);
            if (numero) {
                const Reference<lang::XMultiServiceFactory> fabrique(etat->document, UNO_QUERY_THROW);
                const Reference<text::XTextContent> champ(
                    fabrique->createInstance("com.sun.star.text.TextField.PageNumber"), UNO_QUERY_THROW);
                milieu->insertTextContent(milieu->getEnd(), champ, false);
            }
            Bureautique::Fixer(page, place, contenu);
        };
        const QString de_droite
            = u'\u202B' + QString(titre).replace('\n', QStringLiteral("\u202C\n\u202B")) + u'\u202C';   // whichever name comes first
        ecrire("RightPageHeaderContent", Bureautique::Texte(arabe ? de_droite : titre), false);
        ecrire("RightPageFooterContent", {}, true);
    });
}

void Classeur::Etat::Poser_Image(const Any& image, const awt::Size& taille, const Place& place) const
{
    const Reference<table::XCellRange> cellule = Plage(place.cellule);
    const Reference<lang::XMultiServiceFactory> fabrique(document, UNO_QUERY_THROW);
    const Reference<drawing::XShape> forme(fabrique->createInstance("com.sun.star.drawing.GraphicObjectShape"), UNO_QUERY_THROW);
    Dessins(document, Adresse(cellule).Sheet)->add(forme);
    Bureautique::Fixer(forme, "Graphic", image);
    forme->setSize(taille);
    auto coin = Bureautique::Lire(cellule, "Position").get<awt::Point>();
    coin.Y += sal_Int32(place.haut * centiemes);
    // A sheet that runs from the right counts x below zero, and a position is still that of a left edge.
    if (De_Droite())
        coin.X += Bureautique::Lire(cellule, "Size").get<awt::Size>().Width - sal_Int32(place.gauche * centiemes) - taille.Width;
    else
        coin.X += sal_Int32(place.gauche * centiemes);
    forme->setPosition(coin);
}

void Classeur::Placer_Image(const QImage& image, const Place& place)
{
    constexpr double page = 600;   // points: no picture is larger
    const QSizeF taille
        = QSizeF(image.size())
              .scaled(place.largeur > 0 ? place.largeur : page, place.hauteur > 0 ? place.hauteur : page, Qt::KeepAspectRatio)
        * centiemes;
    Bureautique::Appeler([&] {
        etat->Poser_Image(Any(etat->bureautique->Image(image)), {sal_Int32(taille.width()), sal_Int32(taille.height())}, place);
    });
}

bool Classeur::Copier_Image(int feuille, const QString& nom, const QString& cellule, double a_cote)
{
    return Bureautique::Appeler([&] {
        const Reference<drawing::XDrawPage> dessins = Dessins(etat->document, feuille);
        for (int i = 0, nombre = dessins->getCount(); i < nombre; ++i) {
            const Reference<drawing::XShape> forme(dessins->getByIndex(i), UNO_QUERY_THROW);
            if (Bureautique::Texte(Reference<container::XNamed>(forme, UNO_QUERY_THROW)->getName()) != nom)
                continue;
            // Off the cell's edge, which would else be drawn through it.
            etat->Poser_Image(Bureautique::Lire(forme, "Graphic"), forme->getSize(), {.cellule = cellule, .gauche = 1 + a_cote, .haut = 1});
            return true;
        }
        return false;
    });
}
