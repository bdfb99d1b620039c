#pragma once

#include "common/school/Etablissement.h"
#include "report/viewer/Conversions.h"

namespace Rapports
{
// A report as cells under headings, with what its reader has changed: chosen and grouped columns, and the order.
// Screen, paper and export all take their cells from here.
class GrilleRapport
{
public:
    struct Colonne
    {
        int rang = 0;
        QString segment;   // of the format text, with its blanks
        QString titre;
        QChar marque;                   // '<', '^' or '>'
        bool tete = false;              // that of the row numbers
        std::optional<Donnee> donnee;   // none there, and in a column for the pen
    };
    // A piece of the band, over these shown columns; both are -1 when it belongs to none.
    struct Morceau
    {
        QString texte;
        int premiere = -1, derniere = -1;
    };
    enum Usage { Affichage, Export };   // an export numbers every row

    GrilleRapport(const Contexte& contexte, Rapport rapport);   // with the layout of Rapports2.ini

    const Rapport& Source() const { return rapport; }
    const Disposition& Mise() const { return disposition; }
    bool Arabe() const { return contexte.textes.Mode_Arabe(); }
    QString Etablissement() const { return contexte.etablissement.Nom_Montre(Arabe()); }
    int Nbr_Lignes() const { return int(rapport.rangees.lignes.size()); }
    bool Est_Intertitre(int numero) const;   // row from 1: it holds the name of those below it and nothing else
    QString Note() const { return (disposition.note + '\n' + rapport.Note_Rapport).trimmed(); }

    std::vector<Colonne> Colonnes() const;
    std::vector<Morceau> Bande() const;

    // The records from `premier` to before `fin`, counted from 1: a cell for each column. A grouped column leaves out
    // what it has just said.
    std::vector<QVariantList> Valeurs(int premier, int fin, Usage usage = Affichage) const;
    std::vector<QStringList> Remplir_Grille(int premier, int fin, Usage usage = Affichage) const;
    QString Texte(const Colonne& colonne, const QVariant& valeur) const;   // of one cell, on one line
    // The texts of a column that have the most letters, over all rows.
    QStringList Plus_Longs(const Colonne& colonne, size_t nombre) const;

    void Choisir_Champs(const std::vector<ChampOffert>& champs);   // in this order
    void Changer_Format(const QString& format) { disposition.Format_Grille = format; }
    void Changer_Super(const QString& texte) { disposition.Super = texte.isEmpty() ? QStringLiteral(" ") : texte; }
    void Cacher(const Colonne& colonne);   // until its field is chosen again
    void Regrouper(const Colonne& colonne, bool groupee);
    void Trier(const Donnee& donnee);   // by what is shown of it
    // The columns and the order of another one with the same fields: an earlier reading of this report.
    void Reprendre(const GrilleRapport& autre);

private:
    const Contexte& contexte;
    Rapport rapport;
    Disposition disposition;
    std::vector<Donnee> tris;           // one after the other
    const Donnee titre_des_suivantes;   // what a heading among the rows says, whichever columns are shown
    Conversions conversions;
};

// The texts of a line that several blanks part.
QStringList Morceaux(const QString& ligne);
}
