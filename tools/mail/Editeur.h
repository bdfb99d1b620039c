#pragma once

#include "controls/forms/TexteLong.h"

#include <QPageLayout>

namespace Ostrevy
{
// The body of the message, an HTML page. Editing rewrites the page in the editor's own HTML, so one that was not edited is saved
// and sent as it was read. Pictures that are put in become part of the page.
class Editeur : public TexteMisEnForme
{
public:
    Editeur();

    void Ouvrir(const QString& chemin);
    void Enregistrer(const QString& chemin);
    void Enregistrer_Sous(const QString& chemin);   // with the pictures of the page in it, which lie beside the old file
    QString Html() const;
    QByteArray En_Pdf(QPageLayout::Orientation orientation) const;

    void Basculer_Gras() { setFontWeight(fontWeight() > QFont::Normal ? QFont::Normal : QFont::Bold); }
    void Basculer_Italique() { setFontItalic(!fontItalic()); }
    void Basculer_Souligne() { setFontUnderline(!fontUnderline()); }
    void Inserer_Image(const QString& chemin);

protected:
    QVariant loadResource(int type, const QUrl& nom) override;
    bool canInsertFromMimeData(const QMimeData* contenu) const override;
    void insertFromMimeData(const QMimeData* contenu) override;

private:
    void Inserer(const QImage& image, const QByteArray& format);

    QString source;    // the page as its file has it
    QString dossier;   // … and where its pictures lie
};
}
