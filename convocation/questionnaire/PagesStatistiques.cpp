#include "convocation/questionnaire/PagesStatistiques.h"

#include "platform/Traduction.h"
#include "platform/Twips.h"

#include <QPainter>

namespace Convocation
{
namespace
{
constexpr int hauteur_graphe = 4710;

void Poser_Graphe(Page& page, const Graphe& graphe, const QRect& cadre)
{
    page.Peindre([graphe, cadre](QPainter& peintre) {
        peintre.translate(cadre.topLeft());
        peintre.scale(Twips::par_pixel, Twips::par_pixel);
        graphe.Dessiner(peintre, {{}, QSizeF(cadre.size()) / Twips::par_pixel});
    });
}

void Imprimer_Pied(Page& page, const QString& classe, int numero, const QDateTime& maintenant)
{
    constexpr int marge = 400;
    const QString mention = Traduit("Questionnaire de satisfaction des étudiants");
    const auto Imprimer = [&page, de_droite = mention.isRightToLeft()](const QString& ligne, bool au_debut) {
        page.CurrentX = au_debut != de_droite ? marge : page.ScaleWidth() - page.TextWidth(ligne) - marge;
        page.Imprimer(ligne);
    };
    const Encre usuelle = page.encre;
    page.encre.FontSize = 6;
    page.CurrentY = page.ScaleHeight() - page.TextHeight() - marge;
    Imprimer(mention, false);

    page.encre = usuelle;
    page.CurrentY = page.ScaleHeight() - 2 * marge;
    Imprimer(Traduit("Statistiques relatives à la Classe : ") + classe, true);
    Imprimer(maintenant.toString("dd/MM/yyyy\tHH:mm:ss\t\t\t\t") + Traduit("Page: ") + ' ' + QString::number(numero), true);
}
}

Feuillet Page_Statistiques(
    const Questionnaire& questionnaire, const QString& classe, int page, const Graphe& graphe, const QDateTime& maintenant)
{
    Feuillet feuillet = questionnaire.FormPreviewPage(page, &graphe.statistiques);
    const int largeur = feuillet.page.ScaleWidth() - 2 * feuillet.texte.left();
    const QRect PictGr(feuillet.texte.left(), feuillet.texte.bottom() + 300, largeur, hauteur_graphe);
    Poser_Graphe(feuillet.page, graphe, PictGr);
    feuillet.page.Cadre(PictGr);
    Imprimer_Pied(feuillet.page, classe, page + 1, maintenant);
    return feuillet;
}

Page Page_Graphe(const QString& classe, const Graphe& graphe)
{
    Page page;
    page.encre.FontSize = 12;
    page.encre.FontBold = true;
    page.CurrentY = marge_papier - Page::Marge;
    for (const QString& ligne : {Traduit("Statistiques Sur Questionnaire du: "), classe}) {
        page.CurrentX = (page.ScaleWidth() - page.TextWidth(ligne)) / 2;
        page.Imprimer(ligne);
    }
    Poser_Graphe(page, graphe, {0, page.CurrentY + 120, page.ScaleWidth(), hauteur_graphe});
    return page;
}
}
