#include "tools/grades/Impression.h"

#include "common/look/Couleurs.h"
#include "common/output/Entete.h"
#include "common/output/TexteImprime.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <numeric>
#include <span>

namespace Notes
{
namespace
{
// Twips. The sheet is laid out from the left; `Place` mirrors it in Arabic.
constexpr int marge = 500, retrait = 60, hauteur_ligne = 290;
constexpr int haut_parts = 2350, haut_titres = haut_parts + hauteur_ligne, haut_lignes = haut_titres + hauteur_ligne;
using Largeurs = std::array<int, Fiche::Nb_Colonnes>;
constexpr Largeurs largeurs_pleines{420, 600, 3000, 600, 600, 600, 600, 600, 660, 566, 2180};
constexpr int largeur = std::accumulate(largeurs_pleines.begin(), largeurs_pleines.end(), 0);
constexpr size_t lignes_par_page = 43;
constexpr int hauteur_lignes = int(lignes_par_page) * hauteur_ligne, hauteur_double = 390;   // of a page's rows; of one with two lines
constexpr double lettres = 8.5, lettres_doubles = 7.75;                                      // points
constexpr QRgb Trait = 0xffC0C0C0, Gris = Couleurs::Doux_Papier;

// Without ranks their column goes to the remarks.
Largeurs Partager(const std::vector<QStringList>& lignes)
{
    Largeurs largeurs = largeurs_pleines;
    if (std::ranges::all_of(lignes, [](const QStringList& ligne) { return ligne[Fiche::Classement].isEmpty(); }))
        largeurs[Fiche::Appreciation] += std::exchange(largeurs[Fiche::Classement], 0);
    return largeurs;
}

class Imprimeur
{
public:
    Imprimeur(const Contexte& contexte, const Fiche& fiche, const Aspect& aspect, const Largeurs& largeurs)
        : contexte(contexte), fiche(fiche), aspect(aspect), largeurs(largeurs), entete(Entete::Lire(contexte)),
          arabe(contexte.textes.Mode_Arabe())
    {
        page.ScaleLeft = -marge;
    }

    void Imprimer_Feuille(std::span<const QStringList> lignes, size_t numero, size_t nombre)
    {
        if (numero > 1)
            page.Nouvelle_Page();
        Placer_Lignes(lignes);
        Imprimer_Entete();
        Imprimer_Fond();
        Imprimer_Grille(lignes);
        if (nombre > 1)
            Imprimer_Label({0, haut_lignes + hauteur_lignes + 100, largeur, hauteur_ligne}, QStringLiteral("%1/%2").arg(numero).arg(nombre),
                8, false, Gris, Qt::AlignHCenter);
    }

    Page page;

private:
    int Gauche(int colonne) const { return std::accumulate(largeurs.begin(), largeurs.begin() + colonne, 0); }
    QRect Place(const QRect& place) const { return arabe ? place.translated(largeur - place.width() - 2 * place.left(), 0) : place; }

    void Imprimer_Label(const QRect& place, const QString& texte, double taille, bool gras, QRgb couleur, Qt::Alignment ou = Qt::AlignLeft)
    {
        page.encre.FontSize = taille;
        page.encre.FontBold = gras;
        page.encre.ForeColor = couleur;
        Imprimer_Ligne(page, Place(place), texte, arabe && ou == Qt::AlignLeft ? Qt::AlignRight : ou);
    }

    void Imprimer_Entete()
    {
        for (int y = 250; const QString& ligne : {entete.Ministere, entete.Universite, entete.Etablissement})
            Imprimer_Label({0, std::exchange(y, y + 240), 7500, 240}, ligne, 8.25, false, Gris);
        if (const Logo& logo = entete.logo; logo.Existe())
            page.Image(logo.Dans(Place({largeur - 1515, 250, 1515, 690}), arabe ? Qt::AlignLeft : Qt::AlignRight), logo.image);
        Imprimer_Label({0, 1020, largeur, 520}, Traduit("Fiche de notes"), 18, true, qRgb(0, 0, 0), Qt::AlignHCenter);

        const Noms& noms = contexte.noms;
        const std::pair<QString, QString> champs[] = {
            {Traduit("Classe"), noms.Traduire_Nom(fiche.classe, Noms::Classe)},
            {Traduit("Matière"), noms.Traduire_Nom(fiche.cours.matiere, Noms::Matiere)},
            {Traduit("Enseignant"), noms.Nom_Enseignant(fiche.cours.enseignant)},
            {Traduit("Coefficient"), Nombres::Montrer(fiche.Poids_Courant().Coef)},
            {Traduit("Période"), fiche.periode.nom},
            {Traduit("Année"), Annee_Scolaire(contexte)},
        };
        for (int n = 0; const auto& [nom, valeur] : champs) {
            const QPoint coin(n % 3 * (largeur / 3), 1650 + n / 3 * hauteur_ligne);
            Imprimer_Label({coin, QSize(1000, hauteur_ligne)}, nom, 8, false, Gris);
            Imprimer_Label({coin + QPoint(1000, 0), QSize(largeur / 3 - 1100, hauteur_ligne)}, valeur, 9, true, qRgb(0, 0, 0));
            ++n;
        }
    }

    // As people write them: "9,25" and "12", where the window has "09,25" and "12,0".
    static QString Nombre(const QString& note) { return note.isEmpty() ? note : Nombres::Montrer(Nombres::Valeur(note)); }

    int Largeur_Texte(int colonne) const { return largeurs[size_t(colonne)] - 2 * retrait; }

    // Where a name or a remark goes on in a second line; 0 when one holds it.
    int Coupure(int colonne, const QString& texte)
    {
        page.encre.FontSize = lettres;
        page.encre.FontBold = false;
        return page.TextWidth(texte) > Largeur_Texte(colonne) ? Position_Coupure(texte) : 0;
    }

    // Rows with two lines are higher, as far as the page has room for them.
    void Placer_Lignes(std::span<const QStringList> lignes)
    {
        std::vector<bool> doubles;
        for (const QStringList& ligne : lignes)
            doubles.push_back(Coupure(Fiche::Nom, ligne[Fiche::Nom]) || Coupure(Fiche::Appreciation, ligne[Fiche::Appreciation]));
        const auto nombre = int(std::ranges::count(doubles, true));
        const int reste = hauteur_lignes - (int(doubles.size()) - nombre) * hauteur_ligne;
        const int hauteur = std::clamp(reste / std::max(1, nombre), hauteur_ligne, hauteur_double);
        hauts = {haut_lignes};
        for (const bool double_ligne : doubles)
            hauts.push_back(hauts.back() + (double_ligne ? hauteur : hauteur_ligne));
    }

    void Imprimer_Long(int colonne, int haut, int hauteur, const QString& texte, QRgb encre)
    {
        const QRect place(Gauche(colonne) + retrait, haut, Largeur_Texte(colonne), hauteur);
        const int coupure = Coupure(colonne, texte);
        if (coupure == 0)
            return Imprimer_Label(place, texte, lettres, false, encre);
        const double taille = std::min(lettres_doubles, (hauteur - 10) / 43.0);
        const int interligne = int(taille * 22);
        const QRect ligne(place.left(), place.center().y() - interligne, place.width(), interligne);
        Imprimer_Label(ligne, texte.left(coupure).trimmed(), taille, false, encre);
        Imprimer_Label(ligne.translated(0, interligne), texte.mid(coupure).trimmed(), taille, false, encre);
    }

    void Bande(int haut, int hauteur, const QColor& couleur)
    {
        page.encre.FillColor = couleur;
        page.encre.DrawStyle = Qt::NoPen;
        page.Pave({0, haut, largeur, hauteur});
        page.encre.DrawStyle = Qt::SolidLine;
    }

    int Haut(int ligne) const { return ligne < 0 ? haut_titres : hauts[size_t(ligne)]; }   // −1 is the row of titles
    void Verticale(int x, int haut, int bas) { page.Ligne(arabe ? largeur - x : x, haut, arabe ? largeur - x : x, bas); }
    void Horizontale(int y) { page.Ligne(0, y, largeur, y); }

    void Imprimer_Fond()
    {
        const int lignes = int(hauts.size()) - 1, bas = hauts.back();
        Bande(haut_parts, 2 * hauteur_ligne, aspect.entetes);
        for (int ligne = 0; aspect.Fond_Alterne && ligne < lignes; ligne += 2)
            Bande(Haut(ligne), Haut(ligne + 1) - Haut(ligne), aspect.alternee);

        page.encre.ForeColor = Trait;
        page.encre.DrawWidth = 2;
        for (int ligne = 1; !aspect.Fond_Alterne && ligne < lignes; ++ligne)
            Horizontale(Haut(ligne));
        for (const int y : {haut_titres, haut_lignes, bas})
            Horizontale(y);
        Verticale(largeur, haut_titres, bas);
        if (!aspect.Lignes_Verticales)
            return;
        Horizontale(haut_parts);
        Verticale(0, haut_parts, bas);
        Verticale(largeur, haut_parts, haut_titres);
        // A row in the colour of the separators is one band, which no rule cuts.
        for (int ligne = -1; ligne < lignes; ++ligne)
            for (int colonne = 1; colonne < Fiche::Nb_Colonnes && (ligne < 0 || aspect.Fond(ligne) != aspect.separateurs); ++colonne)
                Verticale(Gauche(colonne), Haut(ligne), Haut(ligne + 1));
    }

    void Imprimer_Rangee(int haut, int hauteur, const QStringList& textes, const QColor& fond, bool gras)
    {
        const QRgb encre = Couleurs::Lisible(qRgb(0, 0, 0), fond.rgb());
        for (int colonne = 0; colonne < textes.size(); ++colonne) {
            if (largeurs[size_t(colonne)] == 0)
                continue;
            const bool centre = colonne >= Fiche::Test && colonne <= Fiche::Classement;
            const int bord = centre ? retrait / 3 : retrait;
            if (!gras && (colonne == Fiche::Nom || colonne == Fiche::Appreciation))
                Imprimer_Long(colonne, haut, hauteur, textes[colonne], encre);
            else
                Imprimer_Label({Gauche(colonne) + bord, haut, largeurs[size_t(colonne)] - 2 * bord, hauteur}, textes[colonne], lettres,
                    gras || colonne == Fiche::Moy, encre, centre ? Qt::AlignHCenter : Qt::AlignLeft);
        }
    }

    void Imprimer_Grille(std::span<const QStringList> lignes)
    {
        QStringList parts(Fiche::Test);
        for (size_t e = 0; e < epreuves; ++e)
            parts << fiche.Poids_Courant().Part(e);
        Imprimer_Rangee(haut_parts, hauteur_ligne, parts, aspect.entetes, true);
        Imprimer_Rangee(haut_titres, hauteur_ligne, Fiche::Titres(), aspect.entetes, true);
        for (int n = 0; n < int(lignes.size()); ++n) {
            QStringList textes = lignes[size_t(n)];
            for (int colonne = Fiche::Test; colonne <= Fiche::Moy; ++colonne)
                textes[colonne] = Nombre(textes[colonne]);
            Imprimer_Rangee(Haut(n), Haut(n + 1) - Haut(n), textes, aspect.Fond(n), false);
        }
    }

    const Contexte& contexte;
    const Fiche& fiche;
    const Aspect& aspect;
    const Largeurs largeurs;
    const Entete entete;
    const bool arabe;
    std::vector<int> hauts;   // where the rows of the page begin, and where the last ends
};
}

Page Imprimer_Fiche(const Contexte& contexte, const Fiche& fiche, const Aspect& aspect)
{
    const std::vector<QStringList> lignes = fiche.Lignes();
    const size_t pages = std::max<size_t>(1, (lignes.size() + lignes_par_page - 1) / lignes_par_page);
    const size_t par_page = (lignes.size() + pages - 1) / pages;   // as many on each
    Imprimeur imprimeur(contexte, fiche, aspect, Partager(lignes));
    for (size_t n = 0; n < pages; ++n) {
        const auto reste = std::span(lignes).subspan(n * par_page);
        imprimeur.Imprimer_Feuille(reste.first(std::min(reste.size(), par_page)), n + 1, pages);
    }
    return std::move(imprimeur.page);
}
}
