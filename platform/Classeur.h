#pragma once

#include "platform/Cellules.h"
#include "platform/Erreur.h"

#include <QImage>
#include <QVariant>

#include <memory>
#include <optional>
#include <vector>

// A workbook, made and saved by the office suite, which runs unseen as long as a workbook is open.
// Cells are named as users know them, "B3", "A1:K20", or by a name that the template gives. Work with it from one thread.
// A failure throws Erreur.
class Classeur
{
public:
    // Texts, numbers, dates, and invalid values for empty cells.
    using Lignes = std::vector<QVariantList>;

    // Where a picture goes: points from the corner at which a cell begins, the right one on an Arabic sheet. It keeps its
    // proportions, as large as `largeur` and `hauteur` allow; 0 sets no limit.
    struct Place
    {
        QString cellule = QStringLiteral("A1");
        double gauche = 0, haut = 0, largeur = 0, hauteur = 0;
    };
    // What is not told stays as the template has it.
    struct Police
    {
        std::optional<QRgb> couleur = {};
        bool gras = false, italique = false;
        double marge = 0;   // points that a text of Ecrire_Dans leaves free on either side
    };

    // The office takes seconds to start: who makes several workbooks or documents in a row holds this meanwhile.
    [[nodiscard]] static std::shared_ptr<void> Garder_Ouvert();

    Classeur();                                 // new, with one empty sheet
    explicit Classeur(const QString& modele);   // as this workbook stands, which itself stays as it is
    // A text with tabs between the columns: what looks like a number or a date becomes one, nothing a formula.
    // UTF-8, or else Windows-1252. Numbers have a decimal comma, or else a point; dates begin with their day.
    static Classeur De_Texte(const QString& fichier, bool virgule = true);
    ~Classeur();
    Classeur(Classeur&&) noexcept;

    // The sheet that the following calls are about, from 0. The first one to begin with.
    void Choisir_Feuille(int rang);
    bool Nomme(const QString& nom) const;   // the template gives this name to some cells

    void Ecrire(const QString& premiere, const Lignes& lignes);   // from this cell on, to the right and down
    void Ecrire(const QString& cellule, const QVariant& valeur) { Ecrire(cellule, Lignes{{valeur}}); }
    // Lines with tabs between their columns, as if pasted: numbers and dates ("31/12/2026") become such.
    void Coller(const QString& premiere, const QStringList& lignes);
    // Gives rows (from 1) so many points together. What the texts of Ecrire_Dans need to be read, by their cells, comes first; the lowest
    // rows share the rest, up to the height that they had. Before any picture is placed: they do not follow.
    void Partager_Hauteur(int premiere, int derniere, double hauteur, const std::vector<std::pair<QString, QString>>& textes);
    // Joins the cells and writes a text over them, in smaller letters or with its words cut when it would not fit.
    void Ecrire_Dans(const QString& plage, const QString& texte, const Police& police);
    Lignes Lire(const QString& plage) const;
    Lignes Lire() const;   // from A1 to the last cell in use
    // Cells of another sheet, with all that they show: texts, formulas, fonts, edges, grounds, joined cells.
    void Copier(int feuille, const QString& plage, const QString& premiere);
    void Supprimer_Feuille(int rang);

    void Colorer(const QString& plage, QRgb fond);
    QRgb Fond(const QString& cellule) const;   // white when it has no colour
    void Fixer_Police(const QString& plage, const Police& police);
    void Encadrer(const QString& plage, QRgb couleur);   // a line around, and none inside
    void Masquer_Lignes(int premiere, int derniere);     // from 1
    // Copies of these cells of one row, put in as rows above it. Formulas follow, and a range that holds the row grows.
    void Inserer_Lignes(const QString& modele, int nombre);
    void Garder_Ensemble(int premiere, int derniere);   // rows that are printed on one page: a new one begins before them where that helps
    void Placer_Image(const QImage& image, const Place& place);
    // A named picture of another sheet, in its size, at the corner of a cell, or some points beside it. False when that sheet has none of
    // this name.
    bool Copier_Image(int feuille, const QString& nom, const QString& cellule, double a_cote = 0);
    void Ajuster_Largeurs();                                                     // every column as wide as its texts
    QStringList Lignes_Dans(const QString& plage, const QString& texte) const;   // a text in lines that are no wider than these cells
    // A list ready to be read and printed: its title above each page, its headings (from A1 to this cell) bold and again on each page,
    // every column as wide as its texts. The paper lies on its side for many columns. An Arabic list runs from the right.
    void Presenter_Liste(const QString& titre, const QString& fin_entetes, bool arabe);

    // Writes beside an older file, then takes its place. The ending tells the format: ".xls", ".xlsx" or ".pdf".
    void Enregistrer(const QString& chemin) const;
    QByteArray En_Pdf() const;   // its pages, as they are printed

private:
    struct Etat;
    explicit Classeur(std::unique_ptr<Etat> etat);
    std::unique_ptr<Etat> etat;
};
