#include "convocation/rtf/Composition.h"

#include "platform/Twips.h"

#include <QAbstractTextDocumentLayout>
#include <QFontDatabase>
#include <QFontInfo>
#include <QFontMetricsF>
#include <QPainter>
#include <QTextBlock>
#include <QTextTable>
#include <QUrl>
#include <QUuid>

#include <set>
#include <span>

namespace Convocation
{
namespace
{
constexpr int ecart_neglige = 25;                                       // twips by which two rows may differ about one edge of a column
constexpr int marge_haute = 20;                                         // of a cell
constexpr int plus_large_table = largeur_ligne - 30;                    // with room for its lines
constexpr size_t plus_de_colonnes = 64, plus_de_cases_jointes = 4000;   // joining cells costs as much as the table is large

// What the system takes for a face that is not installed; "" when it knows nothing better than for any other name.
QString Remplacante(const QString& police)
{
    thread_local const QString quelconque = QFontInfo(QFont(QStringLiteral("Sans-Nom"))).family();
    const QString face = QFontInfo(QFont(police)).family();
    return face == quelconque ? QString() : face;
}

// Our own letters are written in Arial, for which the suite's pages have their face.
QStringList Familles(const QString& police)
{
    thread_local const QStringList installees = QFontDatabase::families();
    thread_local QHash<QString, QString> faces;
    QString& face = faces[police];
    if (face.isEmpty() && installees.contains(police, Qt::CaseInsensitive))
        face = police;
    if (face.isEmpty() && police != Aspect().police)
        face = Remplacante(police);
    if (face.isEmpty())
        face = police.contains("Courier") || police.contains("Mono") ? QStringLiteral("DejaVu Sans Mono") : QStringLiteral("Inter");
    return {face, QStringLiteral("Noto Sans Arabic UI"), QStringLiteral("DejaVu Sans")};
}

QTextCharFormat Format_De(const Aspect& aspect)
{
    constexpr QTextCharFormat::VerticalAlignment niveaux[]
        = {QTextCharFormat::AlignNormal, QTextCharFormat::AlignSuperScript, QTextCharFormat::AlignSubScript};
    QTextCharFormat format;
    format.setProperty(Propriete::Police, aspect.police);
    format.setFontFamilies(Familles(aspect.police));
    format.setFontPointSize(aspect.demi_points / 2.0);
    format.setFontHintingPreference(QFont::PreferNoHinting);
    format.setFontWeight(aspect.gras ? QFont::Bold : QFont::Normal);
    format.setFontItalic(aspect.italique);
    format.setFontUnderline(aspect.souligne);
    format.setFontStrikeOut(aspect.barre);
    format.setVerticalAlignment(niveaux[aspect.niveau]);
    if (aspect.couleur.isValid())
        format.setForeground(aspect.couleur);
    if (aspect.fond.isValid())
        format.setBackground(aspect.fond);
    return format;
}

QTextBlockFormat Format_De(const Format& f, double pixel)
{
    constexpr Qt::AlignmentFlag alignements[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight, Qt::AlignJustify};
    constexpr QTextOption::TabType types[] = {QTextOption::LeftTab, QTextOption::CenterTab, QTextOption::RightTab, QTextOption::LeftTab};
    QTextBlockFormat format;
    if (f.zone != Zone::Corps)
        format.setProperty(Propriete::Marginal, int(f.zone));
    format.setLayoutDirection(f.de_droite ? Qt::RightToLeft : Qt::LeftToRight);
    format.setAlignment(alignements[int(f.alignement)] | Qt::AlignAbsolute);
    format.setLeftMargin(std::max(0, f.gauche) / pixel);
    format.setRightMargin(std::max(0, f.droite) / pixel);
    format.setTextIndent(std::max(f.alinea, -std::max(0, f.de_droite ? f.droite : f.gauche)) / pixel);
    format.setTopMargin(f.avant / pixel);
    format.setBottomMargin(f.apres / pixel);
    if (f.saut)
        format.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
    if (f.interligne > 0)
        format.setLineHeight(f.interligne / interligne_pour_cent, QTextBlockFormat::ProportionalHeight);
    else if (f.interligne < 0)
        format.setLineHeight(-f.interligne / pixel, QTextBlockFormat::FixedHeight);
    if (f.fond.isValid())
        format.setBackground(f.fond);
    QList<QTextOption::Tab> taquets;
    for (const Taquet& taquet : f.taquets)
        taquets << QTextOption::Tab(taquet.position / pixel, types[int(taquet.alignement)]);
    if (!taquets.isEmpty())
        format.setTabPositions(taquets);
    return format;
}

// Gives the bytes that the picture takes in memory.
qint64 Poser_Objet(QTextCursor& curseur, const std::shared_ptr<const Objet>& objet)
{
    QImage image = objet->Image();
    if (image.isNull()) {   // its place stays visible
        image = QImage(1, 1, QImage::Format_RGB32);
        image.fill(QColor(0xE8ECF2));
    }
    const QSize taille = objet->taille.scaled(objet->taille.boundedTo(plus_grande_image), Qt::KeepAspectRatio);
    QTextImageFormat format;
    format.setName("objet:" + QUuid::createUuid().toString(QUuid::Id128));
    format.setWidth(std::max(1.0, taille.width() / Twips_Par_Pixel()));
    format.setHeight(std::max(1.0, taille.height() / Twips_Par_Pixel()));
    curseur.document()->addResource(QTextDocument::ImageResource, format.name(), image);
    curseur.document()->addResource(Propriete::Ressource_Objet, Propriete::Adresse_Objet(format.name()), QVariant::fromValue(objet));
    curseur.insertImage(format);
    return image.sizeInBytes();
}

// Rows with cells of their own widths, on one grid of columns.
class Grille
{
public:
    // As many rows as make one table.
    explicit Grille(std::span<const Bloc> blocs)
    {
        for (const Bloc& bloc : blocs) {
            const auto* rangee = std::get_if<Rangee>(&bloc);
            if (!rangee || Zone_De(bloc) != Zone_De(blocs.front()) || !Accueillir(*rangee))
                break;
            rangees.push_back(rangee);
        }
    }

    int Colonnes() const { return int(bords.size()) - 1; }
    int Bord(int position) const { return int(std::distance(bords.begin(), bords.lower_bound(position - ecart_neglige))); }

    std::vector<const Rangee*> rangees;
    std::set<int> bords;

private:
    bool Accueillir(const Rangee& rangee)
    {
        std::set<int> avec = bords;
        const auto ajouter = [&](int position) {
            if (const auto proche = avec.lower_bound(position - ecart_neglige); proche == avec.end() || *proche > position + ecart_neglige)
                avec.insert(position);
        };
        ajouter(rangee.debut);
        bool jointes = irreguliere;
        for (const Cellule& cellule : rangee.cellules) {
            ajouter(cellule.fin);
            jointes |= cellule.prolonge;
        }
        jointes |= avec.size() != rangee.cellules.size() + 1 || (!rangees.empty() && avec.size() != bords.size());
        const bool a_part = !rangees.empty()
            && (rangee.de_droite != rangees.front()->de_droite || rangee.cellules.front().paragraphes.front().format.saut
                || avec.size() > plus_de_colonnes + 1 || (jointes && rangees.size() * avec.size() > plus_de_cases_jointes));
        if (a_part)
            return false;
        bords = std::move(avec);
        irreguliere = jointes;
        return true;
    }

    bool irreguliere = false;
};

// Where a cell lies on the grid, as seen on paper.
struct Case
{
    const Cellule* cellule;
    int rangee, colonne, largeur, hauteur = 1;
};

std::vector<Case> Placer(const Grille& grille)
{
    std::vector<Case> cases;
    std::vector<size_t> dernieres(size_t(grille.Colonnes()), SIZE_MAX);   // the case that last began in each column
    for (int rang = 0; const Rangee* rangee : grille.rangees) {
        int debut = grille.Bord(rangee->debut);
        for (const Cellule& cellule : rangee->cellules) {
            const int fin = grille.Bord(cellule.fin);
            if (fin <= debut)
                continue;
            const Case ici{&cellule, rang, rangee->de_droite ? grille.Colonnes() - fin : debut, fin - debut};
            size_t& dessus = dernieres[size_t(ici.colonne)];
            if (cellule.prolonge && dessus != SIZE_MAX && cases[dessus].largeur == ici.largeur
                && cases[dessus].rangee + cases[dessus].hauteur == rang) {
                ++cases[dessus].hauteur;
            } else {
                dessus = cases.size();
                cases.push_back(ici);
            }
            debut = fin;
        }
        ++rang;
    }
    return cases;
}

class Compositeur
{
public:
    Compositeur(QTextDocument& document, Usage usage) : curseur(&document), usage(usage) {}

    // A QTextDocument has a paragraph before and after each table, and gives it no height while it is empty. An empty paragraph
    // of the letter therefore never takes that place.
    void Composer(const Lettre& lettre)
    {
        curseur.beginEditBlock();
        enum { Debut, Apres_Table, Apres_Texte, Apres_Vide } ou = Debut;
        for (std::span<const Bloc> reste = lettre; !reste.empty();) {
            if (const auto* paragraphe = std::get_if<Paragraphe>(&reste.front())) {
                const bool vide = paragraphe->morceaux.empty();
                if (ou != Debut && (ou != Apres_Table || vide))
                    curseur.insertBlock();
                Ecrire(*paragraphe, true);
                ou = vide ? Apres_Vide : Apres_Texte;
                reste = reste.subspan(1);
                continue;
            }
            if (ou == Apres_Vide)
                curseur.insertBlock({}, {});
            const Grille grille(reste);
            reste = reste.subspan(grille.rangees.size());
            Poser_Table(grille, reste.empty() ? nullptr : std::get_if<Paragraphe>(&reste.front()));
            ou = Apres_Table;
        }
        curseur.endEditBlock();
    }

private:
    // The first paragraph of a cell takes the look of its end from the cell.
    void Ecrire(const Paragraphe& paragraphe, bool avec_marque)
    {
        Format format = paragraphe.format;
        format.saut &= !en_table;
        curseur.setBlockFormat(Format_De(format, pixel));
        if (avec_marque)
            curseur.setBlockCharFormat(Format_De(paragraphe.marque));
        // Beside digits a face may take signs of another shape, which a PDF cannot tell as text: "08:30" would be copied as "08 30".
        const bool brut = usage == Usage::Papier && std::ranges::all_of(paragraphe.Texte(), [&](QChar c) {
            return c.script() <= QChar::Script_Latin && !(format.de_droite && c.hasMirrored());
        });
        for (const Morceau& morceau : paragraphe.morceaux) {
            if (!morceau.objet) {
                QTextCharFormat lettres = Format_De(morceau.aspect);
                if (brut)
                    lettres.setFontStyleStrategy(QFont::PreferNoShaping);
                curseur.insertText(morceau.texte, lettres);
            } else if ((octets_images += Poser_Objet(curseur, morceau.objet)) > plus_d_octets_images) {
                throw Demesure();
            }
        }
        curseur.block().setUserState(paragraphe.repere);
    }

    // A table that is wider than the paper is narrowed to it.
    QTextTableFormat Format_Table(const Grille& grille) const
    {
        const Rangee& premiere = *grille.rangees.front();
        const QList<int> bords(grille.bords.begin(), grille.bords.end());
        const int etendue = bords.last() - bords.first(), largeur = std::min(etendue, plus_large_table);
        const double retrait = std::clamp(bords.first(), 0, plus_large_table - largeur) / pixel;
        QList<QTextLength> colonnes;
        for (qsizetype i = 1; i < bords.size(); ++i)
            colonnes << QTextLength(QTextLength::PercentageLength, 100.0 * (bords[i] - bords[i - 1]) / etendue);
        if (premiere.de_droite)
            std::ranges::reverse(colonnes);

        QTextTableFormat format;
        format.setProperty(Propriete::Bords, QVariant::fromValue(bords));
        format.setProperty(Propriete::De_Droite, premiere.de_droite);
        format.setColumnWidthConstraints(colonnes);
        format.setBorder(0);
        format.setBorderCollapse(true);
        format.setCellSpacing(0);
        format.setAlignment(premiere.centree ? Qt::AlignHCenter : Qt::AlignLeft);
        const double avant = premiere.centree ? 0 : premiere.de_droite ? (plus_large_table - largeur) / pixel - retrait : retrait;
        format.setLeftMargin(avant);
        format.setWidth(largeur / pixel + avant);
        const auto corps = std::ranges::find_if_not(grille.rangees, &Rangee::entete);
        format.setHeaderRowCount(corps == grille.rangees.end() ? 0 : int(corps - grille.rangees.begin()));
        if (premiere.cellules.front().paragraphes.front().format.saut)
            format.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
        return format;
    }

    // A QTextTable knows no least height: the cell's padding makes up for what its lines lack.
    QTextTableCellFormat Format_Cellule(const Cellule& cellule, const Rangee& rangee) const
    {
        constexpr QTextCharFormat::VerticalAlignment aplombs[]
            = {QTextCharFormat::AlignTop, QTextCharFormat::AlignMiddle, QTextCharFormat::AlignBottom};
        constexpr int twips_par_demi_point = 12;   // of a line, with its leading
        QTextTableCellFormat format;
        format.merge(Format_De(cellule.paragraphes.front().marque));
        format.setProperty(Propriete::Hauteur, rangee.hauteur);
        format.setProperty(Propriete::Marge, cellule.marge);
        format.setVerticalAlignment(aplombs[cellule.aplomb]);
        format.clearBackground();
        if (cellule.fond.isValid())
            format.setBackground(cellule.fond);

        int manque = rangee.hauteur - 2 * marge_haute;
        for (const Paragraphe& paragraphe : cellule.paragraphes)
            manque = std::max(
                0, manque - paragraphe.marque.demi_points * twips_par_demi_point * int(1 + paragraphe.Texte().count(QChar::LineSeparator)));
        const int dessus = manque * int(cellule.aplomb) / 2;
        format.setPadding(cellule.marge / pixel);
        format.setTopPadding((marge_haute + dessus) / pixel);
        format.setBottomPadding((marge_haute + manque - dessus) / pixel);

        const auto border = [&](Cellule::Cote cote, int epaisseur, int style, int encre) {
            const Trait& trait = cellule.traits[cote];
            if (trait.epaisseur == 0)
                return;
            format.setProperty(epaisseur, std::max(1.0, std::round(trait.epaisseur / pixel)));   // parts of a pixel leave gaps
            format.setProperty(style, int(QTextFrameFormat::BorderStyle_Solid));
            format.setProperty(encre, QBrush(trait.couleur.isValid() ? trait.couleur : QColor(Qt::black)));
        };
        using F = QTextFormat;
        border(Cellule::Haut, F::TableCellTopBorder, F::TableCellTopBorderStyle, F::TableCellTopBorderBrush);
        border(Cellule::Bas, F::TableCellBottomBorder, F::TableCellBottomBorderStyle, F::TableCellBottomBorderBrush);
        const auto gauche = rangee.de_droite ? Cellule::Fin : Cellule::Debut, droite = rangee.de_droite ? Cellule::Debut : Cellule::Fin;
        border(gauche, F::TableCellLeftBorder, F::TableCellLeftBorderStyle, F::TableCellLeftBorderBrush);
        border(droite, F::TableCellRightBorder, F::TableCellRightBorderStyle, F::TableCellRightBorderBrush);
        return format;
    }

    // A QTextDocument ignores the space that paragraphs ask for beside a table: the table takes it.
    void Poser_Table(const Grille& grille, const Paragraphe* suivant)
    {
        QTextTableFormat format = Format_Table(grille);
        format.setTopMargin(curseur.blockFormat().bottomMargin());
        format.setBottomMargin(suivant && !suivant->format.saut ? suivant->format.avant / pixel : 0);
        QTextTable* table = curseur.insertTable(int(grille.rangees.size()), std::max(1, grille.Colonnes()), format);
        const std::vector<Case> cases = Placer(grille);
        for (const Case& c : cases)
            if (c.largeur > 1 || c.hauteur > 1)
                table->mergeCells(c.rangee, c.colonne, c.hauteur, c.largeur);
        en_table = true;
        for (const Case& c : cases) {
            QTextTableCell cellule = table->cellAt(c.rangee, c.colonne);
            cellule.setFormat(Format_Cellule(*c.cellule, *grille.rangees[size_t(c.rangee)]));
            curseur = cellule.firstCursorPosition();
            for (const Paragraphe& paragraphe : c.cellule->paragraphes) {
                const bool suite = &paragraphe != &c.cellule->paragraphes.front();
                if (suite)
                    curseur.insertBlock();
                Ecrire(paragraphe, suite);
            }
        }
        en_table = false;
        curseur.movePosition(QTextCursor::End);
    }

    QTextCursor curseur;
    const Usage usage;
    const double pixel = Twips_Par_Pixel();
    bool en_table = false;
    qint64 octets_images = 0;
};
}

// Faces are sized for the screen, whatever is drawn on.
double Twips_Par_Pixel()
{
    return Twips::par_pouce / QFontMetricsF(QFont()).fontDpi();
}

std::unique_ptr<QTextDocument> Composer(const Lettre& lettre, Usage usage)
{
    auto document = std::make_unique<QTextDocument>();
    document->setUndoRedoEnabled(false);
    document->setDocumentMargin(0);
    document->setDefaultFont(Format_De(Aspect{.demi_points = 20}).font());
    QTextOption options;
    options.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    options.setUseDesignMetrics(true);
    options.setTabStopDistance(Twips::par_pouce / 2 / Twips_Par_Pixel());
    document->setDefaultTextOption(options);
    Compositeur(*document, usage).Composer(lettre);
    document->setUndoRedoEnabled(usage == Usage::Saisie);
    document->setModified(false);
    return document;
}

// A wide picture gets a paragraph of its own: a line that it does not fit on would take its height all the same.
void Inserer(QTextCursor& curseur, const std::shared_ptr<const Objet>& objet)
{
    const bool large = objet->taille.width() > largeur_ligne / 2;
    QTextBlockFormat suite = curseur.blockFormat();
    suite.setPageBreakPolicy(QTextFormat::PageBreak_Auto);
    curseur.beginEditBlock();
    curseur.removeSelectedText();
    if (large && !curseur.atBlockStart())
        curseur.insertBlock(suite);
    Poser_Objet(curseur, objet);
    if (large && !curseur.atBlockEnd())
        curseur.insertBlock(suite);
    curseur.endEditBlock();
}

void Imprimer_Plage(Page& page, const std::shared_ptr<QTextDocument>& document, const QRectF& partie, const QPoint& coin, double echelle)
{
    page.Peindre([=, pixel = Twips_Par_Pixel() * echelle](QPainter& peintre) {
        peintre.translate(coin);
        peintre.scale(pixel, pixel);
        peintre.translate(-partie.topLeft());
        peintre.setClipRect(partie.adjusted(-2, 0, 2, 0));
        QAbstractTextDocumentLayout::PaintContext dessin;
        dessin.clip = partie.adjusted(0, 0, 0, -1);   // or the line that begins the next page is written here too, unseen
        dessin.palette.setColor(QPalette::Text, Qt::black);
        document->documentLayout()->draw(&peintre, dessin);
    });
}

QUrl Propriete::Adresse_Objet(const QString& nom_image)
{
    return QUrl(nom_image + "-source");
}
}
