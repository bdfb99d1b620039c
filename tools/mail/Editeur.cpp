#include "tools/mail/Editeur.h"

#include "platform/Courrier.h"
#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>
#include <QMimeData>
#include <QPdfWriter>
#include <QRegularExpression>

namespace Ostrevy
{
namespace
{
constexpr int largeur_montree = 640, largeur_gardee = 1600;   // pixels: a photograph would fill the screen and the mailboxes

// What is opened here is also written here: never a timetable, whatever its name.
void Exiger_Page(const QString& chemin)
{
    const QString type = QFileInfo(chemin).suffix().toLower();
    if ((type != "html" && type != "htm") || (QFileInfo(chemin).isFile() && Courrier::Lire_Html(chemin).contains(QChar::Null)))
        throw Erreur(Traduit("%1 n'est pas une page HTML.").arg(chemin));
}
}

Editeur::Editeur()
{
    setObjectName("DHTML");
    setFont(QFont("Arial", 11));
    document()->setDocumentMargin(12);
    document()->setModified(false);   // the margin is no text to be saved
}

void Editeur::Ouvrir(const QString& chemin)
{
    Exiger_Page(chemin);
    source = Courrier::Lire_Html(chemin);
    dossier = QFileInfo(chemin).path();
    document()->clear();   // forgets the pictures of the last page
    setHtml(source);
    document()->setModified(false);
}

void Editeur::Enregistrer(const QString& chemin)
{
    if (!document()->isModified() && Fichiers::Existe(chemin))
        return;
    const QString html = Html();
    Fichiers::Ecrire(chemin, html.toUtf8());
    source = html;
    document()->setModified(false);
}

void Editeur::Enregistrer_Sous(const QString& chemin)
{
    static const QRegularExpression lien(R"re((\bsrc\s*=\s*)["']([^"':]+)["'])re", QRegularExpression::CaseInsensitiveOption),
        jeu(R"re((\bcharset\s*=\s*["']?)[\w-]+)re", QRegularExpression::CaseInsensitiveOption);
    Exiger_Page(chemin);
    const QString avant = Html();
    QString html;
    qsizetype apres = 0;
    for (const QRegularExpressionMatch& trouve : lien.globalMatch(avant)) {
        const QImage image(Fichiers::Trouver_Dans(dossier, QUrl::fromPercentEncoding(trouve.captured(2).toUtf8())));
        if (image.isNull())
            continue;
        QBuffer octets;
        image.save(&octets, "png");
        html += avant.mid(apres, trouve.capturedStart() - apres) + trouve.captured(1) + "\"data:image/png;base64,"
            + QString::fromLatin1(octets.data().toBase64()) + '"';
        apres = trouve.capturedEnd();
    }
    html += avant.mid(apres);
    html.replace(jeu, "\\1utf-8");
    Fichiers::Ecrire(chemin, html.toUtf8());
    Ouvrir(chemin);
}

QString Editeur::Html() const
{
    return document()->isModified() ? toHtml() : source;
}

QByteArray Editeur::En_Pdf(QPageLayout::Orientation orientation) const
{
    QBuffer pdf;
    pdf.open(QIODevice::WriteOnly);
    {
        QPdfWriter papier(&pdf);
        papier.setPageLayout(QPageLayout(QPageSize(QPageSize::A4), orientation, {}));
        print(&papier);
    }
    return pdf.data();
}

void Editeur::Inserer_Image(const QString& chemin)
{
    QImageReader lecteur(chemin);
    lecteur.setAutoTransform(true);
    const bool photo = lecteur.format() == "jpeg";
    const QImage image = lecteur.read();
    if (image.isNull())
        throw Erreur(Traduit("%1 n'est pas une image.").arg(chemin));
    Inserer(image, photo ? "jpeg" : "png");
}

void Editeur::Inserer(const QImage& image, const QByteArray& format)
{
    QBuffer octets;
    (image.width() > largeur_gardee ? image.scaledToWidth(largeur_gardee, Qt::SmoothTransformation) : image).save(&octets, format.data());
    QTextImageFormat forme;
    forme.setName(QString::fromLatin1("data:image/" + format + ";base64," + octets.data().toBase64()));
    if (image.width() > largeur_montree)
        forme.setWidth(largeur_montree);
    textCursor().insertImage(forme);
}

// Looks where the sending does, so that a picture that is seen also travels.
QVariant Editeur::loadResource(int type, const QUrl& nom)
{
    if (type != QTextDocument::ImageResource || !nom.isRelative() || dossier.isEmpty())
        return {};
    const QImage image(Fichiers::Trouver_Dans(dossier, nom.path()));
    return image.isNull() ? QVariant() : QVariant(image);
}

bool Editeur::canInsertFromMimeData(const QMimeData* contenu) const
{
    return contenu->hasImage() || QTextEdit::canInsertFromMimeData(contenu);
}

void Editeur::insertFromMimeData(const QMimeData* contenu)
{
    if (contenu->hasImage() && !contenu->hasText())
        Inserer(qvariant_cast<QImage>(contenu->imageData()), "png");
    else
        TexteMisEnForme::insertFromMimeData(contenu);
}
}
