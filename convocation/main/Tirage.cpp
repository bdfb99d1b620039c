#include "convocation/main/Tirage.h"

#include "common/output/Envoi.h"
#include "common/output/NomsFichiers.h"
#include "controls/output/Sortie.h"
#include "convocation/main/Modele.h"
#include "convocation/rtf/Composition.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QAbstractTextDocumentLayout>
#include <QFileInfo>
#include <QPainter>
#include <QTemporaryDir>
#include <QTextBlock>
#include <QTextTable>
#include <QTime>

namespace Convocation
{
namespace
{
constexpr int plus_de_pages = 500;
constexpr QPoint coin_corps(marge_papier - Page::Marge, marge_papier - Page::Marge);

// A table that goes on at the next page is laid out without a line at the foot of this one.
void Fermer_Tableau(Page& page, const QTextDocument& document, const QRectF& partie)
{
    const QAbstractTextDocumentLayout& mise = *document.documentLayout();
    const auto haut = [&](int position) { return mise.blockBoundingRect(document.findBlock(position)).top(); };
    const QList<QTextFrame*> cadres = document.rootFrame()->childFrames();
    const auto coupe = std::ranges::partition_point(cadres, [&](QTextFrame* c) { return haut(c->lastPosition()) < partie.bottom(); });
    auto* table = coupe == cadres.end() ? nullptr : qobject_cast<QTextTable*>(*coupe);
    if (!table || haut(table->firstPosition()) >= partie.bottom())
        return;
    const QTextTableCellFormat cellule = table->cellAt(table->rows() - 1, 0).format().toTableCellFormat();
    const QTextTableFormat format = table->format();
    const double pixel = Twips_Par_Pixel(), fin = format.width().rawValue() - 3 * cellule.bottomBorder();
    const double y = partie.height() - format.topMargin();   // the layout keeps that margin at both ends of a page
    const double retrait = format.alignment() & Qt::AlignHCenter ? (partie.width() - fin) / 2 : 0;
    const QLineF pied(QPointF(retrait + format.leftMargin(), y) * pixel, QPointF(retrait + fin, y) * pixel);
    if (cellule.bottomBorder() > 0)
        page.Peindre([pied, plume = QPen(cellule.bottomBorderBrush(), cellule.bottomBorder() * pixel)](QPainter& peintre) {
            peintre.setPen(plume);
            peintre.drawLine(pied.translated(coin_corps));
        });
}
}

Page Imprimer_RTF(const Lettre& lettre)
{
    const std::shared_ptr<QTextDocument> document = Composer(lettre, Usage::Papier);
    const QSizeF corps(largeur_ligne / Twips_Par_Pixel(), std::floor(hauteur_corps / Twips_Par_Pixel()));
    document->setPageSize(corps);
    const int nombre = document->pageCount();
    if (nombre > plus_de_pages)
        throw Erreur(Traduit("Le document est trop grand ou trop complexe"));
    Page page;
    for (int feuille = 0; feuille < nombre; ++feuille) {
        if (feuille > 0)
            page.Nouvelle_Page();
        const QRectF partie(QPointF(0, feuille * corps.height()), corps);
        Imprimer_Plage(page, document, partie, coin_corps);
        Fermer_Tableau(page, *document, partie);
    }
    return page;
}

void Imprimer_Plage(Page& page, const std::shared_ptr<QTextDocument>& document, const QRectF& partie, const QPoint& coin, double echelle)
{
    page.Peindre([=, pixel = Twips_Par_Pixel() * echelle](QPainter& peintre) {
        peintre.translate(coin);
        peintre.scale(pixel, pixel);
        peintre.translate(-partie.topLeft());
        peintre.setClipRect(partie.adjusted(-2, 0, 2, 0));
        QAbstractTextDocumentLayout::PaintContext dessin;
        dessin.clip = partie;
        dessin.palette.setColor(QPalette::Text, Qt::black);
        document->documentLayout()->draw(&peintre, dessin);
    });
}

QString Nom_Fichier(const Remise& remise)
{
    return Corriger_Nom_Lettre(remise.destinataire.isEmpty() ? QFileInfo(Chemin_Modele(remise)).completeBaseName() : remise.destinataire);
}

Tirage Imprimer_Document(const Contexte& contexte, const Remise& remise, const Lettre& lettre)
{
    const QString nom = Nom_Fichier(remise);
    const QByteArray pdf = Imprimer_RTF(lettre).En_Pdf(nom);
    return {pdf, Sortie(contexte, remise.en_fichier).Emettre_Pdf(pdf, remise.dossier, nom)};
}

// The mail takes a copy of its own: another letter may replace the file of that name before the server has it.
void Envoyer_Lettre(const Contexte& contexte, const Remise& remise, const Tirage& tirage, QObject* recepteur,
    std::function<void(const QString&)> dire, std::function<void(bool)> fini)
{
    const QString adresse = remise.courriel.value_or(QString()).trimmed();
    if (adresse.isEmpty())
        throw Erreur(Traduit("Pas d'adresse : la lettre est enregistrée, mais n'est pas envoyée.") + '\n' + tirage.Fichier_PDF);
    const auto dossier = std::make_shared<QTemporaryDir>();
    if (!dossier->isValid())
        throw Erreur(dossier->errorString());
    const Courriel courriel{
        .de = {},
        .a = adresse,
        .objet = "Notes de: " + QTime::currentTime().toString("HH:mm:ss"),
        .html = "Voici Une Note Concernant Votre Emploi du Temps",
        .page = Fichiers::Trouver("Convo_Ens.html"),
        .piece_jointe = dossier->filePath(QFileInfo(tirage.Fichier_PDF).fileName()),
    };
    Fichiers::Ecrire(courriel.piece_jointe, tirage.pdf);
    Envoyer_Mail(
        contexte.reglages, courriel, recepteur, std::move(dire), [dossier, fini](bool reussi) { fini(reussi); }, Liaison::Selon_Compte);
}
}
