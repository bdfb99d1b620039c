#include "platform/Document.h"

#include "platform/Bureautique.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QFileInfo>

#include <com/sun/star/awt/Size.hpp>
#include <com/sun/star/container/XIndexAccess.hpp>
#include <com/sun/star/text/XBookmarksSupplier.hpp>
#include <com/sun/star/text/XTextContent.hpp>
#include <com/sun/star/text/XTextGraphicObjectsSupplier.hpp>

using namespace css;
using uno::Reference, uno::UNO_QUERY_THROW;

namespace
{
struct Format
{
    const char16_t *fin, *filtre;
};
constexpr Format formats[] = {
    {u"doc", u"MS Word 97"},
    {u"docx", u"MS Word 2007 XML"},
    {u"dot", u"MS Word 97 Vorlage"},
    {u"dotx", u"MS Word 2007 XML Template"},
    {u"pdf", u"writer_pdf_Export"},
};
}

struct Document::Etat
{
    std::shared_ptr<Bureautique> bureautique = Bureautique::Appeler(Bureautique::Ouvrir);
    Reference<lang::XComponent> document;
    Reference<container::XNameAccess> signets;

    ~Etat()
    {
        signets.clear();
        Bureautique::Fermer(document);
        document.clear();
    }
};

Document::Document(const QString& modele) : etat(std::make_unique<Etat>())
{
    if (!QFileInfo(modele).isFile())
        throw Erreur(Traduit("Fichier absent : %1").arg(modele));
    Bureautique::Appeler([&] {
        etat->document = etat->bureautique->Charger(Bureautique::Adresse(modele), {Bureautique::Option("AsTemplate", true)});
        etat->signets = Reference<text::XBookmarksSupplier>(etat->document, UNO_QUERY_THROW)->getBookmarks();
    });
}

Document::~Document() = default;
Document::Document(Document&&) noexcept = default;

void Document::Remplir(const QString& signet, const QString& texte)
{
    Bureautique::Appeler([&] {
        if (!etat->signets->hasByName(Bureautique::Texte(signet)))
            throw Erreur(Traduit("Signet absent du modèle : %1").arg(signet));
        const Reference<text::XTextContent> place(etat->signets->getByName(Bureautique::Texte(signet)), UNO_QUERY_THROW);
        place->getAnchor()->setString(Bureautique::Texte(QString(texte).remove('\r')));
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
    const QString fin = QFileInfo(chemin).suffix();
    for (const Format& format : formats)
        if (fin.compare(format.fin, Qt::CaseInsensitive) == 0)
            return Fichiers::Ecrire(
                chemin, Bureautique::Appeler([&] { return Bureautique::Exporter(etat->document, QString::fromUtf16(format.filtre)); }));
    throw Erreur(Traduit("Format inconnu : %1").arg(chemin));
}

QByteArray Document::En_Pdf() const
{
    return Bureautique::Appeler([&] { return Bureautique::Exporter(etat->document, "writer_pdf_Export"); });
}
