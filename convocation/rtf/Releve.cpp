#include "convocation/rtf/Composition.h"

#include <QTextBlock>
#include <QTextList>
#include <QTextTable>
#include <QUrl>

namespace Convocation
{
namespace
{
QColor Couleur_De(const QBrush& encre)
{
    return encre.style() == Qt::NoBrush ? QColor() : encre.color();
}

// What was pasted from another program has none of our own properties.
Aspect Aspect_De(const QTextCharFormat& format, const QColor& fond_cellule)
{
    const QString nommee = format.stringProperty(Propriete::Police), montree = format.fontFamilies().toStringList().value(0);
    const QColor fond = Couleur_De(format.background());
    return {
        .police = !nommee.isEmpty()                   ? nommee
            : montree.isEmpty() || montree == "Inter" ? Aspect().police
                                                      : montree,
        .demi_points = format.fontPointSize() > 0 ? qRound(2 * format.fontPointSize()) : 20,
        .gras = format.fontWeight() > QFont::Medium,
        .italique = format.fontItalic(),
        .souligne = format.fontUnderline(),
        .barre = format.fontStrikeOut(),
        .niveau = format.verticalAlignment() == QTextCharFormat::AlignSuperScript ? Aspect::Exposant
            : format.verticalAlignment() == QTextCharFormat::AlignSubScript       ? Aspect::Indice
                                                                                  : Aspect::Normal,
        .couleur = Couleur_De(format.foreground()),
        .fond = fond == fond_cellule ? QColor() : fond,
    };
}

Alignement Alignement_De(Qt::Alignment alignement, bool de_droite)
{
    if (alignement & (Qt::AlignHCenter | Qt::AlignJustify))
        return alignement & Qt::AlignHCenter ? Alignement::Centre : Alignement::Justifie;
    const bool inverse = de_droite && !(alignement & Qt::AlignAbsolute);
    return bool(alignement & Qt::AlignRight) != inverse ? Alignement::Droite : Alignement::Gauche;
}

class Releveur
{
public:
    explicit Releveur(const QTextDocument& document) : document(document) {}

    // Empty paragraphs that touch a table are the document's own, not the letter's.
    Lettre Relever()
    {
        bool apres_table = false;
        for (auto ici = document.rootFrame()->begin(); !ici.atEnd(); ++ici) {
            auto suivant = ici;
            const bool avant_table = !(++suivant).atEnd() && suivant.currentFrame();
            if (const auto* table = qobject_cast<QTextTable*>(ici.currentFrame()))
                Relever(*table);
            else if (const QTextFrame* cadre = ici.currentFrame())
                for (Paragraphe& paragraphe : Entre(cadre->firstPosition(), cadre->lastPosition(), {}))
                    lettre.emplace_back(std::move(paragraphe));
            else if (ici.currentBlock().length() > 1 || !(apres_table || avant_table))
                lettre.emplace_back(Paragraphe_De(ici.currentBlock(), {}));
            apres_table = ici.currentFrame();
        }
        // Whoever has replaced the whole text has not written a header.
        if (std::ranges::count(lettre, Zone::Corps, Zone_De) == 0)
            for (Bloc& bloc : lettre)
                for (Paragraphe* paragraphe : Paragraphes(bloc))
                    paragraphe->format.zone = Zone::Corps;
        return std::move(lettre);
    }

private:
    int Twips(double pixels) const { return qRound(pixels * pixel); }

    Format Format_De(const QTextBlock& bloc) const
    {
        const QTextBlockFormat f = bloc.blockFormat();
        const bool de_droite = bloc.textDirection() == Qt::RightToLeft;
        Format format{
            .zone = f.hasProperty(Propriete::Marginal) ? Zone(f.intProperty(Propriete::Marginal)) : Zone::Corps,
            .alignement = Alignement_De(f.alignment(), de_droite),
            .de_droite = de_droite,
            .saut = f.pageBreakPolicy().testFlag(QTextFormat::PageBreak_AlwaysBefore),
            .gauche = Twips(f.leftMargin()),
            .droite = Twips(f.rightMargin()),
            .alinea = Twips(f.textIndent()),
            .avant = Twips(f.topMargin()),
            .apres = Twips(f.bottomMargin()),
            .interligne = f.lineHeightType() == QTextBlockFormat::ProportionalHeight ? qRound(f.lineHeight() * interligne_pour_cent)
                : f.lineHeightType() == QTextBlockFormat::FixedHeight                ? -Twips(f.lineHeight())
                                                                                     : 0,
            .fond = Couleur_De(f.background()),
        };
        for (const QTextOption::Tab& taquet : f.tabPositions())
            format.taquets.push_back({Twips(taquet.position),
                taquet.type == QTextOption::LeftTab         ? Alignement::Gauche
                    : taquet.type == QTextOption::CenterTab ? Alignement::Centre
                                                            : Alignement::Droite});
        return format;
    }

    std::shared_ptr<const Objet> Objet_De(const QTextImageFormat& format) const
    {
        const QVariant source = document.resource(Propriete::Ressource_Objet, Propriete::Adresse_Objet(format.name()));
        if (auto objet = source.value<std::shared_ptr<const Objet>>())
            return objet;
        const QVariant ressource = document.resource(QTextDocument::ImageResource, format.name());
        const QImage image
            = ressource.typeId() == QMetaType::QByteArray ? QImage::fromData(ressource.toByteArray()) : ressource.value<QImage>();
        return image.isNull() ? nullptr : Objet::De_Image(image, {Twips(format.width()), Twips(format.height())});
    }

    Paragraphe Paragraphe_De(const QTextBlock& bloc, const QColor& fond_cellule) const
    {
        Paragraphe paragraphe{.format = Format_De(bloc), .marque = Aspect_De(bloc.charFormat(), fond_cellule)};
        if (const QTextList* liste = bloc.textList()) {   // pasted: a letter has no lists, but keeps their numbers and dots
            paragraphe.format.gauche += Twips(liste->format().indent() * document.indentWidth());
            const bool numerotee = liste->format().style() <= QTextListFormat::ListDecimal;   // Qt gives a dot's text as "."
            paragraphe.Ajouter((numerotee ? liste->itemText(bloc) : QStringLiteral("•")) + ' ', paragraphe.marque);
        }
        for (auto i = bloc.begin(); !i.atEnd(); ++i) {
            const QTextCharFormat format = i.fragment().charFormat();
            if (!format.isImageFormat())
                paragraphe.Ajouter(i.fragment().text(), Aspect_De(format, fond_cellule));
            else if (const auto objet = Objet_De(format.toImageFormat()))
                paragraphe.morceaux.insert(paragraphe.morceaux.end(), size_t(i.fragment().length()),
                    {QString(QChar::ObjectReplacementCharacter), paragraphe.marque, objet});
        }
        return paragraphe;
    }

    // A table inside a cell becomes lines of that cell.
    std::vector<Paragraphe> Entre(int debut, int fin, const QColor& fond_cellule) const
    {
        std::vector<Paragraphe> paragraphes;
        for (QTextBlock bloc = document.findBlock(debut); bloc.isValid() && bloc.position() <= fin; bloc = bloc.next())
            paragraphes.push_back(Paragraphe_De(bloc, fond_cellule));
        return paragraphes;
    }

    Cellule Cellule_De(const QTextTableCell& lue, bool de_droite, bool prolonge) const
    {
        const QTextTableCellFormat f = lue.format().toTableCellFormat();
        const auto trait = [&](double epaisseur, const QBrush& encre) { return Trait{Twips(epaisseur), Couleur_De(encre)}; };
        const Trait gauche = trait(f.leftBorder(), f.leftBorderBrush()), droite = trait(f.rightBorder(), f.rightBorderBrush());
        const QColor fond = Couleur_De(f.background());
        return {
            .marge = f.hasProperty(Propriete::Marge) ? f.intProperty(Propriete::Marge) : Twips(f.leftPadding()),
            .traits = {trait(f.topBorder(), f.topBorderBrush()), de_droite ? droite : gauche,
                trait(f.bottomBorder(), f.bottomBorderBrush()), de_droite ? gauche : droite},
            .fond = fond,
            .aplomb = f.verticalAlignment() == QTextCharFormat::AlignMiddle ? Cellule::Milieu
                : f.verticalAlignment() == QTextCharFormat::AlignBottom     ? Cellule::Dessous
                                                                            : Cellule::Dessus,
            .prolonge = prolonge,
            .paragraphes = prolonge ? std::vector<Paragraphe>{{.format = {.zone = Format_De(document.findBlock(lue.firstPosition())).zone},
                               .marque = Aspect_De(f, fond)}}
                                    : Entre(lue.firstPosition(), lue.lastPosition(), fond),
        };
    }

    void Relever(const QTextTable& table)
    {
        const QTextTableFormat format = table.format();
        const int colonnes = table.columns();
        const bool de_droite = format.boolProperty(Propriete::De_Droite);
        QList<int> bords = format.property(Propriete::Bords).value<QList<int>>();
        const bool notre = bords.size() == colonnes + 1;
        if (!notre) {
            bords.clear();
            for (int i = 0; i <= colonnes; ++i)
                bords << i * std::max(60, largeur_ligne / colonnes);
        }
        for (int r = 0; r < table.rows(); ++r) {
            Rangee rangee{
                .de_droite = de_droite, .centree = bool(format.alignment() & Qt::AlignHCenter), .entete = r < format.headerRowCount()};
            for (int c = 0; c < colonnes;) {
                const QTextTableCell lue = table.cellAt(r, de_droite ? colonnes - 1 - c : c);
                const int debut = std::exchange(c, std::min(colonnes, c + lue.columnSpan()));
                if (notre && !lue.format().hasProperty(Propriete::Marge) && lue.firstPosition() == lue.lastPosition())
                    continue;   // it only fills a row that is shorter than the table
                if (rangee.cellules.empty())
                    rangee.debut = bords[debut];
                if (lue.row() == r)
                    rangee.hauteur = std::max(rangee.hauteur, lue.format().intProperty(Propriete::Hauteur));
                rangee.cellules.push_back(Cellule_De(lue, de_droite, lue.row() < r));
                rangee.cellules.back().fin = bords[c];
            }
            if (rangee.cellules.empty())
                continue;
            if (r == 0 && format.pageBreakPolicy().testFlag(QTextFormat::PageBreak_AlwaysBefore))
                rangee.cellules.front().paragraphes.front().format.saut = true;
            lettre.emplace_back(std::move(rangee));
        }
    }

    const QTextDocument& document;
    const double pixel = Twips_Par_Pixel();
    Lettre lettre;
};
}

Lettre Relever(const QTextDocument& document)
{
    return Releveur(document).Relever();
}
}
