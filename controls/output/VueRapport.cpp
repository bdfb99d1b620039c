#include "controls/output/VueRapport.h"

#include "common/output/ListeRapport.h"

#include <QPainter>
#include <QStyledItemDelegate>

#include <numeric>

namespace
{
constexpr int bord = 6, ecart = 18;
constexpr int colonnes_tableau = 4;   // a line with fewer is a title or a sum, and leaves the columns as they are
}

class VueRapport::Peintre : public QStyledItemDelegate
{
public:
    explicit Peintre(VueRapport& vue) : QStyledItemDelegate(&vue), vue(vue) {}

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex&) const override
    {
        const int tableau = std::accumulate(vue.largeurs.begin(), vue.largeurs.end(), 0) + ecart * int(vue.largeurs.size());
        return {std::max(tableau, vue.plus_longue) + 2 * bord, option.fontMetrics.height() + 4};
    }

    void paint(QPainter* peintre, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const bool choisie = option.state & QStyle::State_Selected;
        if (choisie)
            peintre->fillRect(option.rect, option.palette.highlight());
        const QString ligne = index.data().toString().replace("\r\n", " ");
        QFont police = option.font;
        police.setBold(vue.grasse && vue.grasse(ligne));
        const QFontMetrics mesures(police);
        peintre->save();
        peintre->setFont(police);
        peintre->setLayoutDirection(option.direction);
        peintre->setPen(option.palette.color(choisie ? QPalette::HighlightedText : QPalette::Text));
        const QStringList textes = Decouper_Colonnes(ligne);
        int x = bord;
        for (qsizetype i = 0; i < textes.size(); ++i) {
            const QString texte = textes[i].trimmed();
            const int largeur = std::max(mesures.horizontalAdvance(texte), textes.size() < colonnes_tableau ? 0 : Largeur(i));
            const QRect place(option.rect.x() + x, option.rect.y(), largeur + ecart, option.rect.height());
            peintre->drawText(QStyle::visualRect(option.direction, option.rect, place), Qt::AlignLeading | Qt::AlignVCenter, texte);
            x += place.width();
        }
        peintre->restore();
    }

private:
    int Largeur(qsizetype colonne) const { return size_t(colonne) < vue.largeurs.size() ? vue.largeurs[size_t(colonne)] : 0; }

    const VueRapport& vue;
};

VueRapport::VueRapport()
{
    setModel(&modele);
    setItemDelegate(new Peintre(*this));
    setUniformItemSizes(true);
    setEditTriggers(NoEditTriggers);
    setHorizontalScrollMode(ScrollPerPixel);
}

void VueRapport::Montrer(const QStringList& lignes)
{
    largeurs.clear();
    plus_longue = 0;
    Mesurer(lignes);
    modele.setStringList(lignes);
    scrollToTop();
    executeDelayedItemsLayout();   // or a caller that goes on working would show the old lines under its new title
}

void VueRapport::Ajouter(const QStringList& lignes)
{
    Mesurer(lignes);
    modele.setStringList(Lignes() + lignes);
    scrollToBottom();
}

void VueRapport::Aller_A(int rang)
{
    setCurrentIndex(modele.index(rang));
    scrollTo(modele.index(rang), PositionAtTop);
}

// Measuring every text of a year's notes would take longer than reading them: only those that can be the widest are.
void VueRapport::Mesurer(const QStringList& lignes)
{
    QFont police = font();
    police.setBold(true);
    const QFontMetrics mesures(police);
    // Setting a text takes long, and a list can have thousands: only one whose letters add up to more than the widest so far is set.
    std::array<double, 256> chasses;
    for (size_t code = 0; code < chasses.size(); ++code)
        chasses[code] = QFontMetricsF(police).horizontalAdvance(QChar(uint(code)));
    const auto au_plus = [&](QStringView texte) {
        double somme = 0;
        for (const QChar lettre : texte)
            somme += chasses[lettre.unicode() < chasses.size() ? lettre.unicode() : 'N'];
        return somme;
    };
    QSet<QStringView> vus;
    std::vector<QStringView> textes;
    for (const QString& ligne : lignes) {
        textes.assign(ligne.startsWith('\t') ? 1 : 0, {});
        for (const QStringView texte : QStringView(ligne).tokenize(u'\t', Qt::SkipEmptyParts))
            textes.push_back(texte.trimmed());
        if (textes.size() < colonnes_tableau) {
            if (au_plus(ligne) + ecart * int(textes.size()) > plus_longue)
                plus_longue = std::max(plus_longue, mesures.horizontalAdvance(ligne.simplified()) + ecart * int(textes.size()));
            continue;
        }
        largeurs.resize(std::max(largeurs.size(), textes.size()));
        for (size_t i = 0; i < textes.size(); ++i) {
            if (au_plus(textes[i]) <= largeurs[i] || (largeurs[i] && vus.contains(textes[i])))
                continue;
            vus.insert(textes[i]);
            largeurs[i] = std::max(largeurs[i], mesures.horizontalAdvance(textes[i].toString()));
        }
    }
}
