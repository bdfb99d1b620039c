#include "platform/Imprimantes.h"

#include <QPainter>
#include <QPrinter>
#include <QPrinterInfo>

QStringList Imprimantes::Noms()
{
    return QPrinterInfo::availablePrinterNames();
}

int Imprimantes::Index_Imprimante(const QString& nom)
{
    const QStringList noms = Noms();
    for (int i = 0; i < noms.size(); ++i)
        if (noms[i].compare(nom, Qt::CaseInsensitive) == 0)
            return i;
    return 0;
}

void Imprimantes::Imprimer(const Page& page, const QString& nom)
{
    const QPrinterInfo choisie = nom.isEmpty() ? QPrinterInfo::defaultPrinter() : QPrinterInfo::printerInfo(nom);
    if (choisie.isNull())
        throw Erreur(nom.isEmpty() ? QStringLiteral("Aucune imprimante n'est installée") : QStringLiteral("Imprimante absente : ") + nom);
    QPrinter imprimante(choisie, QPrinter::HighResolution);
    imprimante.setFullPage(true);
    imprimante.setPageSize(QPageSize(QPageSize::A4));
    imprimante.setPageOrientation(page.Width() > page.Height() ? QPageLayout::Landscape : QPageLayout::Portrait);
    QPainter peintre;
    if (!peintre.begin(&imprimante))
        throw Erreur(QStringLiteral("L'imprimante ne répond pas : ") + choisie.printerName());
    for (int f = 0; f < page.Nombre(); ++f) {
        if (f > 0)
            imprimante.newPage();
        page.Dessiner(f, peintre, imprimante.resolution());
    }
}
