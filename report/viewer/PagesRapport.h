#pragma once

#include "report/viewer/EntetePage.h"
#include "report/viewer/FichierRapports.h"
#include "report/viewer/GrilleRapport.h"
#include "report/viewer/Largeurs.h"

namespace Rapports
{
// What the reader sets in the viewer's bar.
struct Aspect
{
    Teintes teintes;
    std::optional<bool> Paysage = {};   // none: the paper is turned for a table too wide to stand upright
    bool Fond_Alterne = true;           // else a rule between the rows
    bool Lignes_Verticales = true;
    QString fonte = QStringLiteral("Inter");
    double taille = 10;   // points; a grid that is too wide for it is set smaller

    static Aspect De(const Rapport& rapport);   // as the report opens
};

// A report cut into pages, and their drawing, which is the same on screen and on paper. It refers to its grid, and is made anew
// when that or the aspect has changed. A table too wide for its letters to be read goes on beside, on the following pages, where
// numbers and names stand again.
class PagesRapport
{
public:
    PagesRapport(const Contexte& contexte, const GrilleRapport& grille, const Aspect& aspect);

    bool En_Paysage() const { return paysage; }
    int Lignes_Page() const;   // the first page holds one less
    int Nbr_Pages() const { return int(premieres.size() * volets.size()); }

    Page Une(int numero) const;   // from 1
    // These pages, both included, as one PDF. Nothing when it was stopped.
    std::optional<QByteArray> En_Pdf(int premiere, int derniere, const Suivi& suivi = {}) const;

    // Places on the page, in its twips.
    QRect Place_Titres() const { return EntetePage::Place_Titres(largeur); }
    QRect Place_Super() const;
    QRect Place_Grille() const;   // of a full page, with its headings
    const GrilleRapport::Colonne* Colonne_A(int numero, const QPoint& point) const;

private:
    // Columns that stand side by side on a page.
    struct Volet
    {
        std::vector<size_t> colonnes;
        std::vector<int> bords = {};   // where each begins, from the side at which reading does, and where the last ends
    };
    // The rows of a page, and which of them are headings.
    struct Feuille
    {
        const Volet& volet;
        std::vector<QStringList> lignes = {};
        std::vector<bool> intertitres = {};
    };

    Page Vierge() const;
    void Choisir_Papier(bool sur_le_cote);
    int Intertitre_Repete(int premiere) const;                                        // of a page that begins with this row; 0 for none
    size_t Tranche(int numero) const { return size_t(numero - 1) / volets.size(); }   // of the rows
    const Volet& Volet_De(int numero) const { return volets[size_t(numero - 1) % volets.size()]; }
    Feuille Lire_Feuille(int numero) const;
    void Couper_Pages();
    void Mesurer_Colonnes();
    std::vector<size_t> Reperes() const;
    std::vector<Volet> Partager();
    void Mettre_En_Page();
    std::vector<Besoin> Besoins(const Volet& volet, double echelle) const;
    std::vector<GrilleRapport::Morceau> Bande(const Volet& volet) const;
    void Couper_Note();
    Encre Encre_Bande() const;
    Encre Encre_Note() const;
    void Imprimer_Page(Page& page, int numero) const;
    void Imprimer_Titres(Page& page, const Volet& volet) const;
    void Imprimer_Fonds(Page& page, const Feuille& feuille, int hauteur) const;
    void Imprimer_Grille(Page& page, const Feuille& feuille, int hauteur) const;
    void Imprimer_Note(Page& page, int haut) const;
    void Imprimer_Pied(Page& page, int numero) const;

    // Of a text; mirrored in Arabic.
    QRect Cellule(const Volet& volet, size_t premiere, size_t derniere, int haut, int hauteur) const;
    Qt::Alignment Alignement(QChar marque) const;
    int Colonnes_Note() const;
    int Hauteur_Note() const;

    const Contexte& contexte;
    const GrilleRapport& grille;
    Aspect aspect;
    EntetePage entete;
    bool arabe, paysage = false;
    int largeur = 0, bas = 0;   // of the grid: it begins at x = 0
    std::vector<GrilleRapport::Colonne> colonnes;
    std::vector<GrilleRapport::Morceau> bande;
    std::vector<Besoin> besoins;   // of the columns, at the size of the aspect
    std::vector<Volet> volets;
    std::vector<int> premieres;   // the first row of each page
    QStringList note;             // its lines
    int retrait = 0;              // beside the text of a cell
    double taille = 0;            // points
};
}
