#pragma once

#include "platform/Bureautique.h"
#include "platform/Classeur.h"

#include <com/sun/star/awt/Size.hpp>
#include <com/sun/star/container/XIndexAccess.hpp>
#include <com/sun/star/lang/DisposedException.hpp>
#include <com/sun/star/sheet/XCellRangeAddressable.hpp>
#include <com/sun/star/sheet/XSpreadsheet.hpp>
#include <com/sun/star/sheet/XSpreadsheetDocument.hpp>
#include <com/sun/star/text/WritingMode2.hpp>

// What the office holds of an open workbook. For the files of Classeur alone.
struct Classeur::Etat : DocumentOuvert
{
    using DocumentOuvert::DocumentOuvert;

    css::uno::Reference<css::sheet::XSpreadsheet> feuille;

    css::uno::Reference<css::sheet::XSpreadsheet> Feuille(int rang) const
    {
        const css::uno::Reference<css::sheet::XSpreadsheetDocument> classeur(document, css::uno::UNO_QUERY_THROW);
        const css::uno::Reference<css::container::XIndexAccess> feuilles(classeur->getSheets(), css::uno::UNO_QUERY_THROW);
        return {feuilles->getByIndex(rang), css::uno::UNO_QUERY_THROW};
    }

    css::uno::Reference<css::table::XCellRange> Plage(const QString& nom) const
    {
        try {
            return feuille->getCellRangeByName(Bureautique::Texte(nom));
        } catch (const css::lang::DisposedException&) {
            throw;
        } catch (const css::uno::RuntimeException&) {   // the office does not say what it missed
            throw Erreur(Traduit("Il manque la plage « %1 » dans le modèle du classeur : remettez-la avec votre tableur.").arg(nom));
        }
    }

    static css::table::CellRangeAddress Adresse(const css::uno::Reference<css::uno::XInterface>& plage)
    {
        return css::uno::Reference<css::sheet::XCellRangeAddressable>(plage, css::uno::UNO_QUERY_THROW)->getRangeAddress();
    }

    bool De_Droite() const { return Bureautique::Lire(feuille, "TableLayout").get<sal_Int16>() == css::text::WritingMode2::RL_TB; }
    css::uno::Reference<css::uno::XInterface> Style_Page() const;
    void Poser_Image(const css::uno::Any& image, const css::awt::Size& taille, const Place& place) const;
};
