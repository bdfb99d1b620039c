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
constexpr Largeurs largeurs_pleines{450, 700, 2600, 660, 660, 660, 660, 660, 700, 626, 2050};
constexpr int largeur = std::accumulate(largeurs_pleines.begin(), largeurs_pleines.end(), 0);
constexpr size_t lignes_par_page = 43;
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
        Imprimer_Entete();
        Imprimer_Fond(int(lignes.size()));
        Imprimer_Grille(lignes);
        if (nombre > 1)
            Imprimer_Label({0, haut_lignes + int(lignes_par_page) * hauteur_ligne + 100, largeur, hauteur_ligne},
                QStringLiteral("%1/%2").arg(numero).arg(nombre), 8, false, Gris, Qt::AlignHCenter);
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

    void Imprimer_Image(const QRect& place, const Logo& logo)
    {
        if (logo.Existe())
            page.Image(logo.Dans(Place(place), arabe ? Qt::AlignLeft : Qt::AlignRight), logo.image);
    }

    void Imprimer_Entete()
    {
        for (int y = 250; const QString& ligne : {entete.Ministere, entete.Universite, entete.Etablissement})
            Imprimer_Label({0, std::exchange(y, y + 240), 7500, 240}, ligne, 8.25, false, Gris);
        Imprimer_Image({largeur - 1515, 250, 1515, 690}, entete.logo);
        Imprimer_Label({0, 1020, largeur, 520}, Traduit("Fiche de notes"), 18, true, qRgb(0, 0, 0), Qt::AlignHCenter);

        const Noms& noms = contexte.noms;
        const std::pair<QString, QString> champs[] = {
            {Traduit("Classe"), noms.Traduire_Nom(fiche.classe, Noms::Classe)},
            {Traduit("Matière"), noms.Traduire_Nom(fiche.cours.matiere, Noms::Matiere)},
            {Traduit("Enseignant"), noms.Nom_Enseignant(fiche.cours.enseignant)},
            {Traduit("Coefficient"), Nombres::Texte(fiche.Poids_Courant().Coef)},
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

    // As people write them: "9,25" and "12", where the window has "09.25" and "12.0".
    QString Nombre(const QString& note) const
    {
        const QString texte = note.isEmpty() ? note : Nombres::Texte(Nombres::Valeur(note));
        return contexte.textes.langue == Langue::Francais ? QString(texte).replace('.', ',') : texte;
    }

    // In two smaller lines when one does not hold it.
    void Imprimer_Long(const QRect& place, const QString& texte, QRgb encre)
    {
        page.encre.FontSize = 8.5;
        page.encre.FontBold = false;
        const int coupure = page.TextWidth(texte) > place.width() ? Position_Coupure(texte) : 0;
        if (coupure == 0)
            return Imprimer_Label(place, texte, 8.5, false, encre);
        const QRect ligne(place.left(), place.top() + 5, place.width(), place.height() / 2);
        Imprimer_Label(ligne, texte.left(coupure).trimmed(), 6.5, false, encre);
        Imprimer_Label(ligne.translated(0, ligne.height() - 5), texte.mid(coupure).trimmed(), 6.5, false, encre);
    }

    void Bande(int haut, int hauteur, const QColor& couleur)
    {
        page.encre.FillColor = couleur;
        page.encre.DrawStyle = Qt::NoPen;
        page.Pave({0, haut, largeur, hauteur});
        page.encre.DrawStyle = Qt::SolidLine;
    }

    void Verticale(int x, int haut, int bas) { page.Ligne(arabe ? largeur - x : x, haut, arabe ? largeur - x : x, bas); }
    void Horizontale(int y) { page.Ligne(0, y, largeur, y); }

    void Imprimer_Fond(int lignes)
    {
        const int bas = haut_lignes + lignes * hauteur_ligne;
        Bande(haut_parts, 2 * hauteur_ligne, aspect.entetes);
        for (int ligne = 0; aspect.Fond_Alterne && ligne < lignes; ligne += 2)
            Bande(haut_lignes + ligne * hauteur_ligne, hauteur_ligne, aspect.alternee);

        page.encre.ForeColor = Trait;
        page.encre.DrawWidth = 2;
        for (int ligne = 1; !aspect.Fond_Alterne && ligne < lignes; ++ligne)
            Horizontale(haut_lignes + ligne * hauteur_ligne);
        for (const int y : {haut_titres, haut_lignes, bas})
            Horizontale(y);
        Verticale(largeur, haut_titres, bas);
        if (!aspect.Lignes_Verticales)
            return;
        Horizontale(haut_parts);
        Verticale(0, haut_parts, bas);
        Verticale(largeur, haut_parts, haut_titres);
        // A row in the colour of the separators is one band, which no rule cuts. −1 is the row of titles.
        for (int ligne = -1; ligne < lignes; ++ligne)
            for (int colonne = 1; colonne < Fiche::Nb_Colonnes && (ligne < 0 || aspect.Fond(ligne) != aspect.separateurs); ++colonne)
                Verticale(Gauche(colonne), haut_lignes + ligne * hauteur_ligne, haut_lignes + (ligne + 1) * hauteur_ligne);
    }

    void Imprimer_Rangee(int haut, const QStringList& textes, const QColor& fond, bool gras)
    {
        const QRgb encre = Couleurs::Lisible(qRgb(0, 0, 0), fond.rgb());
        for (int colonne = 0; colonne < textes.size(); ++colonne) {
            if (largeurs[size_t(colonne)] == 0)
                continue;
            const QRect place(Gauche(colonne) + retrait, haut, largeurs[size_t(colonne)] - 2 * retrait, hauteur_ligne);
            const bool centre = colonne >= Fiche::Test && colonne <= Fiche::Classement;
            if (colonne == Fiche::Nom && !gras)
                Imprimer_Long(place, textes[colonne], encre);
            else
                Imprimer_Label(
                    place, textes[colonne], 8.5, gras || colonne == Fiche::Moy, encre, centre ? Qt::AlignHCenter : Qt::AlignLeft);
        }
    }

    void Imprimer_Grille(std::span<const QStringList> lignes)
    {
        QStringList parts(Fiche::Test);
        for (size_t e = 0; e < epreuves; ++e)
            parts << fiche.Poids_Courant().Part(e);
        Imprimer_Rangee(haut_parts, parts, aspect.entetes, true);
        Imprimer_Rangee(haut_titres, Fiche::Titres(), aspect.entetes, true);
        for (int n = 0; n < int(lignes.size()); ++n) {
            QStringList textes = lignes[size_t(n)];
            for (int colonne = Fiche::Test; colonne <= Fiche::Moy; ++colonne)
                textes[colonne] = Nombre(textes[colonne]);
            const int haut = haut_lignes + n * hauteur_ligne, gauche = Gauche(Fiche::Appreciation) + retrait;
            const QRgb encre = Couleurs::Lisible(qRgb(0, 0, 0), aspect.Fond(n).rgb());
            Imprimer_Long({gauche, haut, largeur - gauche - retrait, hauteur_ligne}, textes.takeLast(), encre);
            Imprimer_Rangee(haut, textes, aspect.Fond(n), false);
        }
    }

    const Contexte& contexte;
    const Fiche& fiche;
    const Aspect& aspect;
    const Largeurs largeurs;
    const Entete entete;
    const bool arabe;
};
}

Page Imprimer_Fiche(const Contexte& contexte, const Fiche& fiche, const Aspect& aspect)
{
    const std::vector<QStringList> lignes = fiche.Lignes();
    const size_t pages = std::max<size_t>(1, (lignes.size() + lignes_par_page - 1) / lignes_par_page);
    Imprimeur imprimeur(contexte, fiche, aspect, Partager(lignes));
    for (size_t n = 0; n < pages; ++n) {
        const auto reste = std::span(lignes).subspan(n * lignes_par_page);
        imprimeur.Imprimer_Feuille(reste.first(std::min(reste.size(), lignes_par_page)), n + 1, pages);
    }
    return std::move(imprimeur.page);
}
}
