#include "common/output/Manuel.h"

#include "common/look/Couleurs.h"
#include "platform/Fichiers.h"

#include <QDir>
#include <QRegularExpression>
#include <QTextBlock>
#include <QTextCursor>
#include <QTextDocument>
#include <QTextList>

namespace
{
QString Code(Langue langue)
{
    return ParLangue("fr", "ar", "en")[langue];
}

// Qt turns the label of a right-to-left item round (".1") and then lays it out from the right, so that the dot comes before the number.
void Redresser_Numero(const QTextBlock& bloc)
{
    QTextList* liste = bloc.textList();
    if (!liste || !liste->itemText(bloc).startsWith('.'))
        return;
    QTextListFormat format = liste->format();
    format.setNumberPrefix(".");
    format.setNumberSuffix("");
    liste->setFormat(format);
}

void Habiller(const QTextBlock& bloc, Langue langue)
{
    QTextCursor curseur(bloc);
    QTextBlockFormat format = bloc.blockFormat();
    const int niveau = format.headingLevel();
    format.setLayoutDirection(langue == Langue::Arabe ? Qt::RightToLeft : Qt::LeftToRight);
    format.setTopMargin(niveau > 1 ? 14 : 0);
    format.setBottomMargin(bloc.textList() && bloc.next().textList() ? 4 : 8);
    if (niveau == 1 && bloc.position() > 0)
        format.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
    curseur.setBlockFormat(format);
    Redresser_Numero(bloc);
    if (niveau == 0)
        return;
    QTextCharFormat titre;
    titre.setForeground(QColor(Couleurs::Marine));
    curseur.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
    curseur.mergeCharFormat(titre);
}
}

std::vector<Manuel::Chapitre> Manuel::Lire(const QString& dossier, Langue langue)
{
    std::vector<Chapitre> chapitres;
    for (const QFileInfo& fichier : QDir(dossier).entryInfoList({"*." + Code(langue) + ".md"}, QDir::Files, QDir::Name)) {
        const QString texte = QString::fromUtf8(Fichiers::Lire(fichier.filePath()));
        chapitres.push_back({fichier.baseName().section('-', 1), texte.section('\n', 0, 0).remove('#').trimmed(), texte});
    }
    return chapitres;
}

void Manuel::Composer(QTextDocument& document, const std::vector<Chapitre>& chapitres, Langue langue)
{
    QFont police;
    police.setFamilies({"Inter", "Noto Sans Arabic UI"});
    police.setPointSize(10);
    document.setDefaultFont(police);
    QTextOption options = document.defaultTextOption();
    options.setTextDirection(langue == Langue::Arabe ? Qt::RightToLeft : Qt::LeftToRight);
    document.setDefaultTextOption(options);
    QString texte;
    for (const Chapitre& chapitre : chapitres)
        texte += chapitre.texte + "\n\n";
    for (const QString signe : {"»", ":", ";"})   // French sets them off by a blank, at which no line may end
        texte.replace(' ' + signe, QChar(QChar::Nbsp) + signe);
    if (langue == Langue::Arabe)   // what is to be typed keeps its signs at their ends
        texte.replace(QRegularExpression("(`[^`\n]+`)"), QChar(0x200E) + QString("\\1") + QChar(0x200E));
    document.setMarkdown(texte.replace("« ", QString("«") + QChar(QChar::Nbsp)));
    for (QTextBlock bloc = document.begin(); bloc.isValid(); bloc = bloc.next())
        Habiller(bloc, langue);
}

QString Manuel::Fichier_Pdf(Langue langue)
{
    return langue == Langue::Francais ? "notice.pdf" : "notice_" + Code(langue) + ".pdf";
}
