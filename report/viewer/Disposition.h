#pragma once

#include "report/main/Rapport.h"

// The columns of a report: their headings, the field that each shows, and how.
namespace Rapports
{
enum class Conversion {
    Aucune,
    // The value of the field, worded for the reader
    Traduction,
    Grade,           // its code
    Grade_Prefixe,   // "(MA) …"
    Departement,
    Nom_Arabe,      // of a teacher
    Prenom_Arabe,   // in a row of `Enseignant`
    Matiere_Arabe,
    Classe_Arabe,   // also of a category
    Salle_Arabe,
    Nature_Salle,   // the type of session that it is for
    Statut,         // "PERmanent"
    Sinon_Nom,      // an Arabic name; where it is missing, the column `Nom`
    Heure,
    Minutes_En_Heures,
    Libelle_Type,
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
    int decimales = 0;   // 0: two, and none for a whole number
};

struct Disposition
{
    // Headings parted by "|". A first "<", "^" or ">" aligns the column; blanks ask for width. A heading beyond the data is
    // over an empty column, data beyond the headings is not shown.
    QString Format_Grille;
    std::vector<Donnee> donnees;
    bool Avec_Tete = true;   // the first heading is that of the row numbers

    // The band above the headings. Its pieces, parted by several blanks, stand over the columns of these fields.
    QString Super = QStringLiteral(" ");
    std::vector<std::vector<int>> sous_bande = {};

    QString note = {};            // stands above the report's
    int champ_groupe = -1;        // written only where it changes
    bool Enregistrable = false;   // Rapports2.ini may replace it

    // The field as these columns show it, or plainly.
    Donnee Donnee_De(int champ) const;
};

// The layout that the program has for a report; without "Affichage par Défaut", every field under its name.
Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport);

// The same for another choice of semester, which moves the hours of the loads to other fields.
Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport, int tranche);

// The fields that may be shown to this reader, never passwords.
std::vector<int> Champs_Offerts(const Rangees& rangees);
}
