#include "platform/ClasseurEtat.h"

#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDate>
#include <QRegularExpression>

#include <com/sun/star/beans/XPropertySet.hpp>
#include <com/sun/star/container/XNameAccess.hpp>
#include <com/sun/star/container/XNamed.hpp>
#include <com/sun/star/sheet/XCellRangeData.hpp>
#include <com/sun/star/sheet/XCellRangeMovement.hpp>
#include <com/sun/star/sheet/XSheetCellCursor.hpp>
#include <com/sun/star/sheet/XUsedAreaCursor.hpp>
#include <com/sun/star/util/XNumberFormatsSupplier.hpp>

using namespace css;
using uno::Any, uno::Reference, uno::Sequence, uno::UNO_QUERY_THROW;

namespace
{
const QString filtre_pdf = QStringLiteral("calc_pdf_Export");
const QHash<QString, QString> filtres{{"xls", "MS Excel 97"}, {"xlsx", "Calc MS Excel 2007 XML"}, {"pdf", filtre_pdf}};

Any Vers_Cellule(const QVariant& valeur)
{
    if (!valeur.isValid() || valeur.isNull())
        return Any(rtl::OUString());
    if (valeur.typeId() == QMetaType::QString)
        return Any(Bureautique::Texte(valeur.toString()));
    if (valeur.typeId() == QMetaType::QDate)
        return valeur.toDate().isValid() ? Any(double(QDate(1899, 12, 30).daysTo(valeur.toDate()))) : Any(rtl::OUString());
    return Any(valeur.toDouble());
}

sal_Int32 Format_Date(const Reference<lang::XComponent>& document)
{
    const Reference<util::XNumberFormats> connus = Reference<util::XNumberFormatsSupplier>(document, UNO_QUERY_THROW)->getNumberFormats();
    const lang::Locale anglais("en", "US", "");   // the language of the letters that follow
    const sal_Int32 cle = connus->queryKey("DD/MM/YYYY", anglais, false);
    return cle >= 0 ? cle : connus->addNew("DD/MM/YYYY", anglais);
}

// On a sheet that runs from the right, the office writes the two distances of a picture from its cells below zero, and each in the
// place of the other: in an .xlsx file the logo would be lost.
void Redresser_Images(QString& dessins)
{
    static const QRegularExpression ancre(
        R"((<xdr:from><xdr:col>\d+</xdr:col><xdr:colOff>)-(\d+)(.*?<xdr:to><xdr:col>\d+</xdr:col><xdr:colOff>)-?(\d+))");
    dessins.replace(ancre, R"(\1\4\3\2)");
}

// "007" is a code, not a number; "=…" stays a text, so that a stored name never becomes a formula.
QVariant Deviner(const QString& champ)
{
    static const QRegularExpression nombre(R"(^-?(0|[1-9]\d{0,14})([.,]\d+)?$)");
    const QString net = champ.trimmed();
    if (nombre.match(net).hasMatch())
        return QString(net).replace(',', '.').toDouble();
    const QDate date = QDate::fromString(net, "dd/MM/yyyy");
    return date.isValid() ? QVariant(date) : QVariant(champ);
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
}

Classeur::Classeur(std::unique_ptr<Etat> ouvert) : etat(std::move(ouvert))
{
    Choisir_Feuille(0);
}

Classeur::Classeur() : Classeur(std::make_unique<Etat>("private:factory/scalc", std::vector<beans::PropertyValue>())) {}
Classeur::Classeur(const QString& modele) : Classeur(std::make_unique<Etat>(modele)) {}

Classeur Classeur::De_Texte(const QString& fichier, bool virgule)
{
    const bool utf8 = Fichiers::Lire(fichier).isValidUtf8();
    // Tab, double quote, character set, first line, no column formats, French or British, quoted fields may be numbers, general typing;
    // four options that change nothing here; and no formulas, or a name that begins with "=" would be run as one.
    const QString options
        = QStringLiteral("9,34,%1,1,,%2,false,true,false,false,false,0,false").arg(utf8 ? "UTF8" : "ANSI", virgule ? "1036" : "2057");
    return Classeur(std::make_unique<Etat>(Bureautique::Adresse(fichier),
        std::vector{Bureautique::Option("FilterName", rtl::OUString("Text - txt - csv (StarCalc)")),
            Bureautique::Option("FilterOptions", Bureautique::Texte(options))}));
}

std::shared_ptr<void> Classeur::Garder_Ouvert()
{
    return Bureautique::Appeler(Bureautique::Ouvrir);
}

Classeur::~Classeur() = default;
Classeur::Classeur(Classeur&&) noexcept = default;

bool Classeur::Nomme(const QString& nom) const
{
    return Bureautique::Appeler([&] {
        const Reference<beans::XPropertySet> classeur(etat->document, UNO_QUERY_THROW);
        return bool(Reference<container::XNameAccess>(classeur->getPropertyValue("NamedRanges"), UNO_QUERY_THROW)
                        ->hasByName(Bureautique::Texte(nom)));
    });
}

void Classeur::Choisir_Feuille(int rang)
{
    etat->feuille = Bureautique::Appeler([&] { return etat->Feuille(rang); });
}

void Classeur::Ecrire(const QString& premiere, const Lignes& lignes)
{
    qsizetype largeur = 0;
    for (const QVariantList& ligne : lignes)
        largeur = std::max(largeur, ligne.size());
    if (largeur == 0)
        return;
    Bureautique::Appeler([&] {
        const table::CellRangeAddress coin = Etat::Adresse(etat->Plage(premiere));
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
        // Each call crosses to the office's process: the dates that stand one under the other get their format together.
        const sal_Int32 hauteur = sal_Int32(lignes.size());
        for (sal_Int32 c = 0; c < largeur; ++c)
            for (sal_Int32 debut = 0, fin = 0; debut < hauteur; debut = ++fin) {
                while (fin < hauteur && lignes[size_t(fin)].value(c).typeId() == QMetaType::QDate)
                    ++fin;
                if (fin > debut)
                    Bureautique::Fixer(plage->getCellRangeByPosition(c, debut, c, fin - 1), "NumberFormat", Format_Date(etat->document));
            }
    });
}

void Classeur::Coller(const QString& premiere, const QStringList& textes)
{
    Lignes lignes;
    for (const QString& texte : textes) {
        QVariantList& ligne = lignes.emplace_back();
        for (const QString& champ : texte.split('\t'))
            ligne << Deviner(champ);
    }
    Ecrire(premiere, lignes);
}

Classeur::Lignes Classeur::Lire(const QString& plage) const
{
    return Bureautique::Appeler([&] { return Lire_Plage(etat->Plage(plage)); });
}

Classeur::Lignes Classeur::Lire() const
{
    return Bureautique::Appeler([&] {
        const Reference<sheet::XSheetCellCursor> curseur = etat->feuille->createCursor();
        const Reference<sheet::XUsedAreaCursor> utile(curseur, UNO_QUERY_THROW);
        utile->gotoStartOfUsedArea(false);
        utile->gotoEndOfUsedArea(true);
        const table::CellRangeAddress zone = Etat::Adresse(curseur);
        return Lire_Plage(etat->feuille->getCellRangeByPosition(0, 0, zone.EndColumn, zone.EndRow));
    });
}

void Classeur::Copier(int feuille, const QString& plage, const QString& premiere)
{
    Bureautique::Appeler([&] {
        const table::CellRangeAddress source = Etat::Adresse(etat->Feuille(feuille)->getCellRangeByName(Bureautique::Texte(plage)));
        const table::CellRangeAddress vers = Etat::Adresse(etat->Plage(premiere));
        Reference<sheet::XCellRangeMovement>(etat->feuille, UNO_QUERY_THROW)
            ->copyRange({vers.Sheet, vers.StartColumn, vers.StartRow}, source);
    });
}

void Classeur::Supprimer_Feuille(int rang)
{
    Bureautique::Appeler([&] {
        const Reference<container::XNamed> feuille(etat->Feuille(rang), UNO_QUERY_THROW);
        Reference<sheet::XSpreadsheetDocument>(etat->document, UNO_QUERY_THROW)->getSheets()->removeByName(feuille->getName());
    });
}

void Classeur::Enregistrer(const QString& chemin) const
{
    Bureautique::Appeler([&] {
        const QByteArray octets = Bureautique::Exporter(etat->document, Bureautique::Filtre(filtres, chemin));
        const bool archive = chemin.endsWith(".xlsx", Qt::CaseInsensitive);
        Fichiers::Ecrire(chemin, archive ? etat->bureautique->Retoucher(octets, "xl/drawings", Redresser_Images) : octets);
    });
}

QByteArray Classeur::En_Pdf() const
{
    return Bureautique::Appeler([&] { return Bureautique::Exporter(etat->document, filtre_pdf); });
}
