#pragma once

#include "platform/Erreur.h"

#include <QRgb>
#include <QVariant>

#include <memory>
#include <vector>

// A workbook, made and saved by the office suite, which runs unseen as long as a workbook is open.
// Cells are named as users know them, "B3", "A1:K20", or by a name that the template gives. Work with it from one thread.
// A failure throws Erreur.
class Classeur
{
public:
    // Texts, numbers, and invalid values for empty cells.
    using Lignes = std::vector<QVariantList>;

    Classeur();                                 // new, with one empty sheet
    explicit Classeur(const QString& modele);   // as this workbook stands, which itself stays as it is
    // A text with tabs between the columns: what looks like a number or a date becomes one. UTF-8, or else Windows-1252.
    static Classeur De_Texte(const QString& fichier);
    ~Classeur();
    Classeur(Classeur&&) noexcept;

    // The sheet that the following calls are about, from 0. The first one to begin with.
    void Choisir_Feuille(int rang);

    void Ecrire(const QString& premiere, const Lignes& lignes);   // from this cell on, to the right and down
    void Ecrire(const QString& cellule, const QVariant& valeur) { Ecrire(cellule, Lignes{{valeur}}); }
    Lignes Lire(const QString& plage) const;
    Lignes Lire() const;   // from A1 to the last cell in use
    // Cells of another sheet, with all that they show: texts, formulas, fonts, edges, grounds, joined cells.
    void Copier(int feuille, const QString& plage, const QString& premiere);
    void Supprimer_Feuille(int rang);

    void Colorer(const QString& plage, QRgb fond);
    void Fixer_Police(const QString& plage, QRgb couleur, bool gras = false, bool italique = false);
    // A picture in the upper left corner of a cell, `retrait` to its right. Points; the width follows the height.
    void Placer_Image(const QString& cellule, const QString& fichier, double hauteur, double retrait = 0);
    void Fixer_Largeur(const QString& plage, int twips);   // of its columns
    void Ajuster_Largeurs();                               // every column as wide as its texts

    // Writes beside an older file, then takes its place. The ending tells the format: ".xls", ".xlsx" or ".pdf".
    void Enregistrer(const QString& chemin) const;
    QByteArray En_Pdf() const;   // its pages, as they are printed

private:
    struct Etat;
    explicit Classeur(std::unique_ptr<Etat> etat);
    std::unique_ptr<Etat> etat;
};
