// Makes the manual in each language, with a page of contents, links and bookmarks: notice <folder of the chapters> <folder of the suite>

#include "common/output/Manuel.h"
#include "platform/Fichiers.h"

#include <QAbstractTextDocumentLayout>
#include <QGuiApplication>
#include <QPainter>
#include <QPdfWriter>
#include <QRegularExpression>
#include <QTextDocument>
#include <QTextBlock>
#include <QTextFrame>
#include <QTextTable>

#include <cstdio>

namespace
{
// A chapter of the contents: where its entry stands, and where it begins. In points, from the top of the first page.
struct Renvoi
{
    QString titre;
    QRectF entree;
    double debut = 0;
};

constexpr double largeur = 595, hauteur = 842, marge = 57;   // A4, in points

int Colonne_Titres(Langue langue)
{
    return langue == Langue::Arabe ? 1 : 0;
}

// A table before the first chapter: titles, and places for their pages.
QTextTable* Inserer_Sommaire(QTextDocument& notice, const QStringList& titres, Langue langue)
{
    QTextCursor curseur(&notice);
    const QTextBlockFormat titre = curseur.blockFormat();
    const QTextCharFormat lettres = curseur.charFormat();
    curseur.insertText(ParLangue("Sommaire", "المحتويات", "Contents")[langue]);
    curseur.insertBlock();
    QTextTableFormat format;
    format.setBorder(0);
    format.setCellPadding(3);
    format.setWidth(QTextLength(QTextLength::PercentageLength, 100));
    const bool arabe = langue == Langue::Arabe;
    format.setColumnWidthConstraints(
        {QTextLength(QTextLength::PercentageLength, arabe ? 8 : 92), QTextLength(QTextLength::PercentageLength, arabe ? 92 : 8)});
    QTextTable* table = curseur.insertTable(int(titres.size()), 2, format);
    QTextBlockFormat ligne;
    ligne.setLayoutDirection(arabe ? Qt::RightToLeft : Qt::LeftToRight);
    for (int rang = 0; rang < titres.size(); ++rang)
        for (int colonne = 0; colonne < 2; ++colonne) {
            QTextCursor cellule = table->cellAt(rang, colonne).firstCursorPosition();
            cellule.setBlockFormat(ligne);
            cellule.insertText(colonne == Colonne_Titres(langue) ? titres[rang] : "00", QTextCharFormat());
        }
    // The first chapter begins a page like the others.
    QTextCursor premier(table->lastCursorPosition().block().next());
    QTextBlockFormat haut = titre;
    haut.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
    premier.setBlockFormat(haut);
    premier.setBlockCharFormat(lettres);
    return table;
}

// Where its first line stands, which is moved within the block when it does not fit on the page.
int Page_De(const QTextDocument& notice, const QTextBlock& bloc)
{
    const double haut = notice.documentLayout()->blockBoundingRect(bloc).top();   // which lays it out
    return int((haut + (bloc.layout()->lineCount() > 0 ? bloc.layout()->lineAt(0).y() : 0)) / notice.pageSize().height());
}

// A heading goes to the next page with the text that it is for.
void Garder_Titres(QTextDocument& notice)
{
    for (QTextBlock bloc = notice.begin(); bloc.isValid(); bloc = bloc.next())
        if (bloc.blockFormat().headingLevel() > 1 && Page_De(notice, bloc) != Page_De(notice, bloc.next())) {
            QTextBlockFormat format = bloc.blockFormat();
            format.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
            QTextCursor(bloc).setBlockFormat(format);
            notice.markContentsDirty(0, notice.characterCount());   // else pages after it are laid out over one another
        }
}

std::vector<Renvoi> Dessiner(QPdfWriter& papier, QTextDocument& notice, const QStringList& titres, Langue langue)
{
    QTextTable* sommaire = Inserer_Sommaire(notice, titres, langue);
    const double point = papier.logicalDpiX() / 72.0;
    notice.documentLayout()->setPaintDevice(&papier);
    notice.setPageSize(QSizeF(papier.width(), papier.height()));
    QTextFrameFormat feuille = notice.rootFrame()->frameFormat();
    feuille.setMargin(marge * 96 / 72);   // which the layout scales
    notice.rootFrame()->setFrameFormat(feuille);
    Garder_Titres(notice);

    const auto place = [&](const QTextBlock& bloc) {
        const QRectF cadre = notice.documentLayout()->blockBoundingRect(bloc);
        return QRectF(cadre.topLeft() / point, cadre.size() / point);
    };
    std::vector<Renvoi> renvois;
    for (QTextBlock bloc = sommaire->lastCursorPosition().block().next(); bloc.isValid(); bloc = bloc.next())
        if (bloc.blockFormat().headingLevel() == 1)
            renvois.push_back({.titre = bloc.text(), .entree = {}, .debut = place(bloc).top()});
    for (int rang = 0; rang < int(renvois.size()); ++rang) {
        QTextCursor numero = sommaire->cellAt(rang, 1 - Colonne_Titres(langue)).firstCursorPosition();
        numero.movePosition(QTextCursor::EndOfBlock, QTextCursor::KeepAnchor);
        numero.insertText(QString::number(int(renvois[size_t(rang)].debut / hauteur) + 1));
        renvois[size_t(rang)].entree = place(sommaire->cellAt(rang, Colonne_Titres(langue)).firstCursorPosition().block());
    }

    QPainter peintre(&papier);
    QFont chiffres = notice.defaultFont();
    chiffres.setPointSize(8);
    notice.markContentsDirty(0, notice.characterCount());   // the numbers have left the last chapter without its lines
    for (int page = 0; page < notice.pageCount(); ++page) {
        if (page > 0)
            papier.newPage();
        const QRectF montree(0, double(page) * papier.height(), papier.width(), papier.height());
        peintre.save();
        peintre.translate(0, -montree.top());
        notice.drawContents(&peintre, montree);
        peintre.restore();
        peintre.setFont(chiffres);
        peintre.drawText(
            QRectF(0, papier.height() - marge * point, papier.width(), marge * point / 2), Qt::AlignCenter, QString::number(page + 1));
    }
    return renvois;
}

// Qt writes neither links within a document nor bookmarks: they are added as an update at the end of its file.
QByteArray Relier(const QByteArray& pdf, const std::vector<Renvoi>& renvois)
{
    const auto nombre = [&](const char* forme, const QByteArray& texte) {
        return QRegularExpression(forme).match(QString::fromLatin1(texte)).captured(1).toInt();
    };
    const auto objet = [&](int numero) {
        const qsizetype debut = pdf.indexOf('\n' + QByteArray::number(numero) + " 0 obj");
        return pdf.mid(debut, pdf.indexOf("endobj", debut) - debut);
    };
    const QByteArray fin = pdf.mid(pdf.lastIndexOf("trailer"));
    const int racine = nombre("/Root (\\d+) 0 R", fin), catalogue = nombre("/Pages (\\d+) 0 R", objet(racine));
    int libre = nombre("/Size (\\d+)", fin);
    QList<int> pages;
    for (const auto& page :
        QRegularExpression("(\\d+) 0 R").globalMatch(QString::fromLatin1(objet(catalogue)).section("/Kids", 1).section(']', 0, 0)))
        pages << page.captured(1).toInt();

    const auto vers = [&](const Renvoi& renvoi) {
        const int page = int(renvoi.debut / hauteur);
        return QStringLiteral("[%1 0 R /XYZ null %2 null]").arg(pages.value(page)).arg(int(hauteur * (page + 1) - renvoi.debut)).toLatin1();
    };
    std::map<int, QByteArray> objets;
    const int signets = libre++;
    QByteArray liens;
    for (size_t rang = 0; rang < renvois.size(); ++rang) {
        const Renvoi& renvoi = renvois[rang];
        QByteArray titre = "FEFF";
        for (const QChar lettre : renvoi.titre)
            titre += QByteArray::number(lettre.unicode(), 16).rightJustified(4, '0').toUpper();
        const int numero = libre + int(rang);
        objets[numero] = "<< /Title <" + titre + "> /Parent " + QByteArray::number(signets) + " 0 R /Dest " + vers(renvoi)
            + (rang > 0 ? " /Prev " + QByteArray::number(numero - 1) + " 0 R" : QByteArray())
            + (rang + 1 < renvois.size() ? " /Next " + QByteArray::number(numero + 1) + " 0 R" : QByteArray()) + " >>";
        liens += QStringLiteral("<< /Type /Annot /Subtype /Link /Border [0 0 0] /Rect [%1 %2 %3 %4] /Dest ")
                     .arg(int(marge))
                     .arg(int(hauteur - renvoi.entree.bottom()))
                     .arg(int(largeur - marge))
                     .arg(int(hauteur - renvoi.entree.top()))
                     .toLatin1()
            + vers(renvoi) + " >>\n";
    }
    objets[signets] = QStringLiteral("<< /Type /Outlines /First %1 0 R /Last %2 0 R /Count %3 >>")
                          .arg(libre)
                          .arg(libre + int(renvois.size()) - 1)
                          .arg(renvois.size())
                          .toLatin1();
    objets[racine] = QStringLiteral("<< /Type /Catalog /Pages %1 0 R /Outlines %2 0 R /PageMode /UseOutlines >>")
                         .arg(catalogue)
                         .arg(signets)
                         .toLatin1();
    objets[nombre("/Annots (\\d+) 0 R", objet(pages.value(0)))] = "[\n" + liens + "]";

    QByteArray sortie = pdf, table = "xref\n";
    for (const auto& [numero, contenu] : objets) {
        table += QByteArray::number(numero) + " 1\n" + QByteArray::number(sortie.size()).rightJustified(10, '0') + " 00000 n \n";
        sortie += QByteArray::number(numero) + " 0 obj\n" + contenu + "\nendobj\n";
    }
    const qsizetype debut_table = sortie.size();
    return sortie + table
        + QStringLiteral("trailer\n<< /Size %1 /Root %2 0 R /Info %5 0 R /Prev %3 >>\nstartxref\n%4\n%%EOF\n")
              .arg(libre + int(renvois.size()))
              .arg(racine)
              .arg(nombre("startxref\\s+(\\d+)", fin))
              .arg(debut_table)
              .arg(nombre("/Info (\\d+) 0 R", fin))
              .toLatin1();
}
}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return std::fputs("notice <manuel> <suite>\n", stderr), 2;
    const size_t nombre = Manuel::Lire(arguments[1], Langue::Francais).size();
    for (const Langue langue : {Langue::Francais, Langue::Anglais, Langue::Arabe}) {
        const std::vector<Manuel::Chapitre> chapitres = Manuel::Lire(arguments[1], langue);
        if (chapitres.size() != nombre)
            return std::fputs("Every chapter of the manual stands in three languages: .fr.md, .en.md, .ar.md\n", stderr), 1;
        QStringList titres;
        for (const Manuel::Chapitre& chapitre : chapitres)
            titres << chapitre.titre;
        QTextDocument notice;
        Manuel::Composer(notice, chapitres, langue);
        const QString fichier = arguments[2] + '/' + Manuel::Fichier_Pdf(langue);
        std::vector<Renvoi> renvois;
        {
            QPdfWriter papier(fichier);
            papier.setPageSize(QPageSize(QPageSize::A4));
            papier.setPageMargins({});   // the document brings its own
            papier.setTitle("Trevalmora");
            renvois = Dessiner(papier, notice, titres, langue);
        }
        Fichiers::Ecrire(fichier, Relier(Fichiers::Lire(fichier), renvois));
    }
}
