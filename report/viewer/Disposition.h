#pragma once

#include "report/main/Rapport.h"

// The columns of a report: their headings, the field that each shows, and how.
namespace Rapports
{
enum class Conversion {
    Aucune,
    // The value of the field, in the language of the page
    Traduction,
    Grade,           // its code; in Arabic its title
    Grade_Prefixe,   // "(MA) Maître Assistant"; in Arabic the title alone
    Nature,          // the status of a teacher, "PERmanent", or the type of session that a room is for
    Libelle_Type,
    Nom_Departement,
    Nom_Enseignant,
    Nom_Matiere,
    Nom_Classe,   // also of a category
    Nom_Salle,
    Nom_Panier,   // of subjects, as the next
    Nom_Sous_Categorie,
    Prenom,   // in a row of `Enseignant`
    Place,    // in the week: "Lundi1"
    Heure,
    Minutes_En_Heures,
    // Something else, which is looked up by the field: a class, a subject, or the session of an absent student
    Chaire_Classe,
    Annee_Classe,
    NGroupe_Classe,
    Libelle_Long,
    Panier,
    Categorie,
    Sous_Categorie,
    Enseignants,
    Type_Seance,
    Duree,
};

struct Donnee
{
    int champ = 0;   // position among the columns of the rows
    Conversion conversion = Conversion::Aucune;
    int decimales = 0;      // 0: two, and none for a whole number
    bool groupee = false;   // it is written only where it changes
};

struct Disposition
{
    // Headings parted by "|". A first "<", "^" or ">" aligns the column; blanks ask for width. A heading beyond the data is
    // over an empty column, data beyond the headings is not shown.
    QString Format_Grille = {};
    std::vector<Donnee> donnees = {};
    bool Avec_Tete = true;   // the first heading is that of the row numbers

    // The band above the headings. Its pieces, parted by several blanks, stand over the columns of these fields.
    QString Super = QStringLiteral(" ");
    std::vector<std::vector<int>> sous_bande = {};

    QString note = {};            // stands above the report's
    bool Enregistrable = false;   // Rapports2.ini may replace it
    // Its French headings, whatever the language: one report has several sets of columns. And the French band.
    QString Forme = {}, Super_Francais = {};

    std::vector<Donnee>::const_iterator Trouver(int champ) const;   // the column that shows this field itself
    // The field as these columns show it, or as any report does, and not grouped.
    Donnee Donnee_De(const Rangees& rangees, int champ) const;
};

// A segment of the format text: the heading, and what aligns its column.
struct Segment
{
    explicit Segment(const QString& segment);

    QChar marque = '<';
    QString texte;   // with its blanks
};

// The layout that the program has for a report; without "Affichage par Défaut", every field under its name.
// Another choice of semester moves the hours of the loads to other fields.
Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport, std::optional<int> tranche = {});

// The fields that may be shown to this reader, never passwords, and what they are called: as in the report's own layout, or as in the
// record editors.
struct ChampOffert
{
    Donnee donnee;
    QString titre;
};
std::vector<ChampOffert> Champs_Offerts(const Contexte& contexte, const Rapport& rapport);
}
