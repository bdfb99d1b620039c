#include "report/viewer/EntetePage.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Etablissement.h"
#include "platform/Traduction.h"

namespace Rapports
{
namespace
{
constexpr int plus_longue_ligne = 50, plus_longue_arabe = 40;   // letters
constexpr int interligne = 255, haut_images = 1150, hauteur_titre = 400;
constexpr QRgb gris = Couleurs::Doux_Papier;

// A shield with a star.
void Imprimer_Embleme(Page& page, const QRect& place)
{
    const int g = place.left(), d = place.right(), h = place.top(), b = place.bottom(), milieu = place.center().x();
    const int epaule = h + place.height() / 8, hanche = h + place.height() * 2 / 3;
    page.encre.ForeColor = gris;
    page.encre.FillColor = Qt::white;
    page.encre.DrawWidth = 5;
    page.Polygone(QPolygon({{milieu, h}, {d, epaule}, {d, hanche}, {milieu, b}, {g, hanche}, {g, epaule}}));

    page.encre.FillColor = gris;
    page.encre.DrawWidth = 1;
    page.Polygone(Etoile(place.center() - QPoint(0, 20), place.width() / 3));
}
}

QStringList Couper_Nom(const QString& nom, int longueur)
{
    if (nom.size() <= longueur)
        return {nom};
    const qsizetype blanc = nom.left(plus_longue_ligne).lastIndexOf(' ');
    if (blanc > 0)
        return {nom.left(blanc), nom.mid(blanc + 1)};
    return {nom.left(plus_longue_ligne - 1), nom.mid(plus_longue_ligne - 1)};
}

EntetePage::EntetePage(const Contexte& contexte, const Rapport& rapport)
    : contexte(contexte), rapport(rapport), logo(Logo::Charger(contexte.Nom_Base))
{
    const Etablissement& ecole = contexte.etablissement;
    if (rapport.demande.presentation.Entete_Francais)
        francais
            = QStringList{Entete::Texte_Ministere(contexte, Langue::Francais), ecole.Universite} + Couper_Nom(ecole.Nom, plus_longue_ligne);
    if (rapport.demande.presentation.Entete_Arabe)
        arabe = QStringList{Entete::Texte_Ministere(contexte, Langue::Arabe), ecole.Universite_Ar}
            + Couper_Nom(ecole.Nom_Ar, plus_longue_arabe);
    for (QStringList* lignes : {&francais, &arabe})
        lignes->removeAll(QString());
}

QRect EntetePage::Place_Titres(int largeur)
{
    return {0, hauteur - 2 * hauteur_titre, largeur, 2 * hauteur_titre};
}

void EntetePage::Imprimer(Page& page, int largeur, QRgb couleur_titre) const
{
    page.encre = {.FontSize = 9, .FontBold = true, .ForeColor = gris};
    const int largeur_francais = largeur * 3 / 5;
    for (int n = 0; n < francais.size(); ++n)
        Imprimer_Ligne(page, {0, 60 + n * interligne, largeur_francais, interligne}, francais[n], Qt::AlignLeft);
    for (int n = 0; n < arabe.size(); ++n)
        Imprimer_Ligne(
            page, {largeur_francais + 100, 60 + n * interligne, largeur - largeur_francais - 100, interligne}, arabe[n], Qt::AlignRight);

    const QRect titres = Place_Titres(largeur), place_logo(0, haut_images, 2265, titres.top() - haut_images);
    page.encre.FontSize = 11;
    page.encre.ForeColor = Qt::black;
    const QRect centre(place_logo.width(), haut_images + 100, largeur - 2 * place_logo.width(), 360);
    const Etablissement& ecole = contexte.etablissement;
    const QString annee = ecole.Est_Superieur() ? Traduit("Année Universitaire %1/%2") : Traduit("Année Scolaire %1/%2");
    Imprimer_Ligne(page, centre, annee.arg(ecole.Annee_Scolaire).arg(ecole.Annee_Scolaire + 1));
    if (!rapport.Texte_Periode.isEmpty())
        Imprimer_Ligne(page, centre.translated(0, centre.height()), Traduit("Période : %1").arg(rapport.Texte_Periode));

    page.encre.FontSize = 12;
    page.encre.ForeColor = gris;
    Imprimer_Ligne(page, titres.adjusted(0, hauteur_titre, 0, 0), rapport.Sous_Titre.isEmpty() ? rapport.Calcul : rapport.Sous_Titre);
    page.encre.FontSize = 14.25;
    page.encre.FontSize *= std::min(1.0, double(largeur) / std::max(1, page.TextWidth(rapport.Titre)));   // never cut, however long
    page.encre.ForeColor = couleur_titre;
    Imprimer_Ligne(page, titres.adjusted(0, 0, 0, -hauteur_titre), rapport.Titre);

    if (logo.Existe())
        page.Image(logo.Dans(place_logo, Qt::AlignLeft | Qt::AlignTop), logo.image);
    if (rapport.demande.presentation.Embleme)
        Imprimer_Embleme(page, {largeur - 1400, haut_images, 680, 800});
}
}
