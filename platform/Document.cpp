#include "platform/Document.h"

#include "platform/Bureautique.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

#include <com/sun/star/awt/Size.hpp>
#include <com/sun/star/container/XIndexAccess.hpp>
#include <com/sun/star/text/XBookmarksSupplier.hpp>
#include <com/sun/star/text/XTextContent.hpp>
#include <com/sun/star/text/XTextGraphicObjectsSupplier.hpp>
#include <com/sun/star/text/XTextTable.hpp>

using namespace css;
using uno::Reference, uno::UNO_QUERY_THROW;

namespace
{
const QHash<QString, QString> filtres{
    {"doc", "MS Word 97"},
    {"docx", "MS Word 2007 XML"},
    {"dot", "MS Word 97 Vorlage"},
    {"dotx", "MS Word 2007 XML Template"},
    {"pdf", "writer_pdf_Export"},
};
}

struct Document::Etat : DocumentOuvert
{
    using DocumentOuvert::DocumentOuvert;

    Reference<container::XNameAccess> signets;

    Reference<text::XTextRange> Place(const QString& signet) const
    {
        if (!signets->hasByName(Bureautique::Texte(signet)))
            throw Erreur(
                Traduit("Il manque le signet « %1 » dans le modèle du document : remettez-le avec votre traitement de texte.").arg(signet));
        return Reference<text::XTextContent>(signets->getByName(Bureautique::Texte(signet)), UNO_QUERY_THROW)->getAnchor();
    }
};

Document::Document(const QString& modele) : etat(std::make_unique<Etat>(modele))
{
    Bureautique::Appeler([&] { etat->signets = Reference<text::XBookmarksSupplier>(etat->document, UNO_QUERY_THROW)->getBookmarks(); });
}

Document::~Document() = default;
Document::Document(Document&&) noexcept = default;

void Document::Remplir(const QString& signet, const QString& texte)
{
    Bureautique::Appeler([&] { etat->Place(signet)->setString(Bureautique::Texte(QString(texte).remove('\r'))); });
}

bool Document::Contient(const QString& signet) const
{
    return Bureautique::Appeler([&] { return bool(etat->signets->hasByName(Bureautique::Texte(signet))); });
}

void Document::Couper_Tableau(const QString& signet)
{
    Bureautique::Appeler([&] {
        const Reference<text::XTextRange> place = etat->Place(signet);
        const auto tableau = Bureautique::Lire(place, "TextTable").get<Reference<text::XTextTable>>();
        const auto cellule = Bureautique::Lire(place, "Cell").get<Reference<table::XCell>>();
        if (!tableau.is() || !cellule.is())
            return;   // the school has moved it out of the table
        static const QRegularExpression lettres("^[A-Za-z]+");
        const int rang = Bureautique::Texte(Bureautique::Lire(cellule, "CellName").get<rtl::OUString>()).remove(lettres).toInt() - 1;
        const Reference<table::XTableRows> rangs = tableau->getRows();
        if (rang == 0)
            tableau->dispose();
        else
            rangs->removeByIndex(rang, rangs->getCount() - rang);
    });
}

void Document::Remplacer_Image(const QImage& image)
{
    Bureautique::Appeler([&] {
        const Reference<container::XIndexAccess> images(
            Reference<text::XTextGraphicObjectsSupplier>(etat->document, UNO_QUERY_THROW)->getGraphicObjects(), UNO_QUERY_THROW);
        if (images->getCount() == 0)
            return;   // the school has taken the logo out of its template
        const Reference<text::XTextContent> premiere(images->getByIndex(0), UNO_QUERY_THROW);
        if (image.isNull())
            return premiere->dispose();
        const auto place = Bureautique::Lire(premiere, "Size").get<awt::Size>();
        const QSize taille = image.size().scaled(place.Width, place.Height, Qt::KeepAspectRatio);
        Bureautique::Fixer(premiere, "Graphic", etat->bureautique->Image(image));
        Bureautique::Fixer(premiere, "Size", awt::Size(taille.width(), taille.height()));
    });
}

void Document::Enregistrer(const QString& chemin) const
{
    Fichiers::Ecrire(
        chemin, Bureautique::Appeler([&] { return Bureautique::Exporter(etat->document, Bureautique::Filtre(filtres, chemin)); }));
}
