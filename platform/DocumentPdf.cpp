#include "platform/DocumentPdf.h"

#include "platform/Twips.h"

DocumentPdf::DocumentPdf(const QString& titre) : pdf(&octets)
{
    octets.open(QIODevice::WriteOnly);
    pdf.setTitle(titre);
    pdf.setResolution(Twips::par_pouce);
}

void DocumentPdf::Ajouter(const Page& page)
{
    for (int feuille = 0; feuille < page.Nombre(); ++feuille) {
        if (peintre.isActive()) {
            pdf.newPage();
        } else {
            pdf.setPageLayout(
                {QPageSize(QPageSize::A4), page.Width() < page.Height() ? QPageLayout::Portrait : QPageLayout::Landscape, {}});
            peintre.begin(&pdf);
        }
        page.Dessiner(feuille, peintre, Twips::par_pouce);
    }
}

QByteArray DocumentPdf::Finir()
{
    peintre.end();
    return octets.data();
}
