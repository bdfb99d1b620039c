#pragma once

#include "common/school/Noms.h"
#include "common/school/PlansEtudes.h"
#include "common/sessions/TypesSeance.h"

// A line of a study plan as the 26 texts of its row in the grid, and back. These texts are French in every interface.
namespace Etudes
{
using Cellules = QStringList;

// In the order of the table.
namespace Col
{
enum : int {
    Ident,
    Tranche,
    Categorie,
    Type,
    Module,
    NombreSS,
    TSemaine,
    Groupes,
    Communs,
    Heures,
    Debut,
    Duree,
    PrefJ,
    PrefDJ,
    Salle,
    Enseignant0,
    Regime_Ex = Enseignant0 + 10,
    Nombre
};
}

struct FormeColonne
{
    enum Genre { Texte, Entier, Reel, Oui_Non, Type_Seance };

    QString titre;
    int largeur;   // pixels, at least
    Genre genre;
    int longueur = 0;                         // of a text, at most
    QStringList mots = {};                    // its own words, which the interface translates
    std::optional<Noms::Genre> fiches = {};   // whose names it holds
};
const FormeColonne& Forme_De(int colonne);
QString Titre(int colonne);   // in the language of the interface

// The text of a cell as the user reads it, and what the user wrote as the text of a cell.
QString Montrer(int colonne, const QString& texte, Langue langue);
QString Comprendre(int colonne, const QString& montre, Langue langue);

// A type without a name shows its number.
Cellules En_Cellules(const LigneEtude& ligne, const TypesSeance& types);
// Why a text cannot be stored in a column; "" when it can.
QString Defaut(int colonne, const QString& texte, const TypesSeance& types);
// For cells without a fault. What they show as `lue` holds it stays as it is there.
LigneEtude En_Ligne(const Cellules& cellules, const LigneEtude& lue, const TypesSeance& types);

// The clipboard holds the cells from the type on, as Dido::Copier gives them.
std::vector<Cellules> Lignes_Collees(const QString& texte, const QString& categorie, int periode);   // new ones

QString Ligne_Importation();   // the command line of the import program
}
