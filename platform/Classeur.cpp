#include "platform/Classeur.h"

#include "platform/Bureautique.h"
#include "platform/Fichiers.h"

#include <QFileInfo>
#include <QImageReader>
#include <QStringDecoder>

#include <com/sun/star/awt/FontSlant.hpp>
#include <com/sun/star/awt/FontWeight.hpp>
#include <com/sun/star/beans/XPropertySet.hpp>
#include <com/sun/star/container/XNamed.hpp>
#include <com/sun/star/drawing/XDrawPagesSupplier.hpp>
#include <com/sun/star/lang/XMultiServiceFactory.hpp>
#include <com/sun/star/sheet/XCellRangeAddressable.hpp>
#include <com/sun/star/sheet/XCellRangeData.hpp>
#include <com/sun/star/sheet/XCellRangeMovement.hpp>
#include <com/sun/star/sheet/XSheetCellCursor.hpp>
#include <com/sun/star/sheet/XSpreadsheet.hpp>
#include <com/sun/star/sheet/XSpreadsheetDocument.hpp>
#include <com/sun/star/sheet/XUsedAreaCursor.hpp>
#include <com/sun/star/table/XColumnRowRange.hpp>

using namespace css;
using uno::Any, uno::Reference, uno::Sequence, uno::UNO_QUERY_THROW;

struct Classeur::Etat
{
    std::shared_ptr<Bureautique> bureautique = Bureautique::Ouvrir();
    Reference<lang::XComponent> document;
    Reference<sheet::XSpreadsheet> feuille;

    ~Etat()
    {
        feuille.clear();
        Bureautique::Fermer(document);
        document.clear();
    }
};

namespace
{
struct Format
{
    const char16_t *fin, *filtre;
};
constexpr Format formats[] = {{u"xls", u"MS Excel 97"}, {u"xlsx", u"Calc MS Excel 2007 XML"}, {u"pdf", u"calc_pdf_Export"}};

// Runs some calls to the office; its exceptions leave as ours.
template <typename F>
auto Appeler(F travail)
{
    try {
        return travail();
    } catch (const uno::Exception& erreur) {
        throw Erreur(QStringLiteral("Classeur : ") + Bureautique::Texte(erreur.Message));
    }
}

Any Vers_Cellule(const QVariant& valeur)
{
    if (!valeur.isValid() || valeur.isNull())
        return Any(rtl::OUString());
    if (valeur.typeId() == QMetaType::QString)
        return Any(Bureautique::Texte(valeur.toString()));
    return Any(valeur.toDouble());
}

QVariant De_Cellule(const Any& cellule)
{
    double nombre;
    if (cellule >>= nombre)
        return nombre;
    rtl::OUString texte;
    cellule >>= texte;
    return texte.isEmpty() ? QVariant() : Bureautique::Texte(texte);
}

Classeur::Lignes Lire_Plage(const Reference<table::XCellRange>& plage)
{
    Classeur::Lignes lignes;
    for (const Sequence<Any>& ligne : Reference<sheet::XCellRangeData>(plage, UNO_QUERY_THROW)->getDataArray()) {
        QVariantList valeurs;
        for (const Any& cellule : ligne)
            valeurs << De_Cellule(cellule);
        lignes.push_back(valeurs);
    }
    return lignes;
}

Reference<sheet::XSpreadsheet> Feuille(const Reference<lang::XComponent>& document, int rang)
{
    const Reference<sheet::XSpreadsheetDocument> classeur(document, UNO_QUERY_THROW);
    const Reference<container::XIndexAccess> feuilles(classeur->getSheets(), UNO_QUERY_THROW);
    return {feuilles->getByIndex(rang), UNO_QUERY_THROW};
}

table::CellRangeAddress Adresse(const Reference<uno::XInterface>& plage)
{
    return Reference<sheet::XCellRangeAddressable>(plage, UNO_QUERY_THROW)->getRangeAddress();
}

Any Lire_Propriete(const Reference<uno::XInterface>& objet, const char* propriete)
{
    return Reference<beans::XPropertySet>(objet, UNO_QUERY_THROW)->getPropertyValue(rtl::OUString::createFromAscii(propriete));
}

template <typename T>
void Fixer(const Reference<uno::XInterface>& objet, const char* propriete, const T& valeur)
{
    Reference<beans::XPropertySet>(objet, UNO_QUERY_THROW)->setPropertyValue(rtl::OUString::createFromAscii(propriete), Any(valeur));
}
}

Classeur::Classeur(std::unique_ptr<Etat> ouvert) : etat(std::move(ouvert))
{
    Choisir_Feuille(0);
}

Classeur::Classeur() : etat(std::make_unique<Etat>())
{
    etat->document = Appeler([&] { return etat->bureautique->Charger(QStringLiteral("private:factory/scalc")); });
    Choisir_Feuille(0);
}

Classeur::Classeur(const QString& modele) : etat(std::make_unique<Etat>())
{
    if (!QFileInfo(modele).isFile())
        throw Erreur(QStringLiteral("Fichier absent : ") + modele);
    etat->document
        = Appeler([&] { return etat->bureautique->Charger(Bureautique::Adresse(modele), {Bureautique::Option("AsTemplate", true)}); });
    Choisir_Feuille(0);
}

Classeur Classeur::De_Texte(const QString& fichier)
{
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString essai = utf8(Fichiers::Lire(fichier));
    // Tab, double quote, character set, first line, no column formats, French, quoted fields may be numbers, general typing.
    const QString options = QStringLiteral("9,34,%1,1,,1036,false,true").arg(utf8.hasError() ? "ANSI" : "UTF8");
    auto etat = std::make_unique<Etat>();
    etat->document = Appeler([&] {
        return etat->bureautique->Charger(Bureautique::Adresse(fichier),
            {Bureautique::Option("FilterName", rtl::OUString("Text - txt - csv (StarCalc)")),
                Bureautique::Option("FilterOptions", Bureautique::Texte(options))});
    });
    return Classeur(std::move(etat));
}

Classeur::~Classeur() = default;
Classeur::Classeur(Classeur&&) noexcept = default;

void Classeur::Choisir_Feuille(int rang)
{
    etat->feuille = Appeler([&] { return Feuille(etat->document, rang); });
}

void Classeur::Ecrire(const QString& premiere, const Lignes& lignes)
{
    qsizetype largeur = 0;
    for (const QVariantList& ligne : lignes)
        largeur = std::max(largeur, ligne.size());
    if (largeur == 0)
        return;
    Appeler([&] {
        const table::CellRangeAddress coin = Adresse(etat->feuille->getCellRangeByName(Bureautique::Texte(premiere)));
        Sequence<Sequence<Any>> cellules(sal_Int32(lignes.size()));
        for (size_t l = 0; l < lignes.size(); ++l) {
            Sequence<Any> ligne{sal_Int32(largeur)};
            for (qsizetype c = 0; c < largeur; ++c)
                ligne.getArray()[c] = Vers_Cellule(lignes[l].value(c));
            cellules.getArray()[l] = ligne;
        }
        const Reference<table::XCellRange> plage = etat->feuille->getCellRangeByPosition(
            coin.StartColumn, coin.StartRow, coin.StartColumn + sal_Int32(largeur) - 1, coin.StartRow + sal_Int32(lignes.size()) - 1);
        Reference<sheet::XCellRangeData>(plage, UNO_QUERY_THROW)->setDataArray(cellules);
    });
}

Classeur::Lignes Classeur::Lire(const QString& plage) const
{
    return Appeler([&] { return Lire_Plage(etat->feuille->getCellRangeByName(Bureautique::Texte(plage))); });
}

Classeur::Lignes Classeur::Lire() const
{
    return Appeler([&] {
        const Reference<sheet::XSheetCellCursor> curseur = etat->feuille->createCursor();
        const Reference<sheet::XUsedAreaCursor> utile(curseur, UNO_QUERY_THROW);
        utile->gotoStartOfUsedArea(false);
        utile->gotoEndOfUsedArea(true);
        const table::CellRangeAddress zone = Adresse(curseur);
        return Lire_Plage(etat->feuille->getCellRangeByPosition(0, 0, zone.EndColumn, zone.EndRow));
    });
}

void Classeur::Copier(int feuille, const QString& plage, const QString& premiere)
{
    Appeler([&] {
        const table::CellRangeAddress source = Adresse(Feuille(etat->document, feuille)->getCellRangeByName(Bureautique::Texte(plage)));
        const table::CellRangeAddress vers = Adresse(etat->feuille->getCellRangeByName(Bureautique::Texte(premiere)));
        Reference<sheet::XCellRangeMovement>(etat->feuille, UNO_QUERY_THROW)
            ->copyRange({vers.Sheet, vers.StartColumn, vers.StartRow}, source);
    });
}

void Classeur::Supprimer_Feuille(int rang)
{
    Appeler([&] {
        const Reference<container::XNamed> feuille(Feuille(etat->document, rang), UNO_QUERY_THROW);
        Reference<sheet::XSpreadsheetDocument>(etat->document, UNO_QUERY_THROW)->getSheets()->removeByName(feuille->getName());
    });
}

void Classeur::Fixer_Police(const QString& plage, QRgb couleur, bool gras, bool italique)
{
    Appeler([&] {
        const Reference<table::XCellRange> cellules = etat->feuille->getCellRangeByName(Bureautique::Texte(plage));
        Fixer(cellules, "CharColor", sal_Int32(couleur & 0xffffff));
        Fixer(cellules, "CharWeight", gras ? awt::FontWeight::BOLD : awt::FontWeight::NORMAL);
        Fixer(cellules, "CharPosture", italique ? awt::FontSlant_ITALIC : awt::FontSlant_NONE);
    });
}

void Classeur::Placer_Image(const QString& cellule, const QString& fichier, double hauteur, double retrait)
{
    const QSize taille = QImageReader(fichier).size();
    if (taille.isEmpty())
        throw Erreur(QStringLiteral("Image illisible : ") + fichier);
    Appeler([&] {
        constexpr double centiemes = 2540.0 / 72;   // of a millimetre, in a point
        const Reference<lang::XMultiServiceFactory> fabrique(etat->document, UNO_QUERY_THROW);
        const Reference<drawing::XShape> image(fabrique->createInstance("com.sun.star.drawing.GraphicObjectShape"), UNO_QUERY_THROW);
        const Reference<table::XCellRange> place = etat->feuille->getCellRangeByName(Bureautique::Texte(cellule));
        const Reference<drawing::XDrawPages> dessins
            = Reference<drawing::XDrawPagesSupplier>(etat->document, UNO_QUERY_THROW)->getDrawPages();
        Reference<drawing::XDrawPage>(dessins->getByIndex(Adresse(place).Sheet), UNO_QUERY_THROW)->add(image);
        awt::Point coin;
        Lire_Propriete(place, "Position") >>= coin;
        coin.X += sal_Int32(retrait * centiemes);
        image->setPosition(coin);
        image->setSize({sal_Int32(hauteur * centiemes * taille.width() / taille.height()), sal_Int32(hauteur * centiemes)});
        Fixer(image, "Graphic", etat->bureautique->Image(fichier));
    });
}

void Classeur::Colorer(const QString& plage, QRgb fond)
{
    Appeler([&] { Fixer(etat->feuille->getCellRangeByName(Bureautique::Texte(plage)), "CellBackColor", sal_Int32(fond & 0xffffff)); });
}

void Classeur::Fixer_Largeur(const QString& plage, int twips)
{
    Appeler([&] {
        const Reference<table::XColumnRowRange> colonnes(etat->feuille->getCellRangeByName(Bureautique::Texte(plage)), UNO_QUERY_THROW);
        Fixer(colonnes->getColumns(), "Width", sal_Int32(twips * 2540 / 1440));   // hundredths of a millimetre
    });
}

void Classeur::Ajuster_Largeurs()
{
    Appeler([&] {
        const Reference<table::XColumnRowRange> colonnes(etat->feuille, UNO_QUERY_THROW);
        Fixer(colonnes->getColumns(), "OptimalWidth", true);
    });
}

void Classeur::Enregistrer(const QString& chemin) const
{
    const QString fin = QFileInfo(chemin).suffix();
    for (const Format& format : formats)
        if (fin.compare(format.fin, Qt::CaseInsensitive) == 0)
            return Appeler([&] { Fichiers::Ecrire(chemin, Bureautique::Exporter(etat->document, QString::fromUtf16(format.filtre))); });
    throw Erreur(QStringLiteral("Format inconnu : ") + chemin);
}

QByteArray Classeur::En_Pdf() const
{
    return Appeler([&] { return Bureautique::Exporter(etat->document, "calc_pdf_Export"); });
}
